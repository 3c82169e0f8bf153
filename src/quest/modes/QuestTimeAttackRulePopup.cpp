#include "quest/modes/QuestTimeAttackRulePopup.h"

#include "battle/store/DungeonData.h"
#include "engine/director/view.h"
#include "game/core/text/fill.h"
#include "game/ui/bar/TabBar.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"
#include "quest/rewards/StageUtil.h"

using namespace engine;

namespace {

using Mission = DungeonData::QuestMissionRewardInfo;

/// Aims of these types are rewarded, but no bonus.
constexpr uint32_t kUnlisted[] = {1, 13};
constexpr uint32_t kBonusUnits = 14;
constexpr size_t kMostUnits = 5;
constexpr int kMostRows = 4;

constexpr FontDefinition::Shadow kShadow{.offset = {2, -2}};
constexpr FontDefinition kText{.font = "TT_TelopMin-H", .size = 11, .shadow = kShadow};

/// A condition, and the points for it; `y` counts from the middle of the page.
void addRow(Node* page, const std::string& condition, int points, float y)
{
    constexpr FontDefinition kCondition{
        .font = "TT_TelopMin-H", .size = 11, .box = {209, 0}, .align = Align::Left, .shadow = kShadow};
    constexpr FontDefinition kPoints{
        .font = "TT_TelopMin-H", .size = 12, .colour = {255, 255, 0}, .shadow = kShadow};
    const Point middle = View::kCentre + Point{0, y};
    put(page, KemoLabelTTF::create(condition, kCondition), middle - Point{125, 0}, Anchor::kLeft);
    if (points > 0)
        put(page, KemoLabelTTF::create(fill("+%dtp", {points}), kPoints), middle + Point{95, 0},
            Anchor::kLeft);
}

void addUnits(Node* page, const std::vector<DungeonData::QuestDropCardInfo>& units)
{
    float x = 60;
    for (size_t i = 0; i < std::min(units.size(), kMostUnits); ++i) {
        const auto& unit = units[i];
        put(page, StageUtil::createUnitCoin(unit.number, unit.rarity, unit.mainElement), {x, 308})
            ->setScale(0.75f);
        x += 51.5f;
    }
}

} // namespace

void QuestTimeAttackRulePopup::show(Node* screen, const std::string& whoMayEnter)
{
    make<QuestTimeAttackRulePopup>(whoMayEnter)->mScaleOpen(screen);
}

QuestTimeAttackRulePopup::QuestTimeAttackRulePopup(const std::string& whoMayEnter)
    : QuestPopup({}), pages_{put(this, createEntryPage(whoMayEnter), {0, 0}, Anchor::kLowerLeft),
                             put(this, createBonusPage(), {0, 0}, Anchor::kLowerLeft)}
{
    constexpr TabBar::Captions kCaptions{.looks = {.font = "TT_TelopMin-H", .size = 14},
                                         .offColour = {102, 102, 102}};
    addChild(TabBar::create(
        {{"qst_tab_left_on_clearreward.png", "qst_tab_left_off_clearreward.png", {92.5f, 432}, "突入条件"},
         {"qst_tab_right_on_clearreward.png",
          "qst_tab_right_off_clearreward.png",
          {227.5f, 432},
          "TPボーナス"}},
        kEntry, [this](int tab) { showTab(tab); }, kCaptions));
    addCloseButton(20, bind(this, [this] { mScaleClose(); }));
    showTab(kEntry);
}

Ref<Node> QuestTimeAttackRulePopup::createEntryPage(const std::string& whoMayEnter) const
{
    FontDefinition looks = kText;
    looks.box = {260, 0};
    const Ref<Node> page = Node::create();
    put(page, "timeattack_rule_dialog.png", View::kCentre);
    put(page, KemoLabelTTF::create(whoMayEnter.empty() ? "突入条件はありません" : whoMayEnter, looks),
        View::kCentre + Point{0, 80});
    return page;
}

Ref<Node> QuestTimeAttackRulePopup::createBonusPage() const
{
    constexpr float kUnitsY = 27, kFirstRowY = -55, kRowHeight = 36;
    const Ref<Node> page = Node::create();
    put(page, "timeattack_bonus_dialog.png", View::kCentre);

    bool hasUnits = false;
    int rows = 0;
    for (const Mission& mission : DungeonData::sharedData().getQuestRewardsData().missions) {
        if (mission.conditions.empty()) continue;
        const DungeonData::QuestMissionCondition& condition = mission.conditions.front();
        const int points = mission.contents.empty() ? 0 : mission.contents.front().quantity;
        if (std::ranges::count(kUnlisted, condition.conditionType) > 0) continue;
        if (condition.conditionType != kBonusUnits) {
            if (rows < kMostRows)
                addRow(page, condition.humanReadableCondition, points,
                       kFirstRowY - kRowHeight * static_cast<float>(rows++));
        } else if (!std::exchange(hasUnits, true)) {
            addUnits(page, condition.bonusCards);
            addRow(page, condition.humanReadableCondition, points, kUnitsY);
        }
    }
    if (!hasUnits) addRow(page, "対象ユニットはありません", 0, kUnitsY);
    if (rows == 0) addRow(page, "TPボーナス条件はありません", 0, kFirstRowY);
    return page;
}

void QuestTimeAttackRulePopup::showTab(int tab)
{
    for (int i : {kEntry, kBonus})
        pages_[i]->setVisible(i == tab);
}
