/*
 * Turns the battle, app and filter settings into JSON and back, and looks up the damage font for a
 * kind. Each read() and write() pair uses the same keys, partly through tables of key and member,
 * so a field has to be handled on both sides to outlast the program. Scenes refer to a filter by
 * its position in the list, which is why removeFilter() and swapFilters() change both lists
 * together.
 */
#include "game/core/records/PlayerConfigs.h"

#include "game/core/json/kemoJsonWriter.h"

namespace {

/// Volumes are stored in tenths. Single precision matters: 0.7 must give 7.
int32_t tenths(float volume)
{
    // 0.7f lies just under 0.7, but ten times that rounds to exactly 7 in a float; in a double it
    // would stay just below 7 and be cut to 6. The cast drops any fraction, so 0.75 is stored as
    // 7.
    const float scaled = volume * 10.0f;
    return static_cast<int32_t>(scaled);
}

// read() and write() both walk this table, so a flag added here is loaded and stored at once. The
// key is the name in stored rows: if it changes, the old value isn't found and the flag falls back
// to its default.
constexpr std::pair<const char*, bool AppConfig::*> kAppFlags[] = {
    {"notificationsending", &AppConfig::notification},  {"localNotification", &AppConfig::localNotification},
    {"frogNotification", &AppConfig::frogNotification}, {"autoFavoriteSSR", &AppConfig::autoFavoriteSSR},
    {"autoFavoriteSR", &AppConfig::autoFavoriteSR},     {"autoFavoriteR", &AppConfig::autoFavoriteR},
    {"autoFavoriteN", &AppConfig::autoFavoriteN},
};

// Shared by read() and write() in the same way. The filter types are a list and are handled apart.
constexpr std::pair<const char*, int32_t CustomFilterConfigData::*> kFilterNumbers[] = {
    {"tag", &CustomFilterConfigData::tag},
    {"sort_type", &CustomFilterConfigData::sortType},
    {"character_icon", &CustomFilterConfigData::characterIcon},
    {"character_icon_background", &CustomFilterConfigData::characterIconBackground},
};

} // namespace

std::optional<DamageFontOption> DamageFontOption::readKind(int kind)
{
    const auto file = JSON::parseFile("damage_font_options.json");
    // Kinds count from 1 and entries from 0, so kind 3 takes entry 2. Without the file or the
    // entry, json is empty and nothing is returned.
    const JSON::Value json = file ? file->getRoot().getValue("options").getValue(kind - 1) : JSON::Value();
    if (!json) return std::nullopt;
    return DamageFontOption{
        .damageFileName = JSON::getString(json, "damage_file_name"),
        .healFileName = JSON::getString(json, "heal_file_name"),
        .healPlusFileName = JSON::getString(json, "heal_plus_file_name"),
        .fontSize = JSON::getInteger32(json, "font_size"),
        .fontKerning = JSON::getInteger32(json, "font_kerning"),
        .weakScale = static_cast<float>(JSON::getNumber(json, "weak_scale")),
        .weakFontKerning = JSON::getInteger32(json, "weak_font_kerning"),
        .upDownShifted = static_cast<float>(JSON::getNumber(json, "up_down_shifted")),
    };
}

void BattleConfig::read(JSON::Value json)
{
    kindView = JSON::getBool(json, "kind_view");
    frequencySettingNumber = JSON::getInteger32(json, "frequency_setting_number");
}

void BattleConfig::write(kemoJson::kemoJsonWriter& json) const
{
    json.set_value_bool("kind_view", kindView);
    json.set_value_num("frequency_setting_number", frequencySettingNumber);
}

void AppConfig::read(JSON::Value json)
{
    // A fresh object supplies the defaults, since this one may already hold other values.
    const AppConfig initial;
    for (const auto& [key, member] : kAppFlags)
        this->*member = JSON::getBool(json, key, initial.*member);
    // Undoes tenths(): a stored 7 becomes 0.7 and is written as 7 again.
    bgmVolume = static_cast<float>(JSON::getInteger32(json, "bgm_volume")) / 10.0f;
    seVolume = static_cast<float>(JSON::getInteger32(json, "se_volume")) / 10.0f;
    battleEffect = JSON::getInteger32(json, "battle_effect");
    damageFontKind = JSON::getInteger32(json, "damageFontKind");
    // A kind such as 0 or 5 falls back to the default.
    if (damageFontKind < 1 || damageFontKind > 4) damageFontKind = initial.damageFontKind;
}

