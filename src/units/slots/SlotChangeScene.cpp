/*
 * Lists the units that can be changed and takes a tapped one through a balloon and a question to
 * the result screen. Each step hands the unit on as an argument: requestDataSet() asks the server,
 * openBalloon() shows the answer, confirmChange() asks the player and execute() leaves. A balloon
 * needs the list that addUnits() has set up, and the result screen needs its static unit set
 * before it is opened.
 */
#include "units/slots/SlotChangeScene.h"

#include "game/core/screen/ScreenRegister.h"
#include "game/core/text/KeywordToText.h"
#include "game/core/text/fill.h"
#include "game/ui/bar/HeaderData.h"
#include "game/ui/bar/NavibarLayer.h"
#include "game/ui/button/MenuItemSpriteButton.h"
#include "game/ui/dialog/KemoDialog.h"
#include "game/ui/help/HelpImageLayer.h"
#include "game/ui/layer/MainFrame.h"
#include "units/growth/GrowthBalloon.h"
#include "units/items/UnitLimitBreakItemPopup.h"
#include "units/items/UnitMaterialDialog.h"
#include "units/slots/SlotChangeResultScene.h"
#include "units/sprite/UnitSpriteCreater.h"

using namespace engine;

namespace {

const RegisteredScreen<UnitAASScene> assist("UnitAASScene");
const RegisteredScreen<UnitVariableScene> variable("UnitVariableScene");

} // namespace

// The base class is built before change_, so its arguments must be read from the parameter. The
// title and `nobody` are keys and go through commonText(), while `nobodyTitle` is already the text
// to show.
SlotChangeScene::SlotChangeScene(const SlotChange& change)
    : GrowthListScreen({.title = commonText(change.texts.title),
                        .advice = change.texts.advice,
                        .nobody = commonText(change.texts.nobody),
                        .nobodyTitle = change.texts.nobodyTitle},
                       Looks::Coins),
      change_(change)
{
}

void SlotChangeScene::initScene()
{
    buildFrame();
    requestUnits(&SlotChangeScene::showUnits);
}

void SlotChangeScene::showUnits()
{
    constexpr int kHelpTag = 15;
    // Comes first because the list is asked for its units right after. An empty one gets no help
    // button.
    showList(UIAnimation::kRight);
    if (!list()->units().empty())
        MainFrame::title(this)->showHelpButton(
            bind(this, [this] { HelpImageLayer::create(change_.pictures.help)->showHelp(this); }), kHelpTag);
    explainAbilities();
}

void SlotChangeScene::addUnits(bool)
{
    addList(change_.list, UnitTableLayer::kNoDial, UnitTableVariableGridMode::create());
    listUnits(ownedUnits(change_.suits));
    addBalloons(BalloonList::kGrid, [this](const UserCardInfo& unit) { requestDataSet(unit); });
}

void SlotChangeScene::requestDataSet(const UserCardInfo& unit)
{
    // The closure keeps a copy of the unit and gets the screen as an argument, so it captures
    // neither `this` nor the caller's reference.
    ask(Method::kGet, fill("%s/?master_user_card_id=%d", {change_.path, unit.userCardId}),
        [unit](SlotChangeScene& screen, JSON::Value answer) {
            HeaderData::takeCurrentUser(answer);
            screen.openBalloon(unit, SlotChangeNeeds::read(screen.change_, answer));
        });
}

void SlotChangeScene::openBalloon(const UserCardInfo& unit, const SlotChangeNeeds& needs)
{
    // Balloons may be missing when the answer comes; the place of the tail and the display below
    // both depend on them.
    if (!balloons_) return;
    UnitSpriteCreater coin(unit);
    coin.pointingType = UnitSpriteCreater::kLevelOfMaxUnlimited;
    coin.setSpecialAbilitySlotLabel(unit.specialAbilitySlotStatus);
    coin.set(UnitSpriteCreater::kVariableMark, false); // it would cover the level

    // This one list decides the picture of the button, whether it reacts and what the balloon
    // says, so the three can't contradict each other.
    const std::vector<std::string> obstacles = needs.obstacles(unit);
    const Ref<MenuItemSpriteButton> button =
        MenuItemSpriteButton::create(obstacles.empty() ? change_.pictures.button : change_.pictures.buttonOff,
                                     bind(this, [this, unit, needs] { confirmChange(unit, needs); }));
    button->setEnabled(obstacles.empty());

    const Ref<GrowthBalloon> balloon = GrowthBalloon::create(
        {.coin = coin.getThumbnail(),
         .obstacles = obstacles,
         .ready = change_.texts.ready,
         .materials = needs.materials,
         .amountTexts = change_.texts.amounts,
         .price = GrowthBalloon::Price{needs.needCost, needs.hasEnoughMoney},
         .showMaterial = [this](const GrowthItem& item) { UnitLimitBreakItemPopup::createUI(*this, item); },
         .button = button},
        balloons_->tailX());
    // The offset is calculated by the finished balloon, so it has to be created before it can be
    // shown.
    balloons_->show(balloon, balloon->calcMessageOffsetY());
}

void SlotChangeScene::confirmChange(const UserCardInfo& unit, const SlotChangeNeeds& needs)
{
    const Ref<KemoDialog> dialog = UnitMaterialDialog::create(
        commonText(change_.texts.confirmTitle), change_.texts.question, needs.materials, needs.needCost);
    // Nothing happens here for a result other than kYes. The handler keeps a copy of the unit
    // only, as the needs have served their purpose once the dialog is built.
    dialog->mSetTarget(this, [this, unit](KemoDialog* answered) {
        if (answered->result() == KemoDialog::kYes) execute(unit);
    });
    dialog->mShowDialog(this);
}

void SlotChangeScene::execute(const UserCardInfo& unit)
{
    // Must be set before the screen opens, since its initScene() sends the id of this unit. The
    // static copy doesn't depend on this screen living on.
    SlotChangeResultScene::sMasterCard = unit;
    ScreenRegister::open(change_.resultScene);
}
