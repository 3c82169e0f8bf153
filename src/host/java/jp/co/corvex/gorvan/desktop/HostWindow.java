package jp.co.corvex.gorvan.desktop;

/** The real window, clipboard, browser and fonts. */
final class HostWindow extends Window {
    @Override
    public native void setClipboard(String text);

    @Override
    public native String clipboard();

    @Override
    public void open(String address) {
        super.open(address);
        openAddress(address);
    }

    private native void openAddress(String address);

    @Override
    public native void allowSleep(boolean allowed);

    @Override
    public native int[] measure(String text, String font, float size, float limit);
}
