package jp.co.corvex.gorvan.desktop;

import java.util.function.Consumer;

/** The real window, clipboard, browser and fonts. */
final class HostWindow extends Window {
    private Consumer<Boolean> asks;

    @Override
    public native void setClipboard(String text);

    @Override
    public native String clipboard();

    @Override
    public void open(String address) {
        super.open(address);
        if (address.startsWith("https://") || address.startsWith("http://") || address.startsWith("mailto:")) {
            if (!openAddress(address)) {
                excuse(address.startsWith("mailto:") ? "メール" : "ブラウザ");
            }
        } else {
            excuse(address.startsWith("market:") ? "ストアのページ" : "ほかのアプリ");
        }
    }

    /** False when the desktop has nothing that opens addresses. */
    private native boolean openAddress(String address);

    @Override
    public native void showToast(String text, int anchor, boolean isLong);

    @Override
    public void ask(String text, String yes, String no, Consumer<Boolean> answered) {
        asks = answered;
        showQuestion(text, yes, no);
    }

    private native void showQuestion(String text, String yes, String no);

    /** The player has answered. */
    private void answer(boolean agrees) {
        asks.accept(agrees);
    }

    @Override
    public native void planNotification(String key, long time, String message);

    @Override
    public native void cancelNotification(String key);

    @Override
    public native void placePage(int number, int x, int y, int width, int height);

    @Override
    public native boolean loadPage(int number, String address, String[] names, String[] values, String data);

    @Override
    public native void showPage(int number, boolean shown);

    @Override
    public native void removePage(int number);

    @Override
    public native void allowSleep(boolean allowed);

    @Override
    public native int[] measure(String text, String font, float size, float limit);
}
