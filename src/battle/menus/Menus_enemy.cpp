// The windows that tell of an enemy: one on the field, or the next to come.

#include "battle/menus/Menus.h"

#include "battle/Battle.h"
#include "battle/menus/Parts.h"
#include "battle/modes/Constraints.h"
#include "battle/store/BattleDeckData.h"
#include "battle/store/BattleGlobals.h"
#include "battle/store/MasterTables.h"
#include "battle/unit/UnitSkills.h"
#include "battle/unit/UnitStates.h"
#include "battle/unit/ZynBattleData.h"
#include "battle/view/Stage.h"
#include "battle/view/UnitView.h"
#include "game/core/text/fill.h"
#include "game/core/util/UtilFunc.h"

using namespace engine;

namespace Zyn {

namespace {

constexpr float kSkillHeight = 81;

struct SkillEntry {
    const char* title; ///< the picture that names its kind
    std::string name;
    std::string description;
};
constexpr const char* kAreaTitle = "zyn_ui_statusenemy_areaskill.png";
constexpr const char* kCommandTitle = "zyn_ui_statusenemy_commandskill.png";
constexpr const char* kAbilityTitle = "zyn_ui_statusenemy_ability.png";

const BattleAreaSkillData* areaSkillOf(const QuestCardInfo& card, ZynBattleData* unit)
{
    if (!card.hasAreaSkill) return nullptr;
    if (unit && !unit->skills.areaSystemSkills().empty())
        return unit->skills.areaSystemSkills().front().areaSkill;
    return gAddBattleAreaSkillData(card.areaSkillId);
}

std::vector<SkillEntry> skillsOf(const BattleUnitData& entry, ZynBattleData* unit)
{
    const QuestCardInfo& card = *entry.card;
    std::vector<SkillEntry> skills;
    if (const BattleAreaSkillData* area = areaSkillOf(card, unit); area && area->areaSkillId != 0)
        skills.push_back({kAreaTitle, area->name, area->getExponent()});
    for (int index = 0; card.hasCommandSkill && index < std::ssize(card.commandSkills); ++index)
        if (const BattleSkillData* command = entry.getCommandSkillData(index))
            skills.push_back({kCommandTitle, command->name, command->getExponent()});

    if (!unit) {
        for (const SkillInfo& ability : card.supportSkills)
            skills.push_back({kAbilityTitle, ability.getName(), ability.getExponent()});
        return skills;
    }
    for (const auto& skill : unit->skills.all())
        if (skill->slot() == kSkillSlot::Support)
            skills.push_back({kAbilityTitle, skill->data().name, skill->data().getExponent()});
    return skills;
}

void mCreateCharacterInfoWindowEnemySkills(Node& window, const SkillEntry& skill, float y, bool isFirstOfKind,
                                           bool isHidden)
{
    Sprite* plate = put(&window, "zyn_ui_statusenemy_titlebg.png", {View::kCentre.x, y});
    if (isFirstOfKind) put(plate, skill.title, {0, 20}, {0, 0.1f});
    if (isHidden) {
        Sprite* card =
            put(plate, "soulpoker_restriction_trump_card_0004.png", {210, -27}, Anchor::kLowerLeft);
        card->setOpacity(150);
        card->setScale(0.3f);
        card->setRotation(45);
    }

    KemoLabelTTF* name =
        put(plate, text(isHidden ? "？？？" : skill.name, Font::kPlain, 12), {10, 4}, Anchor::kLowerLeft, 1);
    name->shortenWidth(275);
    name->setFontColor({229, 213, 205});
    put(plate, text(isHidden ? "制約により確認できません" : skill.description, Font::kPlain, 11, {280, 0}),
        {1, -3}, Anchor::kUpperLeft)
        ->shortenHeight(48);
}

kElement elementShown(const BattleUnitData& entry)
{
    if (isElement(entry.element)) return entry.element;
    return static_cast<kElement>(UtilFunc::getConvertStringElement(entry.card->mainElement));
}

void mCreateCharacterInfoWindowEnemyCutIn(Node& window, const BattleUnitData& entry, Point place,
                                          float hpRate, int countdown)
{
    put(&window, entry.getPopupTextureName(), place)->setScale(0.5f);
    Sprite* element = put(&window, fill("zyn_ui_icon%s.png", {elementWord(elementShown(entry))}),
                          {33, place.y - 13}, Anchor::kUpperLeft);
    // In the first two lessons enemies don't move.
    if (!globals().isTutorial() || globals().sTutorialMode > kTutorialSmash) {
        constexpr Size kCell{12, 17};
        put(element, "zyn_atkmath.png", middleOf(element))
            ->setTextureRect({{kCell.width * static_cast<float>(std::clamp(countdown, 0, 9)), 0}, kCell});
    }

    const bool isBoss = entry.card->boss;
    Sprite* gauge = put(&window, isBoss ? "zyn_hpgauge_boss.png" : "zyn_hpgauge.png",
                        {52, place.y - (isBoss ? 40.0f : 32.0f)}, Anchor::kLowerLeft);
    put(gauge, "zyn_hpgauge_enemy.png", {1.75f, isBoss ? 18.0f : 10.0f}, Anchor::kUpperLeft)
        ->setScaleX(BattleUnitData::barScale(hpRate, gauge->contentSize().width - 4));
}

/// What the two windows share. Places count from `head`, the height at which the frame's inside begins.
struct EnemyWindow {
    Battle& battle;
    const BattleUnitData& entry;
    std::vector<SkillEntry> skills;
    Ref<Node> node = createShade();
    float head = 0;

