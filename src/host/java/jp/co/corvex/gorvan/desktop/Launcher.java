package jp.co.corvex.gorvan.desktop;

import android.app.Activity;
import android.content.res.AssetManager;
import java.io.File;
import jp.co.corvex.gorvan.lib.GXJNIHelper;

/** Does what starting the app does on a phone. */
public final class Launcher {
    private Launcher() {}

    /** Loads the game's native library; its functions then belong to the classes of this shell. */
    public static void load(String library) {
        System.load(library);
    }

    /**
     * Starts the framework of the loaded library.
     *
     * @param assets address of the native asset manager
     * @return below 0 when a part of it didn't start
     */
    public static int start(String filesDir, long assets, boolean sound) {
        Activity activity = new Activity(new AssetManager(assets), new File(filesDir));
        return sound
                ? GXJNIHelper.initNativeContext(activity)
                : GXJNIHelper.initNativeContextDisableSound(activity);
    }

    public static void useHostWindow() {
        Window.setCurrent(new HostWindow());
    }
}
