#pragma once

#include <string>

/// The platform's games service: sign-in and achievements.
namespace gorvanBase::PlayGameService {

enum SignInResult { kSignedIn = 0, kSignInFailed = 1, kSignInCancelled = 2 };

class GXPlayGameServiceListener {
public:
    virtual ~GXPlayGameServiceListener() = default;
    /// How an attempt to sign in has ended; on a thread of the shell.
    virtual void didSignIn(SignInResult result) = 0;
};

/// Takes the place of the one before it. Isn't kept alive.
void registerListener(GXPlayGameServiceListener* listener);

void StartSignIn();
void StartSignOut();
bool IsSignedIn();
bool IsInProgress();

void UnlockAchievement(const std::string& achievement);
/// Opens the list of achievements.
void ShowAchievement();

} // namespace gorvanBase::PlayGameService
