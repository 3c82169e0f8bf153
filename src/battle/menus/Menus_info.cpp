// The windows that tell of an own unit.

#include "battle/menus/Menus.h"

#include "battle/Battle.h"
#include "battle/field/FieldQueries.h"
#include "battle/flow/Flow.h"
#include "battle/menus/Marquee.h"
#include "battle/menus/Parts.h"
#include "battle/menus/SkillInfoView.h"
#include "battle/modes/Constraints.h"
#include "battle/play/SkillPoints.h"
#include "battle/store/BattleDeckData.h"
#include "battle/store/BattleGlobals.h"
#include "battle/unit/UnitArea.h"
#include "battle/unit/UnitSkills.h"
#include "battle/unit/UnitStates.h"
#include "battle/unit/ZynBattleData.h"
#include "battle/view/Stage.h"
#include "battle/view/UnitView.h"
#include "engine/action/actions.h"
#include "game/core/config/LiteralReader.h"
#include "game/core/text/ReservedWordUtil.h"
#include "game/core/text/fill.h"

#include <ranges>

using namespace engine;

namespace Zyn {

namespace {

constexpr int kWindowZ = 17;
constexpr int kSkillInfoZ = 15;
/// From one portrait of the order bar to the next.
constexpr float kOrderIconPitch = 60;

const char* supporterBadge()
{
    const DungeonData& session = DungeonData::sharedData();
    if (session.isSupporterFavorableFriend()) return "zyn_ui_status_bestfriend.png";
    return session.isSupporterFriendly() ? "zyn_ui_status_friend.png" : "zyn_ui_status_guest.png";
}

/// Whether one of the unit's skills would punish a heal, with that many skill points left.
bool wouldRejectHeal(const ZynBattleData& unit, int points)
{
    for (const auto& skill : unit.skills.all() | std::views::reverse) {
        const BattleSkillData& data = skill->data();
        if (!skill->active || data.actionType != kActionType::LifePointRejected) continue;
        return data.actionTypeParam >= unit.hpPercent() &&
               data.actionTypeParamSub >= points / SkillPoints::kStep;
    }
    return false;
}

std::string describeHealForGauge(int price)
{
    const LiteralReader texts = LiteralReader::create("battle_systemfonts");
    if (price == 0) return "魂チップ効果ッ!";
    if (price % kPointsPerBar == 0)
        return fill(texts.getString("skill_soul_chip_description", "%dゲージ使用して魂チップ効果ッ!"),
                    {price / kPointsPerBar});
    return fill(texts.getString("skill_soul_chip_description_decimal", "%.2fゲージ使用して魂チップ効果ッ!"),
                {static_cast<float>(price) / kPointsPerBar});
}

/// An own unit's window, from its upper edge down.
struct OwnWindow {
    Battle& battle;
    Node& window;
    const BattleUnitData& entry;
    ZynBattleData* unit; ///< null while it isn't on the field
    float top;

    Point at(float x, float depth) const { return {x, top - depth}; }

    KemoLabelTTF* addNumber(int64_t number, float size, Point place, Point anchor) const
    {
        return put(&window, text(std::to_string(number), Font::kNumbers, size), place, anchor);
    }

    void addFrame() const
    {
        constexpr float kLowest = 120;
        const float headHeight =
            put(&window, "zyn_ui_statusbg_top.png", at(0, 0), Anchor::kUpperLeft)->contentSize().height;
        const float piece = picture("zyn_ui_statusbg_middle.png")->contentSize().height;
        for (float y = top - headHeight; piece > 0 && y - piece >= kLowest; y -= piece)
            put(&window, "zyn_ui_statusbg_middle.png", {0, y}, Anchor::kUpperLeft);
        put(&window, "zyn_ui_statusbg_bottom.png", {0, 130}, Anchor::kUpperLeft);
    }

