/*
 * Loads and stores the player's records as JSON texts, one row of a table for each kind. A getter
 * asks records() for the cache of the current database file, fills it through readRow() and hands
 * out a reference into it; an update changes the cached value and writes the whole row again. So a
 * row has to be loaded before a single field of it changes. The installation's key and the
 * achievements aren't cached. The key has a second copy in SpareKey, and findUUID() brings the two
 * back into line.
 */
#include "game/core/records/PersonalDatabase.h"

#include "framework/core/log/Log.h"
#include "framework/core/time/Clock.h"
#include "framework/core/util/GX_UUID.h"
#include "game/core/json/kemoJsonWriter.h"
#include "game/core/records/DatabaseConnector.h"
#include "game/core/records/SpareKey.h"
#include "game/core/settings/UserConfig.h"

#include <algorithm>

using gorvanBase::Data::GX_UUID;

namespace {

constexpr const char* kTable = "personal";

// The ids under which the rows are stored. A changed number would leave the existing row unread,
// and a reused one would make a reader take another record's JSON for its own.
enum Row : int64_t {
    kUniqueKey = 1,
    kSession = 3,
    kUserAction = 4,
    kBattleConfig = 5,
    kAchievements = 6,
    kAppConfig = 8,
    kCustomFilters = 9,
};

// Missing means that nothing was stored, so the defaults are right. Damaged covers a failed read
// as well as text that isn't JSON: there may be a record that just can't be had now.
enum class RowState { Missing, Damaged, Sound };

// Callers may use json only when the answer is Sound.
RowState readRow(Row row, std::optional<JSON::Parser>& json)
{
    std::string text;
    if (!DatabaseConnector().read(kTable, row, text)) return RowState::Damaged;
    if (text.empty()) return RowState::Missing;
    json = JSON::parse(text);
    return json ? RowState::Sound : RowState::Damaged;
}

bool writeRow(Row row, const kemoJson::kemoJsonWriter& json)
{
    return DatabaseConnector().write(kTable, row, json.get_jsondata());
}

template <class Record>
bool save(Row row, const Record& record)
{
    kemoJson::kemoJsonWriter json;
    record.write(json);
    return writeRow(row, json);
}

// Gives the same empty string for a missing row and a damaged one, so it suits callers that
// needn't tell them apart.
std::string readText(Row row, const char* key)
{
    std::optional<JSON::Parser> json;
    return readRow(row, json) == RowState::Sound ? JSON::getString(json->getRoot(), key) : std::string();
}

bool writeText(Row row, const char* key, std::string_view text)
{
    kemoJson::kemoJsonWriter json;
    json.set_value_str(key, text);
    return writeRow(row, json);
}

// For an array of five, indexes 0 to 4 pass, while -1 and 5 don't. Callers ask this before they
// cast the index to size_t.
template <class Array>
bool holds(const Array& array, int index)
{
    return index >= 0 && static_cast<size_t>(index) < array.size();
}

} // namespace

/// Another server has another file: then nothing of the old one counts.
PersonalDatabase::Records& PersonalDatabase::records()
{
    // The path is compared on each call, so a change of server empties the whole cache at once,
    // session and damage font included. References handed out earlier point into records_ and
    // mustn't be kept across such a change.
    std::string file = DatabaseConnector::path();
    if (records_.file != file) {
        records_ = {};
        records_.file = std::move(file);
    }
    return records_;
}

std::string PersonalDatabase::genUUID()
{
    return GX_UUID::uuid128ToString(GX_UUID::self().generate());
}

std::optional<std::string> PersonalDatabase::getUUID() const
{
    std::string uuid = readText(kUniqueKey, "unique_key");
    return uuid.empty() ? std::nullopt : std::optional(std::move(uuid));
}

