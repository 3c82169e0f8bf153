package jp.co.corvex.util.config;

/** What the game settles for the shell. */
public final class AppConfigure {
    private AppConfigure() {}

    /** The page shown in place of one that can't be loaded; empty: the shell's own. */
    public static native String getWebViewErrorTemplate();
}