    void addHead() const
    {
        const QuestCardInfo& card = *entry.card;
        put(&window, entry.getCoinTextureName(), at(26, 20), Anchor::kUpperLeft);
        put(&window, entry.getPopupTextureName(), at(0, -5), Anchor::kUpperLeft)->setScale(0.5f);
        if (const std::string rarity = card.getRarityLabel(); !rarity.empty())
            put(&window, fill("zyn_rare_%s%d.png", {rarity, card.limitBreakCount}), at(83, 72),
                Anchor::kUpperLeft);
        if (entry.state->supporter) put(&window, supporterBadge(), at(245, -2), Anchor::kUpperLeft, 1);

        put(&window, "zyn_ui_status_name.png", at(213, 8), Anchor::kTop);
        put(&window, nameLabel(entry.name), at(216, 35));
        addNumber(card.level, 13, at(160, 80), Anchor::kLowerLeft);
        if (card.rank <= 1) return;
        put(&window, "zyn_ui_status_ranktxt.png", at(195, 83), Anchor::kLowerLeft);
        put(&window, text(fill("+%d", {card.rank - 1}), Font::kNumbers, 13), at(227, 80), Anchor::kLowerLeft);
    }

    void addValues() const
    {
        addNumber(unit ? unit->mAttack : entry.attack, 15, at(275, 105), Anchor::kFoot);
        put(&window, text("/", Font::kTelop, 16), at(205, 100), Anchor::kFoot);
        if (battle.constraints.mGetActiveConstraintData_Single(kBattleConstraint::HpHidden)) {
            put(&window, text("????", Font::kBoldTelop, 15), at(175, 100), Anchor::kFoot);
            put(&window, text("????", Font::kBoldTelop, 11), at(227, 100), Anchor::kFoot);
            return;
        }

        const int64_t hp = std::max<int64_t>(unit ? unit->mGetCurrentHp() : entry.state->currentHp, 0);
        const int64_t most = unit ? unit->mGetMaxHp() : entry.state->maxHp;
        addNumber(hp, 15, at(175, 100), Anchor::kFoot)->shortenWidth(45);
        addNumber(most, 11, at(227, 100), Anchor::kFoot)->shortenWidth(33);
        Sprite* bar = put(&window, "zyn_ui_status_hp.png", at(131.5f, 104.5f), Anchor::kUpperLeft);
        if (const float width = bar->contentSize().width; width > 0)
            bar->setScaleX(most > 0 ? 91 / width * static_cast<float>(hp) / static_cast<float>(most) : 0);
    }

    void addStates() const
    {
        constexpr float kScale = 0.74f;
        const std::vector<Ref<Sprite>> areas = unit->area.mGetAreaStateSpriteList();
        addIcons(window, areas, at(12, 88), 18, kScale);
        if (unit->isActiveState(kBattleState::KillCountShown))
            put(&window, text(fill("撃破:%d", {entry.state->killCount}), Font::kNumbers, 13),
                at(17 + 18 * static_cast<float>(areas.size()), 93), Anchor::kUpperLeft);
        addIcons(window, unit->view.mGetStateSpriteList(), at(12, 108), 20, kScale);
    }

    void addBreakSkills() const
    {
        constexpr int kBreaksAnyZone = 8;
        put(&window, "zyn_ui_status_breakskill.png", at(10, 166), Anchor::kLeft);
        if (entry.card->antiAreaSkills.empty())
            put(&window, text("なし", Font::kTelop, 12), at(25, 156), Anchor::kLeft);
        for (int index = 0; index < std::ssize(entry.card->antiAreaSkills); ++index) {
            const BattleAntiAreaSkillData* skill = entry.getAntiAreaSkillData(index);
            if (!skill) continue;
            std::string line = ReservedWordUtil::ReplaceExponent(skill->exponent);
            if (skill->motifId == kBreaksAnyZone)
                line += fill(" (残り:%d回)",
                             {std::max(0, skill->resistStateParam - entry.state->areaBreakCount)});
            put(&window, text(line, Font::kTelop, 12), at(25, 156 + 30 * static_cast<float>(index)),
                Anchor::kLeft);
        }
    }

