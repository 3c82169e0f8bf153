package jp.co.corvex.gorvan.lib;

import jp.co.corvex.gorvan.desktop.Services;
import jp.co.corvex.gorvan.desktop.Window;

/** Short messages that the system shows over the game. */
public final class CXToastManager {
    private CXToastManager() {}

    public static void showMessage(String text, int anchor, int time) {
        Services.note("toast", text);
        Window.current().showToast(text, anchor, time != 0);
    }
}
