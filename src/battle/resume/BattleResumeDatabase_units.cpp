// The save points, and the counts that go from wave to wave through them.

#include "battle/resume/BattleResumeDatabase.h"

#include "battle/Battle.h"
#include "battle/BattleLog.h"
#include "battle/field/Field.h"
#include "battle/kinds/MovementType.h"
#include "battle/play/SharedSkills.h"
#include "battle/resume/SavedField.h"
#include "battle/store/BattleRandom.h"
#include "battle/unit/UnitSkills.h"
#include "battle/unit/ZynBattleData.h"

using namespace Zyn;
using namespace Zyn::Resume;
using SkillCount = BattleResumeDatabase::SkillCount;

namespace Zyn::Resume {

static void layOut(Fields& at, SkillCount& skill)
{
    at.size(16);
    at(0, skill.skillId);
    at(4, skill.count);
    at(8, skill.owner);
}

} // namespace Zyn::Resume

namespace {

constexpr const char* kLeaderSkills = "leader_skills";
constexpr const char* kQuestSkills = "questcontinuation_skills";

Skills withItsLinked(const engine::Ref<CharacterSkillInfo>& skill)
{
    Skills skills = skill->linked;
    skills.insert(skills.begin(), skill);
    return skills;
}

SkillCount* find(std::vector<SkillCount>& counts, int32_t skillId, int64_t owner)
{
    const auto found = std::ranges::find_if(
        counts, [&](const SkillCount& saved) { return saved.skillId == skillId && saved.owner == owner; });
    return found == counts.end() ? nullptr : &*found;
}

void addBattleSkillCountQuestContinuation(const CharacterSkillInfo& skill, int64_t userCardId,
                                          std::vector<SkillCount>& counts)
{
    if (skill.data().movementType != kMovementType::ThroughQuest) return;
    const SkillCount now{skill.data().battleSkillId, skill.useCounter, userCardId};
    if (SkillCount* known = find(counts, now.skillId, userCardId))
        *known = now;
    else
        counts.push_back(now);
}

} // namespace

void BattleResumeDatabase::saveWaveStart(Battle& battle)
{
    if (!createSaveData()) return;
    const Together rows;
    saveBattleRoundCount(DungeonData::sharedData().getNowRoundNumber());
    if (createActionSaveData())
        return saveUnitData(battle, nullptr, {.roundStartMode = 1, .turnStart = true});

    // A lesson begins anew, but keeps what the waves before it have brought.
    SavedField field = SavedField::of(battle, nullptr);
    field.units.clear();
    write(Row::Units, [&](Keys& key) { field.keys(key); });
}

void BattleResumeDatabase::saveUnitData(Battle& battle, ZynBattleData* actor, SavePoint point)
{
    if (!createActionSaveData()) return;
    SavedField field = SavedField::of(battle, actor);
    field.other.roundStartMode = point.roundStartMode;
    field.other.turnStart = point.turnStart;
    field.other.afterRepop = point.afterRepop;
    field.other.seed = makeRandomSeed();
    setRandomSeed(field.other.seed);
    setupRandomList();

    {
        const Together rows;
        write(Row::Units, [&](Keys& key) { field.keys(key); });
        saveBackground(battle);
        saveRandomList();
        saveBattleLeaderSkillCount(battle);
        saveBattleSkillCountQuestContinuation(battle);
        saveLimitBattleMapData();
        saveSoulPokerMutableInfo(battle.constraints);
    }
    battle.log.note("save");
}

bool BattleResumeDatabase::loadBattleUnitData()
{
    const auto field = std::make_shared<SavedField>();
    if (!read(Row::Units, [&](Keys& key) { field->keys(key); })) return false;
    field->restoreSession(DungeonData::sharedData());
    if (field->units.empty()) return false;
    field_ = field;
    return true;
}

// --- Chance

void BattleResumeDatabase::saveRandomList()
{
    write(Row::RandomList, [](Keys& key) { key("randoms", getRandomList()); });
}

void BattleResumeDatabase::loadRandomList()
{
    read(Row::RandomList, [](Keys& key) { key("randoms", getRandomList()); });
}

// --- Use counts

void BattleResumeDatabase::saveBattleLeaderSkillCount(const Battle& battle)
{
    std::vector<SkillCount> counts;
    for (int64_t place = 0; const auto& leader : battle.shared.leaderSkills) {
        for (const auto& skill : withItsLinked(leader))
            if (SharedSkills::gIsMovementCheckCountLeaderSkill(skill))
                counts.push_back({skill->data().battleSkillId, skill->useCounter, place});
        ++place;
    }
    writeRecords(Row::LeaderSkills, kLeaderSkills, counts);
}

void BattleResumeDatabase::loadBattleLeaderSkillCount(Battle& battle, bool fresh)
{
    std::vector<SkillCount> counts = readRecords<SkillCount>(Row::LeaderSkills, kLeaderSkills);
    for (int64_t place = 0; const auto& leader : battle.shared.leaderSkills) {
        for (const auto& skill : withItsLinked(leader)) {
            const bool keepsCount = fresh ? skill->data().movementType == kMovementType::Counted
                                          : SharedSkills::gIsMovementCheckCountLeaderSkill(skill);
            const SkillCount* saved = find(counts, skill->data().battleSkillId, place);
            if (keepsCount && saved) skill->useCounter = saved->count;
        }
        ++place;
    }
}

std::vector<SkillCount>& BattleResumeDatabase::questSkillCounts()
{
    if (!questSkillCounts_) questSkillCounts_ = readRecords<SkillCount>(Row::QuestSkills, kQuestSkills);
    return *questSkillCounts_;
}

void BattleResumeDatabase::saveBattleSkillCountQuestContinuation(const Battle& battle)
{
    for (const ZynBattleData& unit : battle.field.withoutWalls())
        for (const auto& own : unit.skills.all())
            for (const auto& skill : withItsLinked(own))
                addBattleSkillCountQuestContinuation(*skill, unit.mUserCardId, questSkillCounts());
    writeRecords(Row::QuestSkills, kQuestSkills, questSkillCounts());
}

std::optional<int32_t> BattleResumeDatabase::getBattleSkillCountQuestContinuation(int32_t skillId,
                                                                                  int64_t userCardId)
{
    const SkillCount* saved = find(questSkillCounts(), skillId, userCardId);
    return saved ? std::optional(saved->count) : std::nullopt;
}

void BattleResumeDatabase::clearBattleSkillCountQuestContinuation()
{
    empty(Row::QuestSkills);
    questSkillCounts_.reset();
}
