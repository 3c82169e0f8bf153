/*
 * Turns each request into a call of the Java helper and its yes or no into a GXResult or bool; no
 * answer counts as no. Whether a movie plays isn't stored here: `isPlaying` and `isPaused` ask the
 * shell each time. The other way round, the native callbacks at the end reach `statusChanged`,
 * which passes the event to the listener. `initialize` must come first, or nothing is sent to the
 * shell.
 */
#include "framework/platform/CXMoviePlayer.h"

#include "engine/director/view.h"
#include "framework/core/java/ShellCall.h"
#include "framework/core/storage/GXStorage.h"

#include <cmath>

namespace gorvanApp::movie {

namespace {

constexpr char kClass[] = "CXMoviePlayerManager";

template <typename... Arguments>
bool ask(const char* method, const char* signature, const Arguments&... arguments)
{
    return askShell<bool>(kClass, method, signature, arguments...).value_or(false);
}

GXResult toResult(bool worked)
{
    return worked ? GX_OK : GX_FAILED;
}

float toHalves(float value)
{
    // 10.3 is doubled to 20.6, rounded to 21 and halved to 10.5.
    return std::round(value * 2) / 2;
}

} // namespace

CXMoviePlayer& CXMoviePlayer::instance()
{
    static CXMoviePlayer player;
    return player;
}

bool CXMoviePlayer::initialize()
{
    if (initialized_) return true;
    // Set first, as `setViewRect` fails without it. That call's result is dropped: the player
    // counts as initialized even when the shell refuses the rectangle.
    initialized_ = true;
    setViewRect({{}, engine::View::kDesign});
    return true;
}

void CXMoviePlayer::statusChanged(MOVIE_STATUS status)
{
    // The shell is told before the listener, which hears of every status, even before
    // `initialize`.
    if (initialized_ && status == kAppToBackground) callShell(kClass, "onSuspend", "()V");
    if (initialized_ && status == kAppToForeground) callShell(kClass, "onResume", "()V");
    if (listener_) listener_->statusChanged(status);
}

GXResult CXMoviePlayer::setFile(const std::string& name)
{
    if (!initialized_) return GX_FAILED;
    // A name that isn't found fails without the shell being asked.
    const std::optional<std::string> path = gorvanBase::GXStorage::lookupFilePath(name);
    return toResult(path && ask("setFile", "(Ljava/lang/String;)Z", *path));
}

GXResult CXMoviePlayer::setUrl(const std::string& address)
{
    return toResult(initialized_ && ask("setUri", "(Ljava/lang/String;)Z", address));
}

GXResult CXMoviePlayer::setViewRect(const engine::Rect& rect)
{
    const engine::Rect view = convertAndroidViewRect(rect);
    return toResult(initialized_ && ask("setRect", "(FFFF)Z", view.x, view.y, view.width, view.height));
}

bool CXMoviePlayer::isPlaying() const
{
    return initialized_ && ask("isPlaying", "()Z");
}

bool CXMoviePlayer::isPaused() const
{
    return initialized_ && ask("isPaused", "()Z");
}

GXResult CXMoviePlayer::play()
{
    return toResult(initialized_ && ask("play", "()Z"));
}

GXResult CXMoviePlayer::stop()
{
    // The shell's answer is dropped here and in `pause`: GX_OK tells only that the player was
    // initialized.
    if (initialized_) ask("stop", "()Z");
    return toResult(initialized_);
}

GXResult CXMoviePlayer::pause()
{
    if (initialized_) ask("pause", "()Z");
    return toResult(initialized_);
}

engine::Rect convertAndroidViewRect(const engine::Rect& rect)
{
    const engine::View& view = engine::View::get();
    const engine::Point corner = view.toWindow({rect.x, rect.top()});
    // Only the corner is rounded, the size keeps its fractions: at 1.25 pixels per point a width
    // of 101 gives 126.25.
    const engine::Size size = rect.size() * view.pixelsPerPoint();
    return {toHalves(corner.x), toHalves(corner.y), size.width, size.height};
}

} // namespace gorvanApp::movie

extern "C" {

JNIEXPORT void JNICALL Java_jp_co_corvex_gorvan_lib_CXMoviePlayer_nativeCallbackMovieStarted(JNIEnv*, jclass)
{
    gorvanApp::movie::CXMoviePlayer::instance().statusChanged(gorvanApp::movie::kMovieStarted);
}

JNIEXPORT void JNICALL Java_jp_co_corvex_gorvan_lib_CXMoviePlayer_nativeCallbackMovieFinished(JNIEnv*, jclass)
{
    gorvanApp::movie::CXMoviePlayer::instance().statusChanged(gorvanApp::movie::kMovieFinished);
}

} // extern "C"
