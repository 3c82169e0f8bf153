#pragma once

#include "game/core/Singleton.h"
#include "game/core/records/PlayerConfigs.h"
#include "game/core/records/UserAction.h"

#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

/// The player's records on this device. Each is read on first use and stored as soon as it changes; what
/// returns a bool answers false when it couldn't be stored.
///
///     auto* personal = PersonalDatabase::getInstance();
///     if (personal->userAction().isFirstUnitLimitVisit) {
///         showHelp();
///         personal->update(&UserAction::isFirstUnitLimitVisit, false);
///     }
class PersonalDatabase : public Singleton<PersonalDatabase> {
public:
    /// A new key for an installation, which nobody can guess: it is all that logs the player in.
    static std::string genUUID();
    /// Nothing before a player is registered.
    std::optional<std::string> getUUID() const;
    /// Keeps the key of a registered player in both of its places.
    bool setUUID(std::string_view uuid);
    /// Keeps a new key before anybody hears of it: a registration that is cut short can then be repeated.
    bool setUnregisteredUUID(const std::string& uuid);

    struct InstallationKey {
        std::string uuid;
        bool isRegistered = false;
        /// There was another, which can no longer be read anywhere.
        bool replacesDamaged = false;
    };
    /// The key of this installation, from whichever place still has it; the other gets it back. A new one
    /// when there has never been any. Nothing while it can't be read, for example because another program
    /// holds the file: then nobody knows whether there is a player.
    std::optional<InstallationKey> findUUID();

    /// Sent with each request; empty before the first login.
    const std::string& getSession();
    bool setSession(std::string_view session);

    const UserAction& userAction();
    template <class T>
    bool update(T UserAction::*member, const std::type_identity_t<T>& value)
    {
        userAction();
        records().action.value.*member = value;
        return saveUserAction();
    }

    const AppConfig& getAppConfig();
    template <class T>
    bool update(T AppConfig::*member, const std::type_identity_t<T>& value)
    {
        getAppConfig();
        records().app.value.*member = value;
        return updateAppConfig();
    }
    // A volume changes many times while its slider is held: it is stored by updateAppConfig().
    void updateBgmVolume(float volume);
    void updateSeVolume(float volume);
    bool updateAppConfig();

    const BattleConfig& getBattleConfig();
    bool updateBattleConfig(const BattleConfig& config);
    /// What the app settings have chosen for the numbers in a battle.
    const DamageFontOption& getDamageFontOption();

    const CustomFilterConfig& getCustomFilterConfig();
    bool updateCustomFilterConfig(const CustomFilterConfig& config);
    /// Null when there is no such filter.
    const CustomFilterConfigData* getCustomFilterConfigSingleData(int index);

    /// Shows all units in every list.
    bool resetFilter();
    /// The tutorial is over: each first visit has its lesson from now on.
    bool resetFirstActionTutee();

    /// The team chosen for the battle of now; 0 when another period has begun since.
    int32_t getCurrentCharacterBattleDeckIndex();
    bool updateCurrentCharacterBattleDeckIndex(int32_t index);
    int32_t getCurrentTowerBattleDeckIndex();
    bool updateCurrentTowerBattleDeckIndex(int32_t index);

    /// Which of the five parts of the story the player is in; -1 for none.
    int getGlimrockAdventurePartIndex();
    /// Whether the scenes of that part are skipped.
    bool getEnabledScenarioSkip();
    bool setEnabledScenarioSkip(int part, bool skips);
    /// Whether the chapter, from 2 to 5, begins with its effect.
    bool getPlayChapterStartEffect(int chapter);
    bool setPlayChapterStartEffect(int chapter, bool plays);
    /// -1 when none was selected.
    int32_t getLastSelectedStage(int slot);
    bool setLastSelectedStage(int slot, int32_t stage);

    bool isMyPagePopupID(std::string_view id);
    bool setMyPagePopupID(std::string_view id);

    /// The sales of the premium currency that the server has told.
    bool setDiamondSales(std::vector<DiamondSaleData> sales);
    /// Takes "diamond_sales" of an answer; without them there are none.
    bool takeDiamondSales(JSON::Value answer);
    bool isDiamondSaleTime(std::optional<int32_t> saleId = std::nullopt);
    /// 0 without such a sale.
    int64_t getDiamondSaleEndAt(int32_t saleId);
    /// The ids of the sales that run now.
    std::vector<int32_t> getHeldDiamondSaleIds();

    /// The unlocked ones.
    std::vector<std::string> achievements() const;
    bool isLockAchievement(std::string_view id) const;
    /// True when the achievement was locked until now.
    bool unlockAchievement(std::string_view id);

private:
    template <class Record>
    struct Stored {
        Record value;
        bool isLoaded = false;
    };

    struct Records {
        std::string file;                   // that they belong to
        std::optional<std::string> session; // nothing before it is read
        Stored<UserAction> action;
        Stored<BattleConfig> battle;
        Stored<AppConfig> app;
        Stored<CustomFilterConfig> filters;
        DamageFontOption damageFont;
        int damageFontKind = 0; // of damageFont; 0 before it is read
    };

    Records& records();
    bool saveUserAction();

    Records records_;
};
