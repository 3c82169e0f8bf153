#pragma once

#include "game/core/json/JSON.h"

/// The start answer of the lesson on soul chips, which lends its own team and brings its own enemies. Only
/// the attempt's id and the player are taken from what the server has answered.
JSON::Parser soulChipLesson(JSON::Value serversAnswer);