// Stops with false at the first step that fails. A damaged row has to be set aside before anything
// is written, or the new key would take its place.
bool PersonalDatabase::setUUID(std::string_view uuid)
{
    // The old key is all that leads to the old player.
    if (std::optional<JSON::Parser> old; readRow(kUniqueKey, old) == RowState::Damaged) {
        GX_independence_log(kLogError, "PersonalDatabase", "the player's key is damaged; it's kept aside");
        if (!DatabaseConnector().keepAside(kTable, kUniqueKey)) return false;
    }
    // The spare goes first: if a first registration is cut short between the two writes,
    // findUUID() finds a registered key in the spare and puts it into the database.
    return SpareKey{std::string(uuid), true}.write() && writeText(kUniqueKey, "unique_key", uuid);
}

bool PersonalDatabase::setUnregisteredUUID(const std::string& uuid)
{
    return SpareKey{uuid}.write();
}

// The database goes before the spare, and a key found there counts as registered, because
// setUUID() is what writes that row. With A in the database and B in the spare, A is returned and
// the spare is rewritten with A.
std::optional<PersonalDatabase::InstallationKey> PersonalDatabase::findUUID()
{
    using Row = DatabaseConnector::Row;
    std::string text;
    const Row row = DatabaseConnector().find(kTable, kUniqueKey, text);
    // A row that can't be read now may still hold a player's key, so neither the spare nor a new
    // key may stand in for it.
    if (row == Row::Unreadable) return std::nullopt;
    SpareKey spare;
    const SpareKey::File file = spare.read();
    if (const auto json = JSON::parse(text)) {
        const std::string uuid = JSON::getString(json->getRoot(), "unique_key");
        if (!uuid.empty() && (spare.uuid != uuid || !spare.isRegistered)) SpareKey{uuid, true}.write();
        if (!uuid.empty()) return InstallationKey{uuid, true};
    }
    // An unreadable spare matters only here, after the database has given no key: a new one could
    // now displace a key that is merely out of reach.
    if (file == SpareKey::File::Unreadable) return std::nullopt;
    if (file == SpareKey::File::Sound) {
        // This restores the row, after setting a damaged one aside. An unregistered key stays in
        // the spare alone, so that a key in the database still means a registered player.
        if (spare.isRegistered) setUUID(spare.uuid);
        return InstallationKey{spare.uuid, spare.isRegistered};
    }
    // The new key isn't stored here; that takes setUnregisteredUUID(). One damaged place is enough
    // to set the last value, even if the other is just empty.
    return InstallationKey{genUUID(), false, row == Row::Changed || file == SpareKey::File::Damaged};
}

const std::string& PersonalDatabase::getSession()
{
    std::optional<std::string>& session = records().session;
    // An empty session is cached too, so before the first login the row is read once and not for
    // every request.
    if (!session) session = readText(kSession, "session_key");
    return *session;
}

bool PersonalDatabase::setSession(std::string_view session)
{
    // The new session counts in memory even when the write below fails.
    records().session = session;
    return writeText(kSession, "session_key", session);
}

const UserAction& PersonalDatabase::userAction()
{
    auto& action = records().action;
    if (action.isLoaded) return action.value;
    std::optional<JSON::Parser> json;
    const RowState state = readRow(kUserAction, json);
    if (state == RowState::Sound) action.value = UserAction::read(json->getRoot());
    // A missing row counts as loaded with its defaults. After a damaged one the flag stays false,
    // and each call reads the row again until that succeeds.
    action.isLoaded = state != RowState::Damaged;
    return action.value;
}

bool PersonalDatabase::saveUserAction()
{
    return save(kUserAction, records().action.value);
}

const AppConfig& PersonalDatabase::getAppConfig()
{
    auto& app = records().app;
    if (app.isLoaded) return app.value;
    std::optional<JSON::Parser> json;
    const RowState state = readRow(kAppConfig, json);
    app.isLoaded = state != RowState::Damaged;
    if (state == RowState::Sound) app.value.read(json->getRoot());
    // Without a row, three settings are taken over from UserConfig and stored right away, so the
    // next start finds a row and doesn't ask UserConfig again. A damaged row doesn't come here and
    // isn't overwritten with these values.
    if (state == RowState::Missing) {
        app.value.bgmVolume = UserConfig::getBgmVolume();
        app.value.seVolume = UserConfig::getSeVolume();
        app.value.notification = UserConfig::getNotification();
        updateAppConfig();
    }
    return app.value;
}

