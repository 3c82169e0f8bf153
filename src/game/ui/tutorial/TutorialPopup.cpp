#include "game/ui/tutorial/TutorialPopup.h"

#include "engine/action/actions.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/tutorial/NaviTexts.h"

using namespace engine;

Ref<TutorialPopup> TutorialPopup::create(kNavi number)
{
    if (number < 0 || number >= kNaviCount) return nullptr;
    struct Balloon {
        const char* picture;
        Point textOffset; // the pointed end takes some of the room
    };
    static constexpr Balloon kBalloons[] = {
        {"tutorial_fukidashi_large.png", {10, 0}},
        {"tutorial_fukidashi_middle.png", {10, -5}},
        {"tutorial_fukidashi_small.png", {10, -5}},
    };
    const NaviText& navi = kNaviTexts[static_cast<size_t>(number)];
    const Balloon& balloon = kBalloons[static_cast<size_t>(navi.size)];

    Ref<TutorialPopup> popup = make<TutorialPopup>(balloon.picture);
    if (!popup) return nullptr;
    popup->setScale(0);
    popup->setVisible(false);
    Ref<KemoLabelTTF> label = KemoLabelTTF::create(navi.text, {.size = 12, .colour = kBlack});
    label->setPosition(Point{popup->contentSize().width / 2, popup->contentSize().height / 2} +
                       balloon.textOffset);
    popup->addChild(label, 0, kLabelTag);
    return popup;
}

float TutorialPopup::showMessage()
{
    constexpr float kSeconds = 0.5f;
    stopAction(kHideAction);
    setVisible(true);
    setScale(0);
    run(eased(scaleTo(kSeconds, 1), elasticOut(0.3f)), kShowAction);
    return kSeconds;
}

float TutorialPopup::hideMessage(bool removes, const Callback& hidden)
{
    constexpr float kSwellSeconds = 0.08f;
    constexpr float kShrinkSeconds = 0.18f;
    run(sequence({scaleTo(kSwellSeconds, 1.3f), scaleTo(kShrinkSeconds, 0), call(hidden),
                  removes ? removeSelf() : nullptr}),
        kHideAction);
    return kSwellSeconds + kShrinkSeconds;
}
