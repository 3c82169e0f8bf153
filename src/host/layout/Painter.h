#pragma once

#include "host/overlay/PageSource.h"

#include <string>

namespace host {

/// The marks of a page in the order of painting (PageMark.h); empty for one that takes too long to draw.
std::string paint(const PageSource& page);

} // namespace host