void PersonalDatabase::updateBgmVolume(float volume)
{
    // Loaded first, since otherwise the next getAppConfig() would read the stored row over the new
    // volume.
    getAppConfig();
    records().app.value.bgmVolume = volume;
}

void PersonalDatabase::updateSeVolume(float volume)
{
    getAppConfig();
    records().app.value.seVolume = volume;
}

bool PersonalDatabase::updateAppConfig()
{
    return save(kAppConfig, records().app.value);
}

const BattleConfig& PersonalDatabase::getBattleConfig()
{
    auto& battle = records().battle;
    if (battle.isLoaded) return battle.value;
    std::optional<JSON::Parser> json;
    const RowState state = readRow(kBattleConfig, json);
    if (state == RowState::Sound) battle.value.read(json->getRoot());
    battle.isLoaded = state != RowState::Damaged;
    return battle.value;
}

bool PersonalDatabase::updateBattleConfig(const BattleConfig& config)
{
    // No load is needed beforehand, because config replaces the whole record. Marking it as loaded
    // keeps the getter from reading the stored row over it, even if the save fails.
    records().battle = {config, true};
    return save(kBattleConfig, config);
}

const DamageFontOption& PersonalDatabase::getDamageFontOption()
{
    // getAppConfig() goes through records(), so records_ already belongs to the current file when
    // it is used directly below.
    const int kind = getAppConfig().damageFontKind;
    if (records_.damageFontKind == kind) return records_.damageFont;
    // If there is no option for the kind, the previous font is returned and damageFontKind stays
    // as it was, so the next call looks for the option again.
    if (const auto option = DamageFontOption::readKind(kind)) {
        records_.damageFont = *option;
        records_.damageFontKind = kind;
    }
    return records_.damageFont;
}

const CustomFilterConfig& PersonalDatabase::getCustomFilterConfig()
{
    auto& filters = records().filters;
    if (filters.isLoaded) return filters.value;
    std::optional<JSON::Parser> json;
    const RowState state = readRow(kCustomFilters, json);
    if (state == RowState::Sound) filters.value.read(json->getRoot());
    filters.isLoaded = state != RowState::Damaged;
    return filters.value;
}

bool PersonalDatabase::updateCustomFilterConfig(const CustomFilterConfig& config)
{
    records().filters = {config, true};
    return save(kCustomFilters, config);
}

const CustomFilterConfigData* PersonalDatabase::getCustomFilterConfigSingleData(int index)
{
    const auto& filters = getCustomFilterConfig().filters;
    // The pointer leads into the cached list and mustn't be used after the filters are updated.
    return holds(filters, index) ? &filters[static_cast<size_t>(index)] : nullptr;
}

bool PersonalDatabase::resetFilter()
{
    // Loads the row, because saveUserAction() writes the whole action: without this, defaults
    // would replace everything else that is stored in it.
    userAction();
    UserAction& action = records().action.value;
    action.unitFilterType = action.unitLimitFilterType = 0;
    action.unitEquipAbilityFilterType = action.unitAntiAreaSkillFilterType = 0;
    return saveUserAction();
}

bool PersonalDatabase::resetFirstActionTutee()
{
    userAction();
    UserAction& action = records().action.value;
    // One loop and one write for the whole list; a new flag has to join it to be reset with the
    // others.
    for (bool UserAction::*shown :
         {&UserAction::isFirstDeckEdit, &UserAction::isFirstCharacterBattleDeckEdit,
          &UserAction::isFirstUnitLimitVisit, &UserAction::isFirstUnitAbilityEquipmentVisit,
          &UserAction::isFirstAbilitySlotLvUp, &UserAction::isAbilityHelp, &UserAction::isAbilitySlotHelp,
          &UserAction::isFirstShowFriendBonusHelp, &UserAction::isCharacterBattleIndexFromQuest,
          &UserAction::isAntiAreaSkillTabTutorial}) {
        action.*shown = true;
    }
    return saveUserAction();
}

