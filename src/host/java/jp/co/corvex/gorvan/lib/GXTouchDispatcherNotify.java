package jp.co.corvex.gorvan.lib;

import jp.co.corvex.gorvan.desktop.Services;

public final class GXTouchDispatcherNotify {
    private GXTouchDispatcherNotify() {}

    /**
     * Whether the views that the system lays over the game take touches. There are none on a desktop, and
     * the game's own window always does.
     */
    public static void setUserInteractionEnabled(boolean enabled, int tag) {
        Services.note("interaction", enabled + " " + tag);
    }
}