    void addCommandSkill() const
    {
        put(&window, "zyn_ui_status_commandskill.png", at(10, 229), Anchor::kLeft);
        const BattleSkillData* skill = entry.getCommandSkillData(0);
        if (!skill) return;
        put(&window, Marquee::create(), at(25, 241), Anchor::kLowerLeft)
            ->mRun(skill->name + skill->ruby, Font::kTelop, 12, {216, 24}, {});
        addNumber(commandLevelOf(*entry.card), 13, at(291, 236), Anchor::kCentre);
        put(&window, text(commandCostInBars(*skill, unit), Font::kPlain, 12), at(136, 215));
    }

    // --- The two ways to heal

    void addChip(int left, int most, float depth) const
    {
        constexpr float kSize = 11;
        Sprite* chip = put(&window, "quest_deck_tchip.png", at(46, depth + 2));
        KemoLabelTTF* count =
            put(chip, text(std::to_string(left), Font::kNumbers, kSize), {31, 11}, Anchor::kRight);
        count->shortenWidth(5 * kSize);
        if (left < most) count->setFontColor({255, 255, 0});
        put(chip, text(fill("/%d", {most}), Font::kNumbers, kSize), {32, 11}, Anchor::kLeft);
    }

    /// `price` is in skill points.
    void addHealButton(ButtonSpot button, bool isUseful, int price) const
    {
        if (!isUseful || mCheckBlockSkillStateHushfallActiveBody(battle) ||
            unit->isActiveState(kBattleState::Indestructible))
            return put(&window, button.picture, button.place)->setColour({166, 166, 166});
        if (wouldRejectHeal(*unit, battle.points.points() - price))
            button.picture = "zyn_hp_btn_reject_140x50.png";
        addButtons(battle, window, {button});
    }

    void addLifePoints() const
    {
        put(&window, "zyn_ui_status_chip.png", at(10, 270), Anchor::kLeft);
        if (!unit || unit->mIsSupporter) return;
        const bool isForFurtherTries = globals().sIsLimitBreak; // chips heal nobody in a festival
        const int left = unit->mGetUsableSoulChipNum();
        addChip(left, unit->mGetMaxSoulChipNum(), 273);
        const std::string use = LiteralReader::create("battle_systemfonts")
                                    .getString("soul_chip_description", "魂チップでＨＰ回復ッ！");
        put(&window, text(use, Font::kTelop, 14), at(76, 273), Anchor::kLeft);
        addHealButton({"zyn_hp_btn.png", MenuButton::AskToUseLifePoint, at(265, 273)},
                      left >= 1 && unit->mGetCurrentHp() < unit->mGetMaxHp() && !isForFurtherTries, 0);
    }

