#pragma once

namespace engine {
class Node;
}

/// Whether a dialog, a popup or the guide lies over the screen. What has to be seen waits until none does.
bool isCovered(const engine::Node* screen);
