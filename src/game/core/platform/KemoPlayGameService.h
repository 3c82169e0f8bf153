#pragma once

#include <string>

/// The game's achievements: kept on this device, and told to the platform's games service while the player is
/// signed in there.
namespace KemoPlayGameService {

void startSignIn();
void startSignOut();
bool isSignedIn();
/// The list of achievements. Nothing happens while signed out.
void showAchievement();

/// Tells the service only the first time; `force` tells it again.
void unlockAchievement(const std::string& id, bool force = false);
/// Tells the service of all that were unlocked on this device, also while the player was signed out.
void unlockAgain();
/// The achievement of a scenario of the story, if it has one.
void scenarioAchievement(int scenario, bool force = false);

} // namespace KemoPlayGameService
