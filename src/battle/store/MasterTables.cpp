#include "battle/store/MasterTables.h"

#include "battle/kinds/Category.h"
#include "battle/kinds/KnownIds.h"
#include "battle/kinds/Numbers.h"
#include "battle/store/BattleGlobals.h"
#include "battle/store/QuestCardInfo.h"
#include "engine/base/immortal.h"
#include "game/core/json/FieldReader.h"
#include "game/core/master/BattleMaster.h"
#include "game/core/text/fill.h"

#include <algorithm>
#include <list>
#include <map>

namespace {

/// Definitions that are each read from a file of their own, once.
template <class Record>
class FileTable {
public:
    const Record* find(int32_t id) const
    {
        const auto found = records_.find(id);
        return found == records_.end() ? nullptr : &found->second;
    }

    template <class Reader>
    const Record* load(int32_t id, std::string_view nameFormat, Reader read)
    {
        if (id == 0) return nullptr;
        if (const Record* known = find(id)) return known;
        const std::optional<JSON::Parser> file = JSON::parseFile(fill(nameFormat, {id}));
        if (!file) return nullptr;
        Record& record = records_[id];
        read(file->getRoot(), record);
        return &record;
    }

    void clear() { records_.clear(); }

private:
    std::map<int32_t, Record> records_;
};

/// Skills by id and owner. States and running skills point into them, so one that is replaced is only set
/// aside.
class SkillTable {
public:
    const BattleSkillData* findExactly(int32_t id, int64_t key)
    {
        const auto entry = place(id, key);
        return entry == entries_[id].end() ? nullptr : &entry->skill;
    }

    const BattleSkillData* find(int32_t id, int64_t key)
    {
        if (key == 0) return entries_[id].empty() ? nullptr : &entries_[id].front().skill;
        const BattleSkillData* own = findExactly(id, key);
        return own ? own : findExactly(id, 0);
    }

    /// One that is there already stays.
    const BattleSkillData* add(BattleSkillData skill, int64_t key)
    {
        const int32_t id = skill.battleSkillId;
        if (const BattleSkillData* known = findExactly(id, key)) return known;
        return &entries_[id].emplace_back(std::move(skill), key).skill;
    }

    const BattleSkillData* replace(const BattleSkillData& skill, int64_t key)
    {
        Entries& entries = entries_[skill.battleSkillId];
        const auto old = place(skill.battleSkillId, key);
        if (old == entries.end()) return nullptr;
        const auto added = entries.emplace(old, skill, key);
        setAside_.splice(setAside_.end(), entries, old);
        return &added->skill;
    }

    void remove(int32_t id, int64_t key)
    {
        if (const auto old = place(id, key); old != entries_[id].end())
            setAside_.splice(setAside_.end(), entries_[id], old);
    }

    void clear() { *this = {}; }

private:
    struct Entry {
        BattleSkillData skill;
        int64_t key;
    };
    using Entries = std::list<Entry>;

    Entries::iterator place(int32_t id, int64_t key)
    {
        return std::ranges::find(entries_[id], key, &Entry::key);
    }

    std::map<int32_t, Entries> entries_; // those of one id, oldest first
    Entries setAside_;
};

struct Tables {
    SkillTable skills;
    FileTable<BattleGadgetData> gadgets;
    FileTable<BattleAreaSkillData> areaSkills;
    FileTable<BattleAntiAreaSkillData> antiAreaSkills;
    FileTable<std::vector<BattleSSData>> finishes;
    BattleZNFData guides;
};

Tables& tables()
{
    static Tables& all = engine::immortal<Tables>();
    return all;
}

std::optional<BattleSkillData> readSkill(int32_t id)
{
    const std::optional<JSON::Parser> file = gGetBattleSkillDataJSONValue(id);
    if (!file) return std::nullopt;
    BattleSkillData skill;
    GameStruct::createSkillParameter(file->getRoot(), skill, id);
    skill.battleSkillId = id;
    return skill;
}

constexpr std::array<int32_t, 5> characterSkills(int32_t type)
{
    constexpr int32_t kCommonSkill = 10;
    if (isOneOf(type, {21, 23, 25, 26, 27, 28, 35, 37, 59}) || (type >= 61 && type != 77))
        return {kCommonSkill};
    switch (type) {
    case 1: return {1048001};
    case 2:
    case 4:
    case 5: return {};
    case 3: return {1018001, 2012001};
    case 13: return {1014001, 2063001};
    case 16: return {0, 0, 1057001};
    case 18: return {0, 1052001};
    default: return {1000001 + 1000 * type};
    }
}

} // namespace

// --- Skills

std::optional<JSON::Parser> gGetBattleSkillDataJSONValue(int32_t id)
{
    return JSON::parseFile(fill("skill_%07d.json", {id}));
}

const BattleSkillData* gGetBattleSkillData(int32_t id, int64_t key)
{
    return tables().skills.find(id, key);
}

