package jp.co.corvex.gorvan.lib;

/** Where native code leaves work for the frame thread. */
public final class GXHandlerDispatcherNotify {
    private GXHandlerDispatcherNotify() {}

    public static void handlerPost(long function, long data, int mode) {
        GXHandler.post(function, data, mode);
    }
}
