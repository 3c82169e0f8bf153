#include "units/breakskill/UnitAntiSkillScene.h"

#include "game/core/records/UnitCacheController.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/text/KeywordToText.h"
#include "game/core/text/fill.h"
#include "game/ui/bar/HeaderData.h"
#include "units/breakskill/UnitAntiSkillMenuLayer.h"
#include "units/breakskill/UnitAntiSkillResultScene.h"
#include "units/items/UnitLimitBreakItemPopup.h"
#include "units/list/UnitTableRowModes.h"
#include "units/sprite/UnitAntiAreaSkillCommon.h"

#include <algorithm>

using namespace engine;
using namespace UnitAntiAreaSkillCommon;

namespace {

const RegisteredScreen<UnitAntiSkillScene> registered("UnitAntiSkillScene");

bool hasSkillToGrow(const UserCardInfo& unit)
{
    return std::ranges::any_of(getGrowthAntiAreaSkillList(unit), [&](const AntiAreaSkillInfo& skill) {
        return skill.level < getAntiAreaSkillMaxLv(unit.cardId, skill.id);
    });
}

} // namespace

UnitAntiSkillScene::UnitAntiSkillScene()
    : GrowthListScreen({.title = commonText("anti_base_select_title"),
                        .advice = "anti_area_skill_base_select",
                        .nobody = commonText("anti_base_nothing"),
                        .nobodyTitle = "ブレイクスキル習得／成長できるユニットがいません"})
{
}

void UnitAntiSkillScene::initScene()
{
    if (!comesFrom({"ExchangeItemSelectScene"})) forgetChoice();
    buildFrame();
    requestUnits(&UnitAntiSkillScene::requestAntiAreaSkillUnits);
}

void UnitAntiSkillScene::requestAntiAreaSkillUnits()
{
    units_ = ownedUnits(hasSkillToGrow);
    gorvanApp::util::CXJsonValue::Array ids;
    for (const UserCardInfo& unit : units_)
        ids.push_back(unit.userCardId);
    ask(Method::kPost, "/composition_anti_area_skills", {{"user_card_ids", std::move(ids)}},
        &UnitAntiSkillScene::showUnits);
}

void UnitAntiSkillScene::showUnits(JSON::Value answer)
{
    growth_.clear();
    for (JSON::Value unit : answer)
        growth_.push_back(
            {JSON::getInteger64(unit, "user_card_id"), JSON::getBool(unit, "can_grow_anti_area_skill")});

    const UserCardInfo* chosen = UnitCacheController::getUnitCacheController().find(sLastUserCardId);
    if (!chosen) return showList(UIAnimation::kRight);
    unit_ = *chosen;
    requestAntiAreaSkillDataSet(sTab, &UnitAntiSkillScene::createConfirmLayer);
}

void UnitAntiSkillScene::addUnits(bool inCoins)
{
    const Ref<UnitTableAntiAreaSkillListMode> rows = UnitTableAntiAreaSkillListMode::create();
    rows->setGrowth(growth_);
    const Ref<UnitTableMode> coins = UnitTableAntiAreaSkillGridMode::create();
    addList(UnitTableFilter::kBreakSkills, UnitTableLayer::kNoDial, inCoins ? coins : rows);
    list()->setUnitTapCallback([this](const UserCardInfo& unit) {
        unit_ = unit;
        requestAntiAreaSkillDataSet(0, &UnitAntiSkillScene::moveUnitTableToConfirmSub);
    });
    listUnits(units_);

    std::set<int64_t> growing;
    for (const AntiAreaSkillGrowth& unit : growth_)
        if (unit.canGrow) growing.insert(unit.userCardId);
    UnitTableFilter::getInstance()->setGrowing(std::move(growing));
}

void UnitAntiSkillScene::forgetChoice()
{
    sLastUserCardId = 0;
}

// --- The page of one unit

void UnitAntiSkillScene::requestAntiAreaSkillDataSet(int tab, void (UnitAntiSkillScene::*then)())
{
    const std::vector<AntiAreaSkillInfo> skills = getGrowthAntiAreaSkillList(unit_);
    const int32_t skillId = tab < std::ssize(skills) ? skills[static_cast<size_t>(tab)].id : 0;
    ask(Method::kGet,
        fill("/composition_anti_area_skills/confirm/?user_card_id=%d&anti_area_skill_id=%d",
             {unit_.userCardId, skillId}),
        [tab, then](UnitAntiSkillScene& screen, JSON::Value answer) {
            HeaderData::takeCurrentUser(answer);
            sTab = tab;
            screen.steps_ = AntiAreaSkillSteps::read(answer);
            (screen.*then)();
        });
}

void UnitAntiSkillScene::moveUnitTableToConfirmSub()
{
    sLastUserCardId = unit_.userCardId;
    leaveList(&UnitAntiSkillScene::createConfirmLayer);
}

void UnitAntiSkillScene::createConfirmLayer()
{
    const Ref<UnitAntiSkillMenuLayer> menu = UnitAntiSkillMenuLayer::create(
        unit_,
        {.chooseTab =
             [this](int tab) { requestAntiAreaSkillDataSet(tab, &UnitAntiSkillScene::updateConfirmLayer); },
         .grow = [this](int levels) { changeSceneToUnitAntiSkillResult(levels); },
         .showMaterial = [this](const GrowthItem& item) { UnitLimitBreakItemPopup::createUI(*this, item); }});
    menu->setCard(sTab, steps_);
    showPage(menu, commonText("anti_confirm_title"), "");
    menu->startAntiAreaSkillTabTutorial();
}

void UnitAntiSkillScene::updateConfirmLayer()
{
    if (auto* menu = dynamic_cast<UnitAntiSkillMenuLayer*>(page())) menu->setCard(sTab, steps_);
}

void UnitAntiSkillScene::httpRefusedCallback(const Refusal& refusal)
{
    updateConfirmLayer(); // the tab that was tapped has nothing to show
    GrowthListScreen::httpRefusedCallback(refusal);
}

void UnitAntiSkillScene::changeSceneToUnitAntiSkillResult(int levels)
{
    const std::vector<AntiAreaSkillInfo> skills = getGrowthAntiAreaSkillList(unit_);
    if (sTab >= std::ssize(skills)) return;
    UnitAntiSkillResultScene::sOrder = {unit_, skills[static_cast<size_t>(sTab)].id, levels};
    replaceScene<UnitAntiSkillResultScene>();
}
