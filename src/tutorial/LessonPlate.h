#pragma once

#include "engine/scene/node.h"

/// The plate below the title of the first quests' screens, with the guide's word on them.
void addLessonPlate(engine::Node* screen);
