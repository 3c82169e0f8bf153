/*
 * Shows one supporter on a popup whose frame is as tall as its content, with buttons for the
 * unit's detail, for taking the supporter along and for closing. `show` builds the popup, gives it
 * the input, adds it to the screen and lets it spring up. The OK and close buttons shrink it first
 * while the back key skips that, but all three end in `close`, which hands the input back before
 * it runs the callback. Only the OK button passes `chosen_` on.
 */
#include "quest/party/QuestSupporterSelectConfirmLayer.h"

#include "engine/director/view.h"
#include "game/ui/button/MenuItemSpriteButton.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/dialog/PopupFrame.h"
#include "game/ui/layer/put.h"
#include "quest/party/PartyFrame.h"
#include "units/detail/LeaderSheet.h"
#include "units/detail/PlayerPlate.h"
#include "units/detail/UnitInfoLayer.h"

using namespace engine;

namespace {

constexpr int kZ = UnitInfoLayer::kPlace - 1; // the unit's detail opens over it
constexpr int kShadeTag = 1;
constexpr float kMiddle = View::kCentre.x;

} // namespace

QuestSupporterSelectConfirmLayer::QuestSupporterSelectConfirmLayer(SupporterInfo supporter, Callback chosen)
    : ModalLayer({.startScale = 0.3f, .fadeInSeconds = 0.55f, .endScale = 0, .shrinkSeconds = 0.4f}),
      supporter_(std::move(supporter)), chosen_(std::move(chosen))
{
    // A friend's leader skill counts whatever `enableLeaderSkill` says; for others that flag
    // decides. If neither holds, the sheet gets the text for no leader skill.
    const bool leads = supporter_.friendly || supporter_.enableLeaderSkill;
    const LeaderSheet sheet{
        .nickname = supporter_.nickname,
        .level = supporter_.level,
        .friendIcon = PlayerPlate::friendIconOf(supporter_.friendly, supporter_.favorite),
        .unit = supporter_.card,
        .abilities = supporter_.supportSkillIds,
        .specialSlots = supporter_.attachmentSlotSpecialFlags,
        .noLeaderSkill = leads ? "" : PartyFrame::kNoLeaderSkill,
    };
    const LeaderSheet::Extent extent = sheet.extent();
    addChild(PopupFrame::create({.top = extent.top, .height = extent.middleHeight(), .title = "助っ人選択"}));
    sheet.showOn(this);
    addButtons(extent.foot);
}

void QuestSupporterSelectConfirmLayer::show(Node* screen, const SupporterInfo& supporter,
                                            const Callback& chosen)
{
    const auto popup = make<QuestSupporterSelectConfirmLayer>(supporter, chosen);
    popup->takeInput(screen);
    screen->addChild(popup, kZ);
    popup->castShade(kShade, -1, kShadeTag);
    popup->springUp({});
}

void QuestSupporterSelectConfirmLayer::addButtons(float foot)
{
    const Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create();
    const auto add = [&](const char* picture, Point place, const Callback& tapped) {
        put(menu, MenuItemSpriteButton::create(picture, tapped), place);
    };
    add("supporterSelect_btn.png", {kMiddle - 72, foot + 53},
        bind(this, &QuestSupporterSelectConfirmLayer::mUnitDetailButtonCallback));
    add("supporter_btn_ok.png", {kMiddle + 72, foot + 53}, bind(this, [this] { mScaleClose(chosen_); }));
    add(PopupFrame::kCloseButtonImage, {kMiddle, foot + 10}, bind(this, [this] { mScaleClose({}); }));
    addChild(menu);
}

void QuestSupporterSelectConfirmLayer::mUnitDetailButtonCallback()
{
    // The detail opens on the popup's parent, beside the popup, which is why `kZ` lies one below
    // its place.
    UnitInfoLayer::open(parent(), supporter_.card);
}

bool QuestSupporterSelectConfirmLayer::backKey()
{
    close({});
    return true;
}

void QuestSupporterSelectConfirmLayer::mScaleClose(const Callback& closed)
{
    // The shade hangs on the popup, so it goes first and doesn't shrink along with it.
    removeChild(kShadeTag);
    shrinkAway(bind(this, [this, closed] { close(closed); }));
}

void QuestSupporterSelectConfirmLayer::close(const Callback& closed)
{
    // The input goes back before the callback, because `chosen_` may start a fade that takes it
    // again. `remove` stays last, as the popup may not outlive it.
    giveTouchesBack();
    giveBackKeyBack();
    closed();
    remove();
}
