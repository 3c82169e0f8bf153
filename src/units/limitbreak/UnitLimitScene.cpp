#include "units/limitbreak/UnitLimitScene.h"

#include "game/core/handover/Lessons.h"
#include "game/core/records/PersonalDatabase.h"
#include "game/core/records/UnitCacheController.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/text/KeywordToText.h"
#include "game/core/text/fill.h"
#include "game/ui/bar/HeaderData.h"
#include "game/ui/help/HelpImageLayer.h"
#include "units/growth/GrowthChoice.h"
#include "units/items/UnitLimitBreakItemPopup.h"
#include "units/limitbreak/UnitLimitMenuLayer.h"
#include "units/limitbreak/UnitLimitResultScene.h"
#include "units/limitbreak/UnitLimitSimpleMenuLayer.h"
#include "units/list/UnitTableRowModes.h"

#include <algorithm>

using namespace engine;

namespace {

const RegisteredScreen<UnitLimitScene> registered("UnitLimitScene");

bool canBreakLimit(const UserCardInfo& unit)
{
    return unit.limitBreakCount < unit.limitBreakMaxCount;
}

/// Who has broken limits that often knows the help that explains what it opens.
void forgetHelpOnAbilities()
{
    int32_t most = 0;
    if (const auto* units = UnitCacheController::getUnitCacheController().getCache())
        for (const auto& [id, unit] : *units)
            most = std::max(most, unit.limitBreakCount);
    PersonalDatabase* personal = PersonalDatabase::getInstance();
    if (most > 0 && personal->userAction().isAbilityHelp) personal->update(&UserAction::isAbilityHelp, false);
    if (most > 1 && personal->userAction().isAbilitySlotHelp)
        personal->update(&UserAction::isAbilitySlotHelp, false);
}

} // namespace

UnitLimitScene::UnitLimitScene()
    : GrowthListScreen({"limit_base_select_title", "limit_break_base_select", "limit_base_nothing",
                        "限界突破できるユニットがいません"})
{
}

void UnitLimitScene::initScene()
{
    if (!comesFrom({"UnitCompScene", "ExchangeItemSelectScene", "UnitLimitResultScene"})) forgetChoice();
    buildFrame();
    requestUnits(&UnitLimitScene::showUnits);
}

void UnitLimitScene::showUnits()
{
    forgetHelpOnAbilities();
    const Units chosen = ownedUnits(
        [](const UserCardInfo& unit) { return unit.userCardId == GrowthChoice::sSelectedMasterUserCardId; });
    if (chosen.empty()) {
        showList(UIAnimation::kRight);
    } else if (canBreakLimit(chosen.front())) {
        requestLimitbreakDataSet(chosen.front(), &UnitLimitScene::showConfirmation);
    } else {
        unit_ = needs_.after = chosen.front();
        showConfirmation();
    }
    showDueHelp();
}

/// After the first limit break, which has opened an ability.
void UnitLimitScene::showDueHelp()
{
    constexpr float kReadingSeconds = 3;
    if (!std::exchange(Lessons::AbilityHelp::abilityHelpAction, false)) return;
    PersonalDatabase::getInstance()->update(&UserAction::isAbilityHelp, false);
    HelpImageLayer::create(HelpImageLayer::kAbilityHelpUnitLimit, kReadingSeconds)->showHelp(this);
}

// --- The list

void UnitLimitScene::addUnits(bool inCoins)
{
    const Ref<UnitTableMode> coins = UnitTableLimitBreakGridMode::create(true);
    const Ref<UnitTableMode> rows = UnitTableLimitBreakAbilityListMode::create();
    addList(UnitTableFilter::kLimitBreak, UnitTableFilter::kLimitBreak, inCoins ? coins : rows);
    listUnits(ownedUnits(canBreakLimit));

    if (balloons_) balloons_->remove();
    const Ref<BalloonList> balloons = BalloonList::create(
        list(), inCoins ? BalloonList::kGrid : BalloonList::kRows,
        [this](const UserCardInfo& unit) { requestLimitbreakDataSet(unit, &UnitLimitScene::openBalloon); });
    addChild(balloons, BalloonList::kZ);
    balloons_ = balloons;
}

void UnitLimitScene::forgetChoice()
{
    GrowthChoice::sSelectedMasterUserCardId = 0;
}

void UnitLimitScene::requestLimitbreakDataSet(const UserCardInfo& unit, void (UnitLimitScene::*then)())
{
    ask(Method::kGet, fill("/composition_limit_breaks/?master_user_card_id=%d", {unit.userCardId}),
        [unit, then](UnitLimitScene& screen, JSON::Value answer) {
            HeaderData::takeCurrentUser(answer);
            screen.unit_ = unit;
            screen.needs_ = LimitBreakNeeds::read(answer);
            (screen.*then)();
        });
}

void UnitLimitScene::openBalloon()
{
    if (!balloons_) return;
    const Ref<UnitLimitSimpleMenuLayer> balloon = UnitLimitSimpleMenuLayer::create(
        unit_, needs_, balloons_->tailX(),
        {.showDetail = bind(this, &UnitLimitScene::moveToConfirmation),
         .showMaterial = [this](const GrowthItem& material) { openItemPopup(material); }});
    balloons_->show(balloon, balloon->calcMessageOffsetY());
}

// --- The page of one unit

void UnitLimitScene::moveToConfirmation()
{
    balloons_->remove();
    GrowthChoice::sSelectedMasterUserCardId = unit_.userCardId;
    leaveList(&UnitLimitScene::showConfirmation);
}

void UnitLimitScene::showConfirmation()
{
    showPage(UnitLimitMenuLayer::create(
                 unit_, needs_,
                 {.execute = bind(this, &UnitLimitScene::execute),
                  .enhance = bind(this, &UnitLimitScene::enhance),
                  .showMaterial = [this](const GrowthItem& material) { openItemPopup(material); }}),
             KeywordToText::convert("common", "limit_confirm_title"), "limit_break_base_confirm");
}

void UnitLimitScene::openItemPopup(const GrowthItem& material)
{
    UnitLimitBreakItemPopup::createUI(*this, material);
}

void UnitLimitScene::execute()
{
    UnitLimitResultScene::sMasterCard = unit_;
    replaceScene<UnitLimitResultScene>();
}

void UnitLimitScene::enhance()
{
    GrowthChoice::sMasterUserCardId = unit_.userCardId;
    ScreenRegister::open("UnitCompScene");
}
