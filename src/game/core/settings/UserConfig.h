#pragma once

/// The player's settings that need no secrecy. Kept in memory until `saveConfig`, or until a setter with
/// `saves`.
class UserConfig {
public:
    static float getBgmVolume();
    static void setBgmVolume(float volume, bool saves = false);
    static float getSeVolume();
    static void setSeVolume(float volume, bool saves = false);
    static bool getNotification();
    static int getEnvironment();
    static void setEnvironment(int id, bool saves = false);
    /// Which hint the download screen shows next, and which one of the tutorial.
    static int getSlideNumber();
    static void setSlideNumber(int number, bool saves = false);
    static int getTuteeSlideNumber();
    static void setTuteeSlideNumber(int number, bool saves = false);

    /// False when the settings couldn't be written.
    static bool saveConfig();
};
