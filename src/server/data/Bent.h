#pragma once

#include "server/data/Json.h"

#include <random>

namespace server {

/// Spoils one value of an answer, as a server with a fault might: it's gone, of another kind, far too large.
void bend(Json& answer, std::mt19937& random);

} // namespace server
