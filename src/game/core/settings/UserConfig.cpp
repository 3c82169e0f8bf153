/*
 * Gives typed access to a few named values in the engine's settings. Setters change the value
 * there and ask for a flush only when `saves` is set. The flush is for the whole store, so callers
 * can set several values and save with the last one.
 */
#include "game/core/settings/UserConfig.h"

#include "engine/base/settings.h"

using engine::Settings;

namespace {

Settings& config()
{
    return Settings::get();
}

void saveIf(bool saves)
{
    // The result is dropped here. Who must know whether the writing worked calls saveConfig
    // directly.
    if (saves) UserConfig::saveConfig();
}

} // namespace

float UserConfig::getBgmVolume()
{
    // Full volume until the player has set another.
    return config().getFloat("bgmVolume", 1);
}

void UserConfig::setBgmVolume(float volume, bool saves)
{
    config().setFloat("bgmVolume", volume);
    saveIf(saves);
}

float UserConfig::getSeVolume()
{
    return config().getFloat("seVolume", 1);
}

void UserConfig::setSeVolume(float volume, bool saves)
{
    config().setFloat("seVolume", volume);
    saveIf(saves);
}

bool UserConfig::getNotification()
{
    return config().getBool("notificationSending", true);
}

int UserConfig::getEnvironment()
{
    // GameData takes 0 as no choice made.
    return config().getInt("environment");
}

void UserConfig::setEnvironment(int id, bool saves)
{
    config().setInt("environment", id);
    saveIf(saves);
}

int UserConfig::getSlideNumber()
{
    return config().getInt("slide_number");
}

void UserConfig::setSlideNumber(int number, bool saves)
{
    config().setInt("slide_number", number);
    saveIf(saves);
}

int UserConfig::getTuteeSlideNumber()
{
    return config().getInt("tutee_slide_number");
}

void UserConfig::setTuteeSlideNumber(int number, bool saves)
{
    config().setInt("tutee_slide_number", number);
    saveIf(saves);
}

bool UserConfig::saveConfig()
{
    return config().flush();
}
