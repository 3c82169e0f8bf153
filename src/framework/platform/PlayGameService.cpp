#include "framework/platform/PlayGameService.h"

#include "framework/core/java/ShellCall.h"

#include <atomic>

namespace gorvanBase::PlayGameService {

namespace {

constexpr char kClass[] = "GXPlayGameService";

enum class State { SignedOut, InProgress, SignedIn };
std::atomic<State> g_state = State::SignedOut;
GXPlayGameServiceListener* g_listener = nullptr;

} // namespace

void registerListener(GXPlayGameServiceListener* listener)
{
    g_listener = listener;
}

void StartSignIn()
{
    callShell(kClass, "postStartSignIn", "()V");
}

void StartSignOut()
{
    callShell(kClass, "postStartSignOut", "()V");
}

bool IsSignedIn()
{
    return g_state == State::SignedIn;
}

bool IsInProgress()
{
    return g_state == State::InProgress;
}

void UnlockAchievement(const std::string& achievement)
{
    callShell(kClass, "postUnlockAchievement", "(Ljava/lang/String;)V", achievement);
}

void ShowAchievement()
{
    callShell(kClass, "showAchievement", "()V");
}

} // namespace gorvanBase::PlayGameService

extern "C" {

using namespace gorvanBase::PlayGameService;

JNIEXPORT void JNICALL Java_jp_co_corvex_gorvan_lib_GXPlayGameService_native_1ReportSignInState(
    JNIEnv*, jclass, jint signedIn, jint inProgress)
{
    g_state = inProgress ? State::InProgress : signedIn ? State::SignedIn : State::SignedOut;
}

JNIEXPORT void JNICALL Java_jp_co_corvex_gorvan_lib_GXPlayGameService_native_1ReportSignInResult(
    JNIEnv*, jclass, jint signedIn, jint cancelled)
{
    if (!g_listener) return;
    g_listener->didSignIn(signedIn == 1 ? kSignedIn : cancelled == 1 ? kSignInCancelled : kSignInFailed);
}

} // extern "C"
