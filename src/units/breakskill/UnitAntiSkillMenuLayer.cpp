#include "units/breakskill/UnitAntiSkillMenuLayer.h"

#include "engine/director/view.h"
#include "game/core/config/LiteralReader.h"
#include "game/core/records/PersonalDatabase.h"
#include "game/core/text/KeywordToText.h"
#include "game/core/text/fill.h"
#include "game/ui/animation/UIAnimation.h"
#include "game/ui/bar/TabBar.h"
#include "game/ui/button/QuantityPicker.h"
#include "game/ui/dialog/KemoDialog.h"
#include "game/ui/layer/put.h"
#include "game/ui/tutorial/Guide.h"
#include "game/ui/tutorial/PointerSquare.h"
#include "units/detail/UnitInfoLayer.h"
#include "units/growth/MaterialButton.h"
#include "units/growth/SkillRowLayer.h"
#include "units/items/UnitMaterialDialog.h"
#include "units/sprite/UnitAntiAreaSkillCommon.h"
#include "units/sprite/UnitAntiAreaSkillIconCreater.h"
#include "units/sprite/UnitAntiAreaSkillSpriteCreater.h"
#include "units/sprite/UnitCoinMenu.h"
#include "units/sprite/UnitSpriteCreater.h"

#include <algorithm>

using namespace engine;

namespace {

constexpr Colour kAfterColour{88, 192, 233}, kWarningColour{255, 0, 0}, kOffColour{166, 166, 166};
constexpr float kRoomForTabs = 20, kRoomAboveButton = 8;

/// Where a skill's values stand: their right edge, and the icon's middle.
struct Column {
    float icon, level, value;
};
constexpr Column kBefore{115, 136, 147}, kAfter{206, 227, 238};
constexpr float kIconY = 358, kLevelY = 331, kValueY = 308;

LiteralReader texts()
{
    return LiteralReader::create("anti_area_skill_scene");
}

/// The name alone: some have a level behind it.
std::string nameOf(const AntiAreaSkillInfo& skill)
{
    return skill.name.substr(0, skill.name.find("Lv"));
}

std::string valueOf(const AntiAreaSkillInfo& skill)
{
    constexpr int kInTurns = 2, kMostTurns = 99;
    const int32_t value = skill.valid ? skill.resistStateParam : 0;
    const bool isEndless = skill.resistType == kInTurns && value > kMostTurns;
    return (isEndless ? "∞" : std::to_string(value)) + skill.resistStateParamExp;
}

void putValue(Node* parent, const std::string& text, Point rightEdge, float limit, Colour colour = kWhite)
{
    put(parent, KemoLabelTTF::create(text, {.size = 11, .colour = colour}), rightEdge, Anchor::kRight)
        ->shortenWidth(limit);
}

/// Materials stand around the middle, a little apart.
float calcMaterialPositionX(int index, int count, float width)
{
    const float gap = count % 2 ? 10 : 8;
    return View::kCentre.x + (static_cast<float>(index) - static_cast<float>(count - 1) / 2) * (width + gap);
}

} // namespace

UnitAntiSkillMenuLayer::UnitAntiSkillMenuLayer(UserCardInfo unit, Actions actions)
    : unit_(std::move(unit)), actions_(std::move(actions)),
      skillIds_(UnitAntiAreaSkillCommon::getGrowthAntiAreaSkillIds(unit_))
{
}

void UnitAntiSkillMenuLayer::setCard(int tab, const AntiAreaSkillSteps& steps)
{
    if (tab >= std::ssize(skillIds_)) return;
    tab_ = tab;
    steps_ = steps;
    const int32_t skillId = skillIds_[static_cast<size_t>(tab)];
    before_ = AntiAreaSkillInfo(skillId);
    maxLevel_ = UnitAntiAreaSkillCommon::getAntiAreaSkillMaxLv(unit_.cardId, skillId);

    removeAllChildren();
    const bool hasTabs = skillIds_.size() > 1;
    if (hasTabs) showTab();
    frame_ = put(this, Node::create(), {0, hasTabs ? -kRoomForTabs : 0}, Anchor::kLowerLeft);
    constexpr int kAgainstAll = 8;
    put(frame_,
        before_.iconNumber == kAgainstAll ? "unit_base_breakskill_growth.png"
                                          : "unit_base_antiareaskill_growth.png",
        {160, 265});
    showCardSelectButton();
    showParam();
    showDetailButton();
    showAdjustLevelButton();
    changing_ = put(frame_, Node::create(), {}, Anchor::kLowerLeft);
    showTarget(before_.level + 1);
}