void AppConfig::write(kemoJson::kemoJsonWriter& json) const
{
    for (const auto& [key, member] : kAppFlags)
        json.set_value_bool(key, this->*member);
    json.set_value_num("bgm_volume", tenths(bgmVolume));
    json.set_value_num("se_volume", tenths(seVolume));
    json.set_value_num("battle_effect", battleEffect);
    json.set_value_num("damageFontKind", damageFontKind);
}

void CustomFilterConfig::removeFilter(int index)
{
    if (index < 0 || index >= static_cast<int>(filters.size())) return;
    filters.erase(filters.begin() + index);
    // The scenes of the removed filter must go before the others move up. When filter 1 is
    // removed, a scene with 2 gets 1; if that came first, it would be erased as well.
    std::erase_if(scenes, [index](const auto& scene) { return scene.filterIndex == index; });
    for (CustomFilterSceneData& scene : scenes)
        if (scene.filterIndex > index) --scene.filterIndex;
}

// Scenes follow their filter to its new place: after a swap of 0 and 2, a scene with 0 has 2, one
// with 2 has 0, and one with 1 keeps it. An index out of range changes nothing.
void CustomFilterConfig::swapFilters(int first, int second)
{
    const int count = static_cast<int>(filters.size());
    if (std::min(first, second) < 0 || std::max(first, second) >= count) return;
    std::swap(filters[first], filters[second]);
    for (CustomFilterSceneData& scene : scenes) {
        // The second test must be an else: a scene just moved to second would otherwise be moved
        // straight back.
        if (scene.filterIndex == first)
            scene.filterIndex = second;
        else if (scene.filterIndex == second)
            scene.filterIndex = first;
    }
}

void CustomFilterConfig::read(JSON::Value json)
{
    active = JSON::getBool(json, "active");
    // Emptied first, so that reading into a config already in use replaces its filters and doesn't
    // add to them.
    filters.clear();
    for (JSON::Value entry : json.getValue("custom_filters")) {
        CustomFilterConfigData& filter = filters.emplace_back();
        for (const auto& [key, member] : kFilterNumbers)
            filter.*member = JSON::getInteger32(entry, key);
        for (JSON::Value type : entry.getValue("filter_types")) {
            filter.filterTypes.push_back(JSON::getInteger32(type));
        }
    }
    scenes.clear();
    for (JSON::Value entry : json.getValue("custom_filter_scenes")) {
        scenes.push_back({JSON::getInteger32(entry, "scene_tag"), JSON::getInteger32(entry, "filter_index"),
                          JSON::getBool(entry, "enable")});
    }
}

// Keys spell out the path: the third type of the second filter is
// custom_filters[1].filter_types[2]. Filters keep their order, because a scene's filter_index
// means the position. An empty list writes no key, and read() then finds no entries.
void CustomFilterConfig::write(kemoJson::kemoJsonWriter& json) const
{
    json.set_value_bool("active", active);
    for (size_t i = 0; i < filters.size(); ++i) {
        const std::string filter = "custom_filters[" + std::to_string(i) + "].";
        for (const auto& [key, member] : kFilterNumbers)
            json.set_value_num(filter + key, filters[i].*member);
        for (size_t n = 0; n < filters[i].filterTypes.size(); ++n) {
            json.set_value_num(filter + "filter_types[" + std::to_string(n) + "]", filters[i].filterTypes[n]);
        }
    }
    for (size_t i = 0; i < scenes.size(); ++i) {
        const std::string scene = "custom_filter_scenes[" + std::to_string(i) + "].";
        json.set_value_num(scene + "scene_tag", scenes[i].sceneTag);
        json.set_value_num(scene + "filter_index", scenes[i].filterIndex);
        json.set_value_bool(scene + "enable", scenes[i].enable);
    }
}
