#pragma once

#include "engine/base/callback.h"
#include "engine/sprite/sprite.h"
#include "engine/text/label.h"

/// A balloon in which somebody explains the game. It pops up, says one of the fixed texts, and shrinks away:
///
///     Ref<TutorialPopup> balloon = TutorialPopup::create(48);
///     balloon->setPosition(View::kCentre);
///     addChild(balloon, 20);
///     balloon->showMessage();
class TutorialPopup : public engine::Sprite {
public:
    /// The number of a text.
    using kNavi = int;
    static constexpr int kNaviCount = 80;

    /// Hidden at first. Null for a number without a text.
    static engine::Ref<TutorialPopup> create(kNavi number);
    using Sprite::Sprite;

    /// Both tell how long it takes.
    float showMessage();
    float hideMessage(bool removes, const engine::Callback& hidden = {});
    bool isShowRunAction() const { return isRunning(kShowAction); }
    bool isHideRunAction() const { return isRunning(kHideAction); }

    engine::Label* getLabel() const { return child<engine::Label>(kLabelTag); }

private:
    static constexpr int kLabelTag = 0;
    enum Action { kShowAction = 1, kHideAction = 2 };
};