    float height() const { return static_cast<float>(skills.size()) * kSkillHeight + 25; }

    /// `tint` is the ending of the pictures' names.
    void addFrame(float centre, const char* tint)
    {
        const float x = View::kCentre.x + 1;
        const float inside = height() + 23;
        head = centre + height() / 2;
        put(node, fill("zyn_ui_statusenemy_frame_top%s.png", {tint}), {x, centre + inside / 2 + 23});
        put(node, fill("zyn_ui_statusenemy_frame_middle%s.png", {tint}), {x, centre})->setScaleY(inside);
        put(node, fill("zyn_ui_statusenemy_frame_under%s.png", {tint}), {x, centre - inside / 2 - 23});
        put(node, fill("zyn_ui_statusenemy_name%s.png", {tint}), {212, head + 2});
        put(node, nameLabel(entry.name), {210, head + 20});
    }

    void addLevel(float x, float size) const
    {
        put(node, text(std::to_string(entry.card->level), Font::kNumbers, size), {x, head - 25});
    }

    template <class Flags>
    void addGroups(const Flags& groups) const
    {
        float x = 80;
        for (size_t group = 0; group < CharacterGroups().size(); ++group)
            if (groups[group])
                put(node, fill("unit_tag_%04d.png", {group + 1}), {std::exchange(x, x + 90), head - 53});
    }

    void addSkills() const
    {
        const bool isHidden =
            battle.constraints.mGetActiveConstraintData_Single(kBattleConstraint::EnemySkillsHidden);
        float y = head - 85;
        const char* lastTitle = nullptr;
        for (const SkillEntry& skill : skills) {
            const bool isFirstOfKind = std::exchange(lastTitle, skill.title) != skill.title;
            mCreateCharacterInfoWindowEnemySkills(*node, skill, y, isFirstOfKind, isHidden);
            y -= kSkillHeight;
        }
    }

    void mCreateCharacterInfoNum(int64_t value, float y) const
    {
        put(node, text(UtilFunc::getLongHPString(value), Font::kNumbers, 13), {41, y}, Anchor::kLowerLeft);
    }
};

} // namespace

void Menus::mCreateCharacterInfoWindowEnemy(BattleUnitData& entry, ZynBattleData& unit)
{
    EnemyWindow window{battle_, entry, skillsOf(entry, &unit)};
    window.addFrame(View::kCentre.y, "");
    mCreateCharacterInfoWindowEnemyCutIn(*window.node, entry, {64, window.head - 2}, unit.mGetCurrentHpRate(),
                                         unit.skills.actionCount());
    window.addLevel(162, 13);
    addIcons(*window.node, unit.view.mGetStateSpriteList(), {189, window.head - 14}, 27);
    window.addGroups(unit.states.mGetAttribute());
    window.addSkills();
    if (unit.states.hasAny({kBattleState::ValuesShown, kBattleState::ValuesShown2})) {
        put(window.node, "zyn_ui_statusenemy_atkhpframe.png", {10, window.head - 25}, Anchor::kLowerLeft);
        window.mCreateCharacterInfoNum(unit.mGetCurrentHp(), window.head - 20);
        window.mCreateCharacterInfoNum(unit.mAttack, window.head - 8);
    }
    openInfoWindow(window.node, battle_.stage.mainLayer().position().y);
}

void Menus::mCreateCharacterInfoWindowEnemyReinforcement(BattleUnitData& entry)
{
    EnemyWindow window{battle_, entry, skillsOf(entry, nullptr)};
    // A short one hangs from the counter of those to come.
    const bool hangs = window.skills.size() <= 3;
    window.addFrame(hangs ? View::kDesign.height - 112 - window.height() / 2 : View::kCentre.y, "_red");
    if (hangs)
        put(window.node, "zyn_skpp_linere_red.png", {View::kDesign.width - 50, View::kDesign.height - 45});
    mCreateCharacterInfoWindowEnemyCutIn(*window.node, entry, {64, window.head - 2}, 1,
                                         entry.card->initialActionInterval);
    window.addLevel(210, 15);

    CharacterGroups groups;
    if (const auto file = JSON::parseFile(fill("attribute_%05d.json", {entry.characterId})))
        groups.read(file->getRoot());
    window.addGroups(groups);
    window.addSkills();
    openInfoWindow(window.node, battle_.stage.mainLayer().position().y);
}

} // namespace Zyn
