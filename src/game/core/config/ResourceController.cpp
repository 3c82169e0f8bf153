/*
 * Decides which files the start, loading and other screens use at a given time. setResourceInfo()
 * reads a default theme and a list of dated ones; the getters then go through getTheme(), which
 * picks the first dated theme that holds at that time, or else the default. A theme is taken
 * whole: a name that a dated one lacks isn't filled in from the default. The same reading also
 * feeds VariableSystemFlag.
 */
#include "game/core/config/ResourceController.h"

#include "framework/core/time/Clock.h"
#include "framework/core/util/Random.h"
#include "game/core/config/VariableSystemFlag.h"
#include "game/core/util/UtilFunc.h"

#include <algorithm>

using Theme = ResourceController::Theme;

namespace {

struct NamedResource {
    const char* name;
    ResourceController::kResource resource;
};
// Ties the keys in the JSON to places in Theme::files. A new resource with a single file needs a
// line here, or its name is never read. The loading files and the frame to skip to are missing
// because readTheme() handles them apart.
constexpr NamedResource kFileNames[] = {
    {"start_movie", ResourceController::kStartMovie},
    {"download", ResourceController::kDownload},
    {"download_bg", ResourceController::kDownloadBackground},
    {"maintenance", ResourceController::kMaintenance},
    {"serviceclosed", ResourceController::kServiceClosed},
    {"before_title_movie", ResourceController::kBeforeTitleMovie},
    {"footer_tap", ResourceController::kFooterTap},
    {"information_header_ornament", ResourceController::kInformationHeaderOrnament},
    {"title_scene_bgm", ResourceController::kTitleSceneBgm},
    {"gasha_scene_bgm", ResourceController::kGashaSceneBgm},
};

/// What comes with the game.
Theme installedTheme()
{
    Theme theme;
    theme.files[ResourceController::kStartMovie] = "main_visual_0001_anime.ssd";
    theme.files[ResourceController::kDownload] = "content_dl_run_04_anime_1.ssd";
    theme.files[ResourceController::kDownloadBackground] = "dl_bg.png";
    theme.files[ResourceController::kMaintenance] = "cmn_maintenance_bg.png";
    theme.files[ResourceController::kServiceClosed] = "cmn_serviceclosed_bg.png";
    theme.files[ResourceController::kFooterTap] = "system_common_btn_on_03_0001_anime_1.ssd";
    // One creature: entries with the same index in the four lists belong together, and a link of 0
    // means none.
    theme.loading = {
        {"load_anime_anime_1_chapter_1.ssd"}, {"load_anime_tap_anime_1_chapter_1.ssd"}, {""}, {0}};
    return theme;
}

/// The creatures stand in a row: three names each, and a link where there is one.
Theme::LoadingFile readLoadingFile(JSON::Value row)
{
    Theme::LoadingFile read;
    // The body itself moves `i` on, by three or by four. The row a, b, c, d, e, f, 5 gives two
    // creatures: after c comes a text, so the first has link 0, and after f comes the number 5,
    // which is the second's link. One or two names left over at the end are dropped, which keeps
    // the four lists equally long.
    for (size_t i = 0; i + 2 < row.getLength();) {
        read.animations.push_back(row.getValue(i++).asString());
        read.taps.push_back(row.getValue(i++).asString());
        read.effects.push_back(row.getValue(i++).asString());
        const bool hasLink = row.getValue(i).isNumber();
        read.links.push_back(hasLink ? JSON::getInteger32(row.getValue(i++)) : 0);
    }
    return read;
}

Theme readTheme(JSON::Value json)
{
    Theme theme;
    theme.startAt = JSON::getString(json, "start_at");
    theme.endAt = JSON::getString(json, "end_at");
    const JSON::Value files = json.getValue("file_name");
    for (const NamedResource& named : kFileNames)
        theme.files[named.resource] = JSON::getString(files, named.name);
    // Without the key, skipToFrame keeps the default that Theme gives it.
    if (JSON::Value frame = files.getValue("movie_skip_to_frame"))
        theme.skipToFrame = JSON::getInteger32(frame);

    const JSON::Value choices = files.getValue("loading_files");
    // One row is drawn by lot when the theme is read, not at each question, so that animations,
    // taps, effects and links keep matching until the next setResourceInfo(). With no rows there
    // is nothing to draw from, and the lists stay as Theme made them.
    if (const int count = static_cast<int>(choices.getLength()))
        theme.loading = readLoadingFile(choices.getValue(gorvanBase::Random::between(0, count - 1)));
    return theme;
}

// Null tells the callers that the resource has no list. The pointer leads into `theme` and is good
// only as long as that is.
const std::vector<std::string>* loadingFiles(const Theme& theme, ResourceController::kResource resource)
{
    switch (resource) {
    case ResourceController::kLoading: return &theme.loading.animations;
    case ResourceController::kLoadingTap: return &theme.loading.taps;
    case ResourceController::kLoadingEffect: return &theme.loading.effects;
    default: return nullptr;
    }
}

} // namespace

