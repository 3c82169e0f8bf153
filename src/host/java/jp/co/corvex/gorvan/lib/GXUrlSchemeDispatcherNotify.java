package jp.co.corvex.gorvan.lib;

import jp.co.corvex.gorvan.desktop.Services;
import jp.co.corvex.gorvan.desktop.Window;

public final class GXUrlSchemeDispatcherNotify {
    private GXUrlSchemeDispatcherNotify() {}

    public static void execUrlScheme(String address) {
        Window.current().open(address);
    }

    public static void execOpenApplicationDetailsSettings() {
        Services.note("open", "settings of the app");
        Window.current().excuse("アプリの設定");
    }
}
