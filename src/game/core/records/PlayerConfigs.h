#pragma once

#include "game/core/json/JSON.h"

#include <cstdint>
#include <string>
#include <vector>

namespace kemoJson {
class kemoJsonWriter;
}

/// How the numbers over hit units look: the pictures of their digits and how these are set.
struct DamageFontOption {
    std::string damageFileName;
    std::string healFileName;
    std::string healPlusFileName;
    int32_t fontSize = 0;
    int32_t fontKerning = 0;
    float weakScale = 0;
    int32_t weakFontKerning = 0;
    float upDownShifted = 0;

    /// The option of that kind, 1 to 4, from "damage_font_options.json"; nothing when the file lacks it.
    static std::optional<DamageFontOption> readKind(int kind);
};

/// How a battle is shown.
struct BattleConfig {
    int32_t frequencySettingNumber = 1;
    bool kindView = true;

    void read(JSON::Value json);
    void write(kemoJson::kemoJsonWriter& json) const;
};

/// The settings of the options screen.
struct AppConfig {
    enum kBattleEffectSetting { kEffectsMinimum = -2, kEffectsMiddle = -1, kEffectsFull = 0 };

    float bgmVolume = 1;
    float seVolume = 1;
    bool notification = true;
    bool localNotification = true;
    bool frogNotification = true;
    int32_t battleEffect = kEffectsFull;
    bool autoFavoriteSSR = false;
    bool autoFavoriteSR = false;
    bool autoFavoriteR = false;
    bool autoFavoriteN = false;
    int32_t damageFontKind = 4; ///< 1 to 4

    void read(JSON::Value json);
    void write(kemoJson::kemoJsonWriter& json) const;
};

/// A filter of the unit list that the player has put together.
struct CustomFilterConfigData {
    int32_t tag = 0;
    std::vector<int32_t> filterTypes;
    int32_t sortType = 0;
    int32_t characterIcon = 0;
    int32_t characterIconBackground = 0;
};

/// Which of the filters a screen uses.
struct CustomFilterSceneData {
    int32_t sceneTag = 0;
    int32_t filterIndex = 0;
    bool enable = false;
};

struct CustomFilterConfig {
    bool active = true;
    std::vector<CustomFilterConfigData> filters;
    std::vector<CustomFilterSceneData> scenes;

    // The screens go on with the filters that they use. An index that isn't there changes nothing.
    void removeFilter(int index);
    void swapFilters(int first, int second);

    void read(JSON::Value json);
    void write(kemoJson::kemoJsonWriter& json) const;
};
