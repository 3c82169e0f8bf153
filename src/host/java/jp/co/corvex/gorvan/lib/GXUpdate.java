package jp.co.corvex.gorvan.lib;

/** Tells the game whether a newer version is in the store. */
final class GXUpdate implements Runnable {
    private final int result;

    GXUpdate(int result) {
        this.result = result;
    }

    @Override
    public void run() {
        nativeCallbackFuncForCheckUpdate(result);
    }

    private static native void nativeCallbackFuncForCheckUpdate(int result);
}