void UnitAntiSkillMenuLayer::showTab()
{
    addChild(TabBar::create({{"tab_breakskill_01_on.png", "tab_breakskill_01_off.png", {80, 392}},
                             {"tab_breakskill_02_on.png", "tab_breakskill_02_off.png", {240, 392}}},
                            tab_, [this](int tab) { actions_.chooseTab(tab); }));
}

// --- The unit and its skill

void UnitAntiSkillMenuLayer::showCardSelectButton()
{
    UnitSpriteCreater unit(unit_);
    unit.set(UnitSpriteCreater::kElement, true);
    unit.setSpecialAbilitySlotLabel(unit_.specialAbilitySlotStatus);
    const Ref<MenuItemSpriteButton> coin = MenuItemSpriteButton::create(unit.getThumbnail());
    coin->setAnimKind(MenuItemSpriteButton::AnimKind::WhiteFlash);
    coin->setAnchor(0, 0);
    coin->setPosition(5, 303);
    const Ref<UnitCoinMenu> menu = UnitCoinMenu::create({coin});
    menu->setUnitLongTouchCallback(bind(this, &UnitAntiSkillMenuLayer::createUnitDetailLayer));
    frame_->addChild(menu);
    put(frame_, unit.getThumbnail(), {251, 303}, Anchor::kLowerLeft);
    if (!isAtLastLevel())
        UIAnimation::keepPointToRight(put(frame_, "unit_arrow_beforeafter_growth.png", {158, 333}));
}

void UnitAntiSkillMenuLayer::showParam()
{
    put(frame_, KemoLabelTTF::create(nameOf(before_), "TT_NewCezanne-B", 10), {161, 390})->shortenWidth(110);
    put(frame_, UnitAntiAreaSkillIconCreater::createIcon(before_), {kBefore.icon, kIconY});
    putValue(frame_, std::to_string(before_.level), {kBefore.level, kLevelY}, 48);
    putValue(frame_, fill("/%d", {maxLevel_}), {kBefore.value, kLevelY}, 48);
    putValue(frame_, valueOf(before_), {kBefore.value, kValueY}, 35);
}

void UnitAntiSkillMenuLayer::showDetailButton()
{
    const Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create();
    put(menu,
        MenuItemSpriteButton::create("unit_btn_antiareaskill_detail.png",
                                     bind(this, &UnitAntiSkillMenuLayer::showAbilityInfomation)),
        {299, 418});
    addChild(menu);
}

void UnitAntiSkillMenuLayer::showAdjustLevelButton()
{
    const int next = std::min(before_.level + 1, maxLevel_);
    put(frame_,
        QuantityPicker::create({.value = next,
                                .least = next,
                                .limit = std::min(maxLevel_, std::max(before_.level + steps_.count(), next)),
                                .hasList = false,
                                .text = "Lv.%d",
                                .boxImage = "cpn_frame_quantity_antiareaskill.png"},
                               [this](int level) { showTarget(level); }),
        {160, 156.5f}, Anchor::kCentre, 1);
}

// --- The chosen level

void UnitAntiSkillMenuLayer::showTarget(int level)
{
    constexpr float kAboveMaterials = 225, kBelowMaterials = 189;
    target_ = level;
    changing_->removeAllChildren();
    updateParam();

    const std::vector<GrowthMaterial> materials = steps_.createBuildupMaterialList(steps());
    const bool canGrow = !materials.empty() && std::ranges::all_of(materials, &GrowthMaterial::isEnough);
    showMaterials(!canGrow);
    showExecuteButton(canGrow);
    if (isAtLastLevel())
        showWarning("lv_max_font", "最大Lvに達しています", kAboveMaterials);
    else if (!canGrow)
        showWarning("not_enough_item", "アイテムが不足しています", kBelowMaterials);
}

int32_t UnitAntiSkillMenuLayer::getCurrentAfterSkillId() const
{
    return isAtLastLevel() ? skillIds_[static_cast<size_t>(tab_)]
                           : steps_.getIdentifyAntiAreaSkillId(steps());
}

