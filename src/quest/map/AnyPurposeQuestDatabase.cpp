#include "quest/map/AnyPurposeQuestDatabase.h"

#include "game/core/json/JSON.h"
#include "game/core/json/kemoJsonWriter.h"
#include "game/core/records/DatabaseConnector.h"

#include <algorithm>
#include <cstdlib>
#include <sstream>
#include <string>
#include <vector>

namespace {

constexpr const char* kEmptyList = "0";

/// One value: the row that it's stored in, and what was read or written last, for when the row is damaged.
struct Record {
    const char* table;
    int row;
    const char* key;
    std::vector<std::string_view> known{}; ///< all else becomes the first of them; none: anything goes
    std::string value{};

    const std::string& load()
    {
        std::string text;
        if (!DatabaseConnector().read(table, row, text)) return value;
        const auto json = JSON::parse(text);
        value = json ? JSON::getString(json->getRoot(), key) : "";
        if (!known.empty() && std::ranges::find(known, value) == known.end()) value = known.front();
        return value;
    }

    void save(std::string text)
    {
        value = std::move(text);
        kemoJson::kemoJsonWriter json;
        json.set_value_str(key, value);
        DatabaseConnector().write(table, row, json.get_jsondata());
    }

    void save(int number) { save(std::to_string(number)); }
    int loadNumber() { return std::max(0, std::atoi(load().c_str())); }
};

const std::vector<std::string_view> kParts = {"10", "1", "2", "3", "4", "5", "100", "200"};

Record newQuests{"new_quest_list", 1, "new_quest_list"};
Record clearedQuests{"cleared_quest_list", 2, "cleared_quest_list"};
Record supporterSort{"supporter_sort", 3, "supporter_sort"};
Record stageId{"stage_id", 4, "stage_id", kParts, "10"};
Record prevStageId{"stage_id", 5, "prev_stage_id", kParts, "10"};
Record soulChipTutorial{"soul_chip_tutorial", 6, "soul_chip_tutorial", {"0", "1"}};
Record displayedStages{"displayed_stage_list", 7, "displayed_stage_list"};

// Lists are ids with commas between them; "0" is an empty one.

std::vector<std::string> idsOf(const std::string& list)
{
    std::vector<std::string> ids;
    std::istringstream text(list);
    for (std::string id; std::getline(text, id, ',');)
        if (!id.empty() && id != kEmptyList) ids.push_back(id);
    return ids;
}

std::string listOf(const std::vector<std::string>& ids)
{
    std::string list;
    for (const std::string& id : ids)
        list += (list.empty() ? "" : ",") + id;
    return list.empty() ? kEmptyList : list;
}

bool contains(Record& record, std::string_view id)
{
    const std::vector<std::string> ids = idsOf(record.load());
    return std::ranges::find(ids, id) != ids.end();
}

/// Those that are there already are left out.
bool append(Record& record, const std::vector<std::string>& more)
{
    std::vector<std::string> ids = idsOf(record.load());
    const size_t before = ids.size();
    for (const std::string& id : more)
        if (std::ranges::find(ids, id) == ids.end()) ids.push_back(id);
    if (ids.size() > before) record.save(listOf(ids));
    return true;
}

} // namespace

bool AnyPurposeQuestDatabase::isNew(std::string_view quest)
{
    return contains(newQuests, quest);
}

bool AnyPurposeQuestDatabase::add(std::string_view quest)
{
    return append(newQuests, {std::string(quest)});
}

bool AnyPurposeQuestDatabase::remove(std::string_view quest)
{
    std::vector<std::string> ids = idsOf(newQuests.load());
    std::erase(ids, quest);
    newQuests.save(listOf(ids));
    return true;
}

void AnyPurposeQuestDatabase::clear()
{
    newQuests.save(kEmptyList);
}

bool AnyPurposeQuestDatabase::isNew_clearedQuestList(std::string_view quest)
{
    return !quest.empty() && !contains(clearedQuests, quest);
}

bool AnyPurposeQuestDatabase::add_clearedQuestList(const std::vector<std::string>& quests)
{
    return append(clearedQuests, quests);
}

bool AnyPurposeQuestDatabase::isDisplayedStageList(std::string_view stage)
{
    return contains(displayedStages, stage);
}

bool AnyPurposeQuestDatabase::add_displayedStageList(std::string_view stage)
{
    return append(displayedStages, {std::string(stage)});
}

void AnyPurposeQuestDatabase::saveSupporterSort(int kind)
{
    supporterSort.save(kind);
}

int AnyPurposeQuestDatabase::loadSupporterSort()
{
    return supporterSort.loadNumber();
}

void AnyPurposeQuestDatabase::saveStageId(int part)
{
    stageId.save(part);
}

int AnyPurposeQuestDatabase::loadStageId()
{
    return stageId.loadNumber();
}

void AnyPurposeQuestDatabase::savePreStageId(int part)
{
    prevStageId.save(part);
}

int AnyPurposeQuestDatabase::loadPreStageId()
{
    return prevStageId.loadNumber();
}

void AnyPurposeQuestDatabase::saveSoulChipTutorial(int done)
{
    soulChipTutorial.save(done);
}

bool AnyPurposeQuestDatabase::loadSoulChipTutorial()
{
    return soulChipTutorial.loadNumber() > 0;
}