    void addHealForGauge(const StateData& ability) const
    {
        const int left = ability.mGetTurnMax() - entry.state->skillPointHeals;
        const int price = Menus::priceOfHealing(*unit);
        put(&window, "zyn_ui_status_ability.png", at(10, 310), Anchor::kLeft);
        addChip(left, ability.mGetTurnMax(), 313);
        put(&window, text(describeHealForGauge(price), Font::kTelop, 13), at(76, 313), Anchor::kLeft)
            ->shortenWidth(150);
        addHealButton({"zyn_hp_btn_ability.png", MenuButton::AskToHealForGauge, at(265, 313)},
                      left >= 1 && battle.points.points() >= price, price);
    }
};

/// It grows out of the unit's portrait.
Ref<Node> createGrowingWindow(int orderIndex)
{
    constexpr float kSeconds = 1 / 6.0f;
    const Ref<Node> window = Layer::create();
    const bool isFromBar = orderIndex >= 0;
    const float y = isFromBar ? 0 : 5;
    const auto slot = static_cast<float>(orderIndex);
    window->setAnchor(Anchor::kFoot);
    window->setPosition((isFromBar ? slot - 2 : 2) * kOrderIconPitch, y);
    window->setScale(0);
    window->run(together({scaleTo(kSeconds, 1), moveTo(kSeconds, {0, y})}));
    if (isFromBar) put(window, "zyn_skpp_line.png", {35 + slot * kOrderIconPitch, 104}, Anchor::kUpperLeft);
    return window;
}

} // namespace

void Menus::mCreateCharacterInfoWindow(int orderIndex, BattleUnitData& entry, ZynBattleData* unit)
{
    const StateData* ability = unit ? unit->states.mGetActiveState(kBattleState::HealsForGauge) : nullptr;
    const Ref<Node> window = createGrowingWindow(orderIndex);
    const OwnWindow own{battle_, *window, entry, unit, ability ? 425.0f : 385.0f};
    own.addFrame();
    own.addHead();
    own.addValues();
    if (unit) own.addStates();
    own.addBreakSkills();
    own.addCommandSkill();
    own.addLifePoints();
    if (ability) own.addHealForGauge(*ability);
    openInfoWindow(window, own.top);
}

void Menus::mCreateCharacterProfileWindow(ZynBattleData& unit)
{
    constexpr int kUnitWithoutProfile = 4040;
    constexpr float kHeight = View::kDesign.height;
    if (!unit.mUnitData) return;

    const Ref<Node> window = Layer::create();
    window->setPosition(-View::kDesign.width, 0);
    window->run(moveTo(1 / 3.0f, {0, 0}));
    put(window, "zyn_attack_04douryou_04.png", {0, kHeight}, Anchor::kUpperLeft);
    put(window, unit.mUnitData->getPopupTextureName(), View::kCentre + Point{0, 32})->setScale(1.1f);
    put(window, "zyn_attack_04douryou_03.png", {0, kHeight}, Anchor::kUpperLeft)->setOpacity(40);
    put(window, "zyn_attack_04douryou_02.png", {0, 460}, Anchor::kUpperLeft);

    const auto write = [&](const Ref<KemoLabelTTF>& label, float y) {
        put(window, label, {View::kCentre.x, y}, Anchor::kCentre, 1)->setShadow(kBlack, {1, -2}, 0.9f, 0.9f);
    };
    write(nameLabel(unit.mUnitData->name, 18), kHeight - 52);
    if (unit.mCardNumber == kUnitWithoutProfile) {
        put(window, "zyn_attack_04douryou_05.png", {0, 244}, Anchor::kUpperLeft);
    } else {
        write(KemoLabelTTF::create(unit.mProfileText, Font::kTelop, 12, {240, 80}), kHeight - 300);
        put(window, "zyn_attack_04douryou_01.png", {95, 176}, Anchor::kUpperLeft);
    }
    openInfoWindow(window, 0);
    if (const kStep now = battle_.flow.getStep(); now != kStepProfileWindow) stepBehindProfile = now;
    battle_.flow.changeStep(kStepProfileWindow);
}

// --- Opening and closing

void Menus::openInfoWindow(const Ref<Node>& window, float closeLine)
{
    mRemoveCharacterProfileWindow();
    battle_.screen.addChild(window, kWindowZ);
    infoWindow = window;
    infoCloseLine = closeLine;
}

void Menus::mRemoveCharacterProfileWindow()
{
    if (Node* window = std::exchange(infoWindow, nullptr)) window->remove();
}

void Menus::mCallBackInfoCloseButton(AfterInfo next)
{
    setStatusButton(true);
    if (next == AfterInfo::LifePointConfirm) return battle_.flow.changeStep(kStepLifePointConfirm);

    ZynBattleData* picked = battle_.action.mOperateBody;
    if (picked) {
        battle_.action.mActiveBody = picked;
        battle_.stage.dialBase().setPosition(picked->position());
    }
    battle_.flow.changeStep(picked ? kStepOperate : kStepWaitOperate);
}

// --- The command skill that stands by

void Menus::showSkillInfoView(ZynBattleData& unit, CharacterSkillInfo& skill)
{
    removeSkillInfoView();
    battle_.screen.addChild(SkillInfoView::create(unit, skill), kSkillInfoZ, kSkillInfoTag);
}

void Menus::removeSkillInfoView()
{
    battle_.screen.removeChild(kSkillInfoTag);
}

void Menus::setStatusButton(bool on)
{
    if (auto* view = battle_.screen.child<SkillInfoView>(kSkillInfoTag)) view->mSetStatusButton(on);
}

} // namespace Zyn
