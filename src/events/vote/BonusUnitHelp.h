#pragma once

#include "engine/scene/node.h"

struct tPointEventInfo;

/// The units that bring more points in the event, on a page over the screen.
void showSpecialAtkHelp(engine::Node* screen, const tPointEventInfo& event);