int32_t PersonalDatabase::getCurrentCharacterBattleDeckIndex()
{
    // The update stores 0 together with the present period, so the next call finds the periods
    // equal. An index of 3 from an earlier period becomes 0 once, and a later choice stays.
    if (userAction().characterBattlePeriod != CharacterBattlePeriod::read().period) {
        updateCurrentCharacterBattleDeckIndex(0);
    }
    return userAction().characterBattleDeckIndex;
}

bool PersonalDatabase::updateCurrentCharacterBattleDeckIndex(int32_t index)
{
    // Without this load, update() would read the row after the period has been set and lose it.
    // Period and index then reach the row in one write.
    userAction();
    records().action.value.characterBattlePeriod = CharacterBattlePeriod::read().period;
    return update(&UserAction::characterBattleDeckIndex, index);
}

int32_t PersonalDatabase::getCurrentTowerBattleDeckIndex()
{
    const EventPeriod chosenIn = userAction().towerBattlePeriod;
    const auto periods = TowerBattlePeriod::readAll();
    // The period of the choice must both be listed and run now. While no tower runs, the answer is
    // therefore 0.
    const bool stillRuns = std::any_of(periods.begin(), periods.end(), [&](const TowerBattlePeriod& tower) {
        return tower.period == chosenIn && tower.inTowerBattlePeriod();
    });
    if (!stillRuns) updateCurrentTowerBattleDeckIndex(0);
    return userAction().towerBattleDeckIndex;
}

bool PersonalDatabase::updateCurrentTowerBattleDeckIndex(int32_t index)
{
    userAction();
    const auto periods = TowerBattlePeriod::readAll();
    auto now = std::find_if(periods.begin(), periods.end(),
                            [](const TowerBattlePeriod& tower) { return tower.inTowerBattlePeriod(); });
    // Prefers the running tower, then the first one listed. With an empty list there is nothing to
    // dereference, so a blank period is stored.
    if (now == periods.end()) now = periods.begin();
    records().action.value.towerBattlePeriod = periods.empty() ? EventPeriod() : now->period;
    return update(&UserAction::towerBattleDeckIndex, index);
}

int PersonalDatabase::getGlimrockAdventurePartIndex()
{
    const int chapter = userAction().currentGlimrockAdventureChapter;
    const int section = userAction().currentGlimrockAdventureSection;
    // Chapters 1 and 2 are parts 0 and 1. For other chapters the section decides: 1 to 3 give
    // parts 2 to 4, so chapter 3 with section 2 gives 3, and section 0 gives -1.
    if (chapter == 1 || chapter == 2) return chapter - 1;
    return section >= 1 && section <= 3 ? section + 1 : -1;
}

bool PersonalDatabase::getEnabledScenarioSkip()
{
    const int part = getGlimrockAdventurePartIndex();
    return part >= 0 && userAction().scenarioSkips[static_cast<size_t>(part)];
}

bool PersonalDatabase::setEnabledScenarioSkip(int part, bool skips)
{
    // A copy is changed, since userAction() gives a const reference, and update() stores it whole.
    // False stands for an unknown part as well as for a failed write.
    auto scenarioSkips = userAction().scenarioSkips;
    if (!holds(scenarioSkips, part)) return false;
    scenarioSkips[static_cast<size_t>(part)] = skips;
    return update(&UserAction::scenarioSkips, scenarioSkips);
}

bool PersonalDatabase::getPlayChapterStartEffect(int chapter)
{
    const auto& effects = userAction().chapterStartEffects;
    // Chapter 2 has index 0, so chapter 4 reads index 2. Chapter 1 gives -1, which holds()
    // rejects, and the answer is false.
    return holds(effects, chapter - 2) && effects[static_cast<size_t>(chapter - 2)];
}

bool PersonalDatabase::setPlayChapterStartEffect(int chapter, bool plays)
{
    auto effects = userAction().chapterStartEffects;
    if (!holds(effects, chapter - 2)) return false;
    effects[static_cast<size_t>(chapter - 2)] = plays;
    return update(&UserAction::chapterStartEffects, effects);
}

int32_t PersonalDatabase::getLastSelectedStage(int slot)
{
    const auto& stages = userAction().lastSelectedStages;
    return holds(stages, slot) ? stages[static_cast<size_t>(slot)] : -1;
}

