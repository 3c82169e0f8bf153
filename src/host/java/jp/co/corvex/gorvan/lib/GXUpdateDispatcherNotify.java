package jp.co.corvex.gorvan.lib;

import jp.co.corvex.gorvan.desktop.FrameThread;
import jp.co.corvex.gorvan.desktop.Services;
import jp.co.corvex.gorvan.desktop.Window;

/** The store's pages, and whether it has a newer version. */
public final class GXUpdateDispatcherNotify {
    private GXUpdateDispatcherNotify() {}

    public static void checkUpdate(boolean forced, int number, String text) {
        Services.note("update", forced + " " + number + " " + text);
        FrameThread.post(new GXUpdate(Integer.parseInt(Services.answer("update", "0"))));
    }

    public static void execUpdate(String address) {
        openStore(address);
    }

    public static void execReview(String address) {
        openStore(address);
    }

    private static void openStore(String address) {
        Services.note("open", address);
        Window.current().excuse("ストアのページ");
    }
}