const BattleSkillData* gAddBattleSkillData(int32_t id, int32_t replacementId, int64_t key)
{
    if (id == 0) return nullptr;
    if (const BattleSkillData* known = gGetBattleSkillData(id, key)) {
        if (replacementId == 0) return known;
        tables().skills.remove(id, key);
    }
    if (id == QuestCardInfo::kNoImitatedSkill) return nullptr;

    std::optional<BattleSkillData> skill = readSkill(id);
    if (!skill) return nullptr;
    if (auto replacement = replacementId > 0 ? readSkill(replacementId) : std::nullopt)
        skill = std::move(replacement);
    return tables().skills.add(*std::move(skill), key);
}

const BattleSkillData* gUpdateBattleSkillData(const BattleSkillData& skill, int64_t key)
{
    return tables().skills.replace(skill, key);
}

const BattleSkillData* gGetServerDebugBattleSkillData(int32_t id, int64_t key)
{
    std::optional<BattleSkillData> skill = id != 0 ? readSkill(id) : std::nullopt;
    return skill ? tables().skills.add(*std::move(skill), key) : tables().skills.findExactly(id, key);
}

void gFinalBattleSkillData()
{
    tables().skills.clear();
    gFinalGadgetData();
    gFinalBattleAreaSkillData();
    gFinalBattleAntiAreaSkillData();
}

// --- Gadgets

const BattleGadgetData* gGetGadgetData(int32_t id)
{
    return tables().gadgets.find(id);
}

const BattleGadgetData* gAddGadgetData(int32_t id)
{
    return tables().gadgets.load(id, "zyn_item_%06d.json", [id](JSON::Value json, BattleGadgetData& gadget) {
        GameStruct::createGadgetInfo(json, gadget, -id, id, -1);
        gadget.gadgetId = id;
    });
}

void gFinalGadgetData()
{
    tables().gadgets.clear();
}

bool gCheckGadgetNotBreak(const BattleGadgetData& gadget)
{
    if (isOneOf(gadget.gadgetId, KnownGadget::kNeverBreak)) return false;
    if (!gadget.notBreakFlag) return true;
    return gadget.rallyThrough &&
           !isOneOf(gadget.category, {kCategory::Pillar, kCategory::Post, kCategory::Veil});
}

bool gCheckMoveGadgetNotBreak(const BattleGadgetData& gadget)
{
    return !gadget.notBreakFlag || !gadget.moveTakeoverFlag;
}

// --- Areas

const BattleAreaSkillData* gGetBattleAreaSkillData(int32_t id)
{
    return tables().areaSkills.find(id);
}

const BattleAreaSkillData* gAddBattleAreaSkillData(int32_t id)
{
    return tables().areaSkills.load(id, "area_skill_%d.json",
                                    [id](JSON::Value json, BattleAreaSkillData& skill) {
                                        GameStruct::createAreaSkillParameter(json, skill);
                                        skill.areaSkillId = id;
                                    });
}

void gFinalBattleAreaSkillData()
{
    tables().areaSkills.clear();
}

const BattleAntiAreaSkillData* gGetBattleAntiAreaSkillData(int32_t id)
{
    return tables().antiAreaSkills.find(id);
}

const BattleAntiAreaSkillData* gAddBattleAntiAreaSkillData(int32_t id)
{
    const auto read = [id](JSON::Value json, BattleAntiAreaSkillData& skill) {
        GameStruct::createAntiAreaSkillParameter(json, skill);
        skill.antiAreaSkillId = id;
    };
    return tables().antiAreaSkills.load(id, "anti_area_skill_%d.json", read);
}

void gFinalBattleAntiAreaSkillData()
{
    tables().antiAreaSkills.clear();
}

// --- Finishing blows

const std::vector<BattleSSData>* gAddFinishData(int32_t directionId)
{
    const auto read = [](JSON::Value json, std::vector<BattleSSData>& animations) {
        JSON::FieldReader::append(json.getValue("finish_direction/directions"), animations,
                                  GameStruct::createSpriteStudioInfo);
    };
    return tables().finishes.load(directionId, "direction_%07d.json", read);
}

void gFinalFinishData()
{
    tables().finishes.clear();
}

// --- Built in

const BattleCharacterData& gGetBattleCharacterData(int32_t characterType)
{
    static constexpr auto kCharacters = [] {
        std::array<BattleCharacterData, 84> rows;
        for (int32_t type = 1; BattleCharacterData & row : rows) {
            row = {type, characterSkills(type)};
            ++type;
        }
        return rows;
    }();
    const auto found = std::ranges::find(kCharacters, characterType, &BattleCharacterData::characterType);
    return found == kCharacters.end() ? kCharacters.front() : *found;
}

const BattleFieldEventData* gGetBattleFieldEventData(int32_t id)
{
    static constexpr BattleFieldEventData kEvents[] = {
        {1, 1, 1}, {2, 1, 1}, {3, 1, 1}, {4, 1, 1}, {5, 1, 1}, {6, 1, 1}, {7, -1, 1}, {8, -1, 1},
    };
    const auto found = std::ranges::find(kEvents, id, &BattleFieldEventData::id);
    return found == std::end(kEvents) ? nullptr : found;
}

BattleZNFData& gGetBattleZNFData()
{
    return tables().guides;
}

void gInitBattleZNFData()
{
    tables().guides.clear();
    if (Zyn::globals().mGameMode == Zyn::kGameModePlain) tables().guides = {{15, 1}, {16, 1}};
}