bool PersonalDatabase::setLastSelectedStage(int slot, int32_t stage)
{
    auto stages = userAction().lastSelectedStages;
    if (!holds(stages, slot)) return false;
    stages[static_cast<size_t>(slot)] = stage;
    return update(&UserAction::lastSelectedStages, stages);
}

bool PersonalDatabase::isMyPagePopupID(std::string_view id)
{
    const auto& ids = userAction().myPagePopupIds;
    return std::find(ids.begin(), ids.end(), id) != ids.end();
}

bool PersonalDatabase::setMyPagePopupID(std::string_view id)
{
    // A known id counts as success without a write, which also keeps duplicates out of the list.
    if (isMyPagePopupID(id)) return true;
    auto ids = userAction().myPagePopupIds;
    ids.emplace_back(id);
    return update(&UserAction::myPagePopupIds, ids);
}

bool PersonalDatabase::setDiamondSales(std::vector<DiamondSaleData> sales)
{
    // An equal list isn't written again.
    if (userAction().diamondSales == sales) return true;
    return update(&UserAction::diamondSales, sales);
}

bool PersonalDatabase::takeDiamondSales(JSON::Value answer)
{
    std::vector<DiamondSaleData> sales;
    // The collected list replaces the stored one, so a sale that the answer no longer names
    // disappears.
    for (const JSON::Value sale : answer.getValue("diamond_sales"))
        sales.push_back({JSON::getInteger32(sale, "sale_id"), JSON::getInteger64(sale, "start_at"),
                         JSON::getInteger64(sale, "end_at")});
    return setDiamondSales(std::move(sales));
}

bool PersonalDatabase::isDiamondSaleTime(std::optional<int32_t> saleId)
{
    const auto held = getHeldDiamondSaleIds();
    // With an id only that sale counts; without one, a single running sale is enough.
    return saleId ? std::find(held.begin(), held.end(), *saleId) != held.end() : !held.empty();
}

int64_t PersonalDatabase::getDiamondSaleEndAt(int32_t saleId)
{
    // Takes the first entry with the id and doesn't ask whether it runs now, so the end of a
    // coming or past sale is found too.
    for (const DiamondSaleData& sale : userAction().diamondSales) {
        if (sale.saleId == saleId) return sale.endAt;
    }
    return 0;
}

std::vector<int32_t> PersonalDatabase::getHeldDiamondSaleIds()
{
    const int64_t now = gorvanBase::Clock::seconds();
    std::vector<int32_t> held;
    for (const DiamondSaleData& sale : userAction().diamondSales) {
        // An id is listed once: entries 7, 7 and 9 that all run now give 7 and 9.
        const bool isListed = std::find(held.begin(), held.end(), sale.saleId) != held.end();
        if (sale.runsAt(now) && !isListed) held.push_back(sale.saleId);
    }
    return held;
}

std::vector<std::string> PersonalDatabase::achievements() const
{
    std::vector<std::string> unlocked;
    std::optional<JSON::Parser> json;
    // The row is read anew on each call. If it isn't sound the list is empty, and each achievement
    // then looks locked.
    if (readRow(kAchievements, json) != RowState::Sound) return unlocked;
    for (JSON::Value id : json->getRoot().getValue("arh_ids"))
        unlocked.push_back(id.asString());
    return unlocked;
}

bool PersonalDatabase::isLockAchievement(std::string_view id) const
{
    const auto unlocked = achievements();
    return std::find(unlocked.begin(), unlocked.end(), id) == unlocked.end();
}

bool PersonalDatabase::unlockAchievement(std::string_view id)
{
    auto unlocked = achievements();
    if (std::find(unlocked.begin(), unlocked.end(), id) != unlocked.end()) return false;
    unlocked.emplace_back(id);
    kemoJson::kemoJsonWriter json;
    for (size_t i = 0; i < unlocked.size(); ++i) {
        // The old ids are written along, because the row is replaced as a whole. After two of them
        // the new one gets the key arh_ids[2], which achievements() reads back as the third entry.
        json.set_value_str("arh_ids[" + std::to_string(i) + "]", unlocked[i]);
    }
    return writeRow(kAchievements, json);
}
