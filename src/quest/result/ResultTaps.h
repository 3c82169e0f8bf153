#pragma once

#include "engine/base/callback.h"
#include "engine/scene/node.h"

/// What leads from one page of the result to the next: an unseen button, and the triangle that asks for a
/// tap. There is one of each at most, and a button answers once.
class ResultTaps : public engine::Node {
public:
    void addNextFullScreenTap(const engine::Callback& tapped);
    /// Only at the foot of the screen, below a list.
    void addNextHalfScreenTap(const engine::Callback& tapped);
    void deleteNextFullScreenTap();

    void showNextResultTab();
    void hideNextResultTab();

private:
    void addTap(const engine::Callback& tapped, const engine::Rect& area);

    engine::Weak<engine::Node> button_;
    engine::Weak<engine::Node> triangle_;
};
