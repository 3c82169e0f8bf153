package jp.co.corvex.gorvan.desktop;

/** Loads the game's native library; its functions then belong to the classes of this shell. */
public final class Library {
    private Library() {}

    public static void load(String path) {
        System.load(path);
    }
}
