package jp.co.corvex.gorvan.lib;

import jp.co.corvex.gorvan.desktop.Window;

public final class GXSleepSettingDispatcherNotify {
    private GXSleepSettingDispatcherNotify() {}

    /** Whether the screen may go dark while nobody touches it. */
    public static void setDeviceSleep(boolean allowed) {
        Window.current().allowSleep(allowed);
    }
}
