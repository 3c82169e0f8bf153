/*
 * Records achievements in the personal database and reports them to the games service while the
 * player is signed in. What is unlocked while signed out waits in the database until a caller runs
 * unlockAgain(), which startSignIn() doesn't do.
 */
#include "game/core/platform/KemoPlayGameService.h"

#include "framework/platform/PlayGameService.h"
#include "game/core/json/JSON.h"
#include "game/core/records/PersonalDatabase.h"

namespace PlayGameService = gorvanBase::PlayGameService;

void KemoPlayGameService::startSignIn()
{
    PlayGameService::StartSignIn();
}

void KemoPlayGameService::startSignOut()
{
    PlayGameService::StartSignOut();
}

bool KemoPlayGameService::isSignedIn()
{
    return PlayGameService::IsSignedIn();
}

void KemoPlayGameService::showAchievement()
{
    if (isSignedIn()) PlayGameService::ShowAchievement();
}

void KemoPlayGameService::unlockAchievement(const std::string& id, bool force)
{
    // Stored before the sign-in is looked at, so that an unlock while signed out isn't lost.
    const bool isNew = PersonalDatabase::getInstance()->unlockAchievement(id);
    if ((isNew || force) && isSignedIn()) PlayGameService::UnlockAchievement(id);
}

void KemoPlayGameService::unlockAgain()
{
    if (!isSignedIn()) return;
    for (const std::string& id : PersonalDatabase::getInstance()->achievements())
        PlayGameService::UnlockAchievement(id);
}

void KemoPlayGameService::scenarioAchievement(int scenario, bool force)
{
    const auto file = JSON::parseFile("scenario_achievements.json");
    if (!file) return;
    // The scenario's number is the key as text, so 12 looks up "12" under "release".
    const std::string id =
        JSON::getString(file->getRoot().getValue("release"), std::to_string(scenario).c_str());
    if (!id.empty()) unlockAchievement(id, force);
}