void UnitAntiSkillMenuLayer::updateParam()
{
    const AntiAreaSkillInfo after(getCurrentAfterSkillId());
    put(changing_, UnitAntiAreaSkillIconCreater::createIcon(after), {kAfter.icon, kIconY});
    putValue(changing_, std::to_string(after.level), {kAfter.level, kLevelY}, 48, kAfterColour);
    putValue(changing_, fill("/%d", {maxLevel_}), {kAfter.value, kLevelY}, 48);
    putValue(changing_, valueOf(after), {kAfter.value, kValueY}, 35, kAfterColour);
}

void UnitAntiSkillMenuLayer::showMaterials(bool hasWarning)
{
    constexpr MaterialButton::Looks kLooks{
        .scale = 0.86f, .textSize = 10, .neededBelow = 30, .ownedBelow = 44};
    constexpr float kWidth = 52 * kLooks.scale;
    const std::vector<GrowthMaterial> materials = steps_.createBuildupMaterialList(steps());
    const int count = static_cast<int>(materials.size());
    for (int i = 0; i < count; ++i) {
        const GrowthMaterial& material = materials[static_cast<size_t>(i)];
        put(changing_,
            MaterialButton::create(material, kLooks,
                                   bind(this, [this, item = material.item] { actions_.showMaterial(item); })),
            {calcMaterialPositionX(i, count, kWidth), hasWarning ? 249.0f : 239.0f});
    }
}

void UnitAntiSkillMenuLayer::showExecuteButton(bool canGrow)
{
    // It moves less than the frame when there are tabs.
    const Point place{160, frame_->position().y < 0 ? 100 + kRoomForTabs - kRoomAboveButton : 100};
    if (!canGrow) {
        put(changing_, "unit_btn_growth_antiareaskill_off.png", place)->setColour(kOffColour);
        return;
    }
    const Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create();
    put(menu,
        MenuItemSpriteButton::create("unit_btn_growth_antiareaskill.png",
                                     bind(this, &UnitAntiSkillMenuLayer::showDialog)),
        place);
    changing_->addChild(menu);
}

void UnitAntiSkillMenuLayer::showWarning(const char* key, const char* otherwise, float y)
{
    const Ref<KemoLabelTTF> warning =
        KemoLabelTTF::create(texts().getString(key, otherwise), {.size = 11, .colour = kWarningColour});
    warning->setStroke(kWhite, KemoLabelTTF::kStrokeSize);
    put(changing_, warning, {160, y});
}

// --- What lies over the page

void UnitAntiSkillMenuLayer::createUnitDetailLayer()
{
    UnitInfoLayer::open(parent(), unit_);
}

void UnitAntiSkillMenuLayer::showAbilityInfomation()
{
    const std::vector<GrowthMaterial> materials = steps_.createBuildupMaterialList(steps());
    SkillRowLayer::open(
        parent(), UnitAntiAreaSkillSpriteCreater::createAntiAreaSkill(
                      getCurrentAfterSkillId(), std::ranges::all_of(materials, &GrowthMaterial::isEnough)));
}

void UnitAntiSkillMenuLayer::showDialog()
{
    const Ref<KemoDialog> dialog = UnitMaterialDialog::create(commonText("anti_area_skill_confirm_title"),
                                                              commonText("anti_area_skill_confirm_message"),
                                                              steps_.createBuildupMaterialList(steps()), 0);
    dialog->mSetTarget(this, [this](KemoDialog* answered) {
        if (answered->result() == KemoDialog::kYes) actions_.grow(steps());
    });
    dialog->mShowDialog(parent());
}

void UnitAntiSkillMenuLayer::startAntiAreaSkillTabTutorial()
{
    PersonalDatabase* personal = PersonalDatabase::getInstance();
    if (!personal->userAction().isAntiAreaSkillTabTutorial || skillIds_.size() != 2) return;
    const LiteralReader words = texts();
    const std::string first =
        words.getString("tutorial_01", "こいつは\n成長できるブレイクスキルを\n２つ持っているようだな！");
    const std::string second =
        words.getString("tutorial_02", "このタブで\n成長させたいブレイクスキルを\n切り替えできるぜ！");
    const auto pointAtTabs = [](Node* page) { put(page, PointerSquare::create(2.6f, 0.2f), {160, 387}); };
    Guide::show(parent(),
                {{{first, {160, 80}, Guide::Entrance::Grow, true, Anchor::kFoot}},
                 {{second, {160, 80}, Guide::Entrance::None, true, Anchor::kFoot}, pointAtTabs}},
                bind(this, [personal] { personal->update(&UserAction::isAntiAreaSkillTabTutorial, false); }));
}
