#pragma once

#include "server/data/Json.h"
#include "server/data/Kinds.h"
#include "server/data/Reward.h"
#include "server/data/Stage.h"

#include <cstdint>
#include <deque>
#include <functional>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

namespace server {

/// The game's master tables: what a unit is, what help says, which stages there are. Read once, at the start,
/// by the server and by the packer. All that they hand out lives as long as they do.
class Tables {
public:
    /// The folder of the tables: NAME.json each, and players/NAME.json.
    explicit Tables(const std::string& folder);
    Tables(const Tables&) = delete;
    Tables& operator=(const Tables&) = delete;

    /// A whole table by its file's name, "tips" or "players/ready"; no value when there is none.
    ValueMediator get(std::string_view name) const;

    // Null for what isn't there.
    const UnitKind* unit(int64_t number) const;
    const ItemKind* item(std::string_view type, int64_t id) const;
    const Stage* stage(int64_t id) const;
    const Quest* quest(int64_t id) const;

    const std::map<int64_t, SkillKind>& skills() const { return skills_; }
    const std::map<int64_t, BreakSkillKind>& breakSkills() const { return breakSkills_; }
    const std::map<int64_t, UnitKind>& units() const { return units_; }
    // In the order of their tables.
    const std::vector<ItemKind>& items() const { return items_; }
    const std::deque<Stage>& stages() const { return stages_; }

    /// What the words "TYPE [ID] N" mean: "coins 500", "stone 2 3", "unit 45 1". Nothing when there is no
    /// such thing.
    std::optional<Reward> reward(std::string_view words) const;
    /// An entry of a table: such words, or an object with "content_type", "content_id" and "quantity".
    std::optional<Reward> reward(ValueMediator entry) const;

    /// What is wrong with the tables, a line each: above all references that lead nowhere. What they are
    /// about is left out. The packer refuses tables that have any.
    const std::vector<std::string>& problems() const { return problems_; }

private:
    void readFiles(const std::string& folder, const std::string& prefix);

    // Tables_kinds.cpp
    void readItems();
    void readSkills();
    void readUnits();
    void giveSkills(UnitKind& kind, ValueMediator animal, ValueMediator rarity);

    // Tables_stages.cpp
    void readStages();
    Quest readQuest(const Stage& stage, ValueMediator line);
    Wave readWave(const Quest& quest, const std::string& name);
    void checkStages();

    void checkReferences();
    void checkUnits();
    void checkHome();
    void checkSales();
    void checkGachas();
    void checkEvents();
    void checkExchangePlaces();
    void checkTutorial();
    void checkCustomUnit();
    void checkSideMaps();
    void checkPlayer(const std::string& name, ValueMediator player);

    /// Notes a problem of `where` unless `found`, which it returns.
    bool expect(bool found, const std::string& where, const std::string& what);
    /// No two lines may have the same key, also in lists of the same `what`.
    void expectEachOnce(ValueMediator list, const std::string& what, const char* key = "id");
    // These note a problem when a reference leads nowhere. All but the unit may be left out.
    const UnitKind* expectUnit(ValueMediator number, const std::string& where);
    void expectUnits(ValueMediator numbers, const std::string& where);
    void expectStage(ValueMediator id, const std::string& where);
    void expectQuest(ValueMediator id, const std::string& where);
    void expectLine(ValueMediator list, const char* what, ValueMediator id, const std::string& where,
                    const char* key = "id");
    void expectHelp(ValueMediator id, const std::string& where);
    const SkillKind* expectSkill(ValueMediator number, const std::string& where);
    std::optional<Reward> expectReward(ValueMediator entry, const std::string& where);
    void expectOnField(const char* list, ValueMediator id, const std::string& where);

    std::map<std::string, gorvanBase::Data::yajlJson::Parser, std::less<>> tables_;
    std::vector<ItemKind> items_;
    std::map<int64_t, SkillKind> skills_;
    std::map<int64_t, BreakSkillKind> breakSkills_;
    std::map<int64_t, UnitKind> units_;
    std::deque<Stage> stages_;
    std::set<std::string> named_; ///< what can be there but once: "mission 5"
    std::vector<std::string> problems_;
};

/// The line of a list whose "id" (or other `key`) is this; no value when there is none.
ValueMediator findById(ValueMediator list, int64_t id, const char* key = "id");

/// The words of a line of a table or script, and the number that a word is.
std::vector<std::string> wordsOf(std::string_view line);
std::optional<int64_t> numberOf(std::string_view word);

} // namespace server
