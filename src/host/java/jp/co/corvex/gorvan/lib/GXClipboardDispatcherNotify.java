package jp.co.corvex.gorvan.lib;

import jp.co.corvex.gorvan.desktop.Window;

public final class GXClipboardDispatcherNotify {
    private GXClipboardDispatcherNotify() {}

    public static void setStringToClipboard(String text) {
        Window.current().setClipboard(text);
    }

    /** The text on the clipboard, or null. */
    public static String getStringFromClipboard() {
        return Window.current().clipboard();
    }
}
