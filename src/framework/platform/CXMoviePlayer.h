#pragma once

#include "engine/base/geometry.h"
#include "framework/core/Result.h"

#include <string>

namespace gorvanApp::movie {

enum MOVIE_STATUS { kMovieStarted = 2, kMovieFinished = 3, kAppToBackground = 4, kAppToForeground = 5 };

class CXMoviePlayerEventListener {
public:
    virtual ~CXMoviePlayerEventListener() = default;
    virtual void statusChanged(MOVIE_STATUS status) = 0;
};

/// Plays one movie at a time in a view that the shell lays over the game. Frame thread only; everything fails
/// before `initialize`.
class CXMoviePlayer {
public:
    static CXMoviePlayer& instance();

    /// Takes the whole window for the movie.
    bool initialize();
    /// The listener isn't kept alive.
    void setEventListener(CXMoviePlayerEventListener* listener) { listener_ = listener; }
    /// The shell reports here how its movie goes. That the game leaves for the background or comes back is
    /// handed on to the shell, but nobody reports it yet.
    void statusChanged(MOVIE_STATUS status);

    GXResult setFile(const std::string& name);
    GXResult setUrl(const std::string& address);
    /// In points of the design area.
    GXResult setViewRect(const engine::Rect& rect);

    bool isPlaying() const;
    bool isPaused() const;
    GXResult play();
    GXResult stop();
    GXResult pause();

private:
    bool initialized_ = false;
    CXMoviePlayerEventListener* listener_ = nullptr;
};

/// In window pixels from the top left, rounded to halves.
engine::Rect convertAndroidViewRect(const engine::Rect& rect);

} // namespace gorvanApp::movie