// A time below 1 stands for now. Both ends are left out, and a theme whose start or end can't be
// parsed never holds.
bool Theme::isEnable(int64_t time) const
{
    constexpr const char* kFormat = "%Y-%m-%d %H:%M:%S";
    const auto start = UtilFunc::parseTime(startAt, kFormat), end = UtilFunc::parseTime(endAt, kFormat);
    if (time < 1) time = gorvanBase::Clock::seconds();
    return start && end && *start < time && time < *end;
}

ResourceController::ResourceController()
{
    setResourceInfo();
}

void ResourceController::setResourceInfo()
{
    // A second call replaces the themes instead of adding to them, so a reference from getTheme()
    // mustn't be kept across it.
    themes_.clear();
    const std::optional<JSON::Parser> file = JSON::parseFile("resource_controller.json");
    const JSON::Value resource = file ? file->getRoot().getValue("resource").asObject() : JSON::Value();
    // The installed names serve only when there is no "resource" to read; they don't fill gaps in
    // a default that comes from the file.
    default_ = resource ? readTheme(resource.getValue("default")) : installedTheme();
    for (JSON::Value theme : resource.getValue("theme"))
        themes_.push_back(readTheme(theme));
    VariableSystemFlag::loadJsonData(resource.getValue("variable_system"));
}

const Theme& ResourceController::getTheme(int64_t time) const
{
    // Where dated themes overlap, the one that stands earlier in the file wins.
    const auto found =
        std::ranges::find_if(themes_, [=](const Theme& theme) { return theme.isEnable(time); });
    return found == themes_.end() ? default_ : *found;
}

std::string ResourceController::getFileName(kResource resource, int64_t time) const
{
    const Theme& theme = getTheme(time);
    if (const auto* files = loadingFiles(theme, resource))
        return files->empty() ? std::string() : files->front();
    // Keeps the index inside `files`: 0, negative numbers and kResourceEnd or more give an empty
    // name.
    return resource > 0 && resource < kResourceEnd ? theme.files[resource] : std::string();
}

// Meant for the three loading resources; one with a single file gives an empty list, not a list of
// one.
std::vector<std::string> ResourceController::getFileNameList(kResource resource, int64_t time) const
{
    const auto* files = loadingFiles(getTheme(time), resource);
    return files ? *files : std::vector<std::string>();
}

std::vector<int32_t> ResourceController::getLinkNoList(int64_t time) const
{
    // Matches the loading lists index by index if both are asked for the same time. With a time
    // below 1 the theme may change between two calls.
    return getTheme(time).loading.links;
}

int32_t ResourceController::getValue(kResource resource, int64_t time) const
{
    // -1 says that the resource has no number.
    return resource == kMovieSkipToFrame ? getTheme(time).skipToFrame : -1;
}
