package jp.co.corvex.gorvan.lib;

import jp.co.corvex.gorvan.desktop.FrameThread;

/** Carries one native function and its data to the frame thread. */
final class GXHandler implements Runnable {
    private final long function;
    private final long data;
    private final int mode;

    private GXHandler(long function, long data, int mode) {
        this.function = function;
        this.data = data;
        this.mode = mode;
    }

    static void post(long function, long data, int mode) {
        FrameThread.post(new GXHandler(function, data, mode));
    }

    @Override
    public void run() {
        nativeCallbackFuncForHandlerPost(function, data, mode);
    }

    private static native void nativeCallbackFuncForHandlerPost(long function, long data, int mode);
}
