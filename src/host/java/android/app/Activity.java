package android.app;

import android.content.res.AssetManager;
import java.io.File;

/** The running game as the shell sees it: its content and its place for files. */
public class Activity {
    private final AssetManager assets;
    private final File filesDir;

    public Activity(AssetManager assets, File filesDir) {
        this.assets = assets;
        this.filesDir = filesDir;
    }

    public AssetManager getAssets() {
        return assets;
    }

    public File getFilesDir() {
        return filesDir;
    }
}
