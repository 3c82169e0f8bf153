package jp.co.corvex.gorvan.desktop;

import java.util.function.Consumer;

/** What the game's window and the desktop around it can do. This one stands for a game without a window. */
public class Window {
    private static Window current = new Window();

    private String clipboard;

    public static Window current() {
        return current;
    }

    public static void setCurrent(Window window) {
        current = window;
    }

    public void setClipboard(String text) {
        clipboard = text;
    }

    /** The text on the clipboard, or null. */
    public String clipboard() {
        return clipboard;
    }

    /** Opens an address in the browser, or whatever else it belongs to. */
    public void open(String address) {
        Services.note("open", address);
    }

    public void showToast(String text, int anchor, boolean isLong) {}

    /** Lets the player agree to something or not. Nobody sees this window, so nobody disagrees. */
    public void ask(String text, String yes, String no, Consumer<Boolean> answered) {
        answered.accept(true);
    }

    /** Tells the player of something that a phone would do now, and a desktop can't. */
    public final void excuse(String what) {
        showToast("この端末では、" + what + "を開けません。", 0, true);
    }

    /**
     * Tells the player something at a time when the game may be in the background.
     *
     * @param time seconds since 1970
     */
    public void planNotification(String key, long time, String message) {}

    public void cancelNotification(String key) {}

    /** Makes a web page or moves it; in pixels from the top left. */
    public void placePage(int number, int x, int y, int width, int height) {}

    /** False when the window shows no pages. Otherwise it tells later how the loading went. */
    public boolean loadPage(int number, String address, String[] names, String[] values, String data) {
        return false;
    }

    public void showPage(int number, boolean shown) {}

    public void removePage(int number) {}

    public void allowSleep(boolean allowed) {}

    /** Width and height in pixels of a text in a font of the game; a limit above 0 wraps it. */
    public int[] measure(String text, String font, float size, float limit) {
        float width = 0;
        float widest = 0;
        int lines = 1;
        for (int i = 0; i < text.length(); i++) {
            char letter = text.charAt(i);
            float advance = letter < 0x100 ? size / 2 : size;
            if (letter == '\n' || (limit > 0 && width + advance > limit)) {
                lines++;
                width = 0;
            }
            width += letter == '\n' ? 0 : advance;
            widest = Math.max(widest, width);
        }
        return new int[] {(int) Math.ceil(widest), (int) Math.ceil(lines * size * 1.2f)};
    }
}
