package jp.co.corvex.gorvan.lib;

import jp.co.corvex.gorvan.desktop.Services;

/** Where the player is. A desktop doesn't know; scripts can say it with {@link #moveTo}. */
public final class GXGeoLocationHeloper {
    private GXGeoLocationHeloper() {}

    public static boolean initialize() {
        return true;
    }

    public static boolean isAvailable() {
        return isGpsUsable() || isNetUsable();
    }

    public static boolean isGpsUsable() {
        return Services.answer("gps", "no").equals("yes");
    }

    public static boolean isNetUsable() {
        return Services.answer("net location", "no").equals("yes");
    }

    public static boolean start() {
        Services.note("location", "start");
        return isAvailable();
    }

    public static boolean stop() {
        return true;
    }

    public static boolean pause() {
        return true;
    }

    public static void moveTo(double latitude, double longitude, int accuracy) {
        lockationChangedKallBacqk(latitude, longitude, accuracy);
    }

    /** Switches both providers and tells the game. */
    public static void setUsable(boolean usable) {
        Services.setAnswer("gps", usable ? "yes" : "no");
        Services.setAnswer("net location", usable ? "yes" : "no");
        if (usable) {
            providerEnabledKallBacqk();
        } else {
            providerDisabledKallBacqk();
        }
        statusChangedKallBacqk();
    }

    private static native void lockationChangedKallBacqk(double latitude, double longitude, int accuracy);

    private static native void providerDisabledKallBacqk();

    private static native void providerEnabledKallBacqk();

    private static native void statusChangedKallBacqk();
}
