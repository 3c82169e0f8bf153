#pragma once

#include "game/core/Singleton.h"

#include <array>
#include <cstdint>
#include <string>
#include <vector>

/// Animations, pictures and music that change with the season, from "resource_controller.json".
///
/// Where a time is asked for, 0 means now.
class ResourceController : public Singleton<ResourceController> {
public:
    enum kResource {
        kStartMovie = 1, ///< the title's animation
        kLoading = 2,
        kLoadingTap = 3, ///< in its place after a tap
        kDownload = 4,
        kDownloadBackground = 5,
        kMaintenance = 6,
        kServiceClosed = 7,
        kBeforeTitleMovie = 8,
        kLoadingEffect = 9,
        kFooterTap = 10,
        kInformationHeaderOrnament = 11,
        kTitleSceneBgm = 12,
        kGashaSceneBgm = 13,
        kMovieSkipToFrame = 14, ///< where the title's animation goes on when the player taps
        kResourceEnd
    };

    /// One look of the game, for a time.
    struct Theme {
        /// The creature that the player waits with: the same index in each list belongs together.
        struct LoadingFile {
            std::vector<std::string> animations;
            std::vector<std::string> taps;
            std::vector<std::string> effects;
            std::vector<int32_t> links; ///< 0, or 1 + the index of the creature that follows after a tap
        };

        std::string startAt; ///< "2026-01-10 12:00:00"
        std::string endAt;
        std::array<std::string, kResourceEnd> files; ///< by kResource, without the loading files
        LoadingFile loading;
        int32_t skipToFrame = -1;

        /// After its start and before its end. Without both it never is.
        bool isEnable(int64_t time = 0) const;
    };

    ResourceController();

    /// Reads the file again: a download may have brought another one.
    void setResourceInfo();

    const Theme& getTheme(int64_t time = 0) const;
    /// The one that was made last, also before its time has come.
    const Theme& getNewestTheme() const { return themes_.empty() ? default_ : themes_.back(); }
    /// Of the loading files the first. Empty where the theme has none.
    std::string getFileName(kResource resource, int64_t time = 0) const;
    /// All of kLoading, kLoadingTap or kLoadingEffect; nothing for the others.
    std::vector<std::string> getFileNameList(kResource resource, int64_t time = 0) const;
    std::vector<int32_t> getLinkNoList(int64_t time = 0) const;
    /// -1 for all but kMovieSkipToFrame.
    int32_t getValue(kResource resource, int64_t time = 0) const;

private:
    Theme default_;
    std::vector<Theme> themes_;
};
