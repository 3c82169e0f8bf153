package jp.co.corvex.gorvan.lib.Notification;

import jp.co.corvex.gorvan.desktop.FrameThread;
import jp.co.corvex.gorvan.desktop.Services;
import jp.co.corvex.gorvan.desktop.Window;

/** Messages outside the game: those it plans itself and those its servers push. */
public final class GXNotificationManagerHelper {
    private static boolean autoInit = true;

    private GXNotificationManagerHelper() {}

    public static boolean initialize() {
        return true;
    }

    public static void finalization() {}

    public static void createNotificationChannel(String id, String name, int importance, boolean flag) {
        Services.note("notification", "channel " + id + " " + name);
    }

    public static void deleteNotificationChannel(String id) {
        Services.note("notification", "no channel " + id);
    }

    public static boolean isAutoInitEnabled() {
        return autoInit;
    }

    public static void setAutoInitEnabled(boolean enabled) {
        autoInit = enabled;
    }

    public static void registRemoteNotification() {
        Services.note("notification", "register");
        String problem = Services.answer("notification", "");
        FrameThread.post(problem.isEmpty()
                ? new Message(Kind.REGISTERED, "desktop", "")
                : new Message(Kind.NOT_REGISTERED, problem, ""));
    }

    /** @param time seconds since 1970 */
    public static void registLocalNotification(
            long time, String key, String message, String title, String detail, long number) {
        Services.note("notification", key + " at " + time + " " + message);
        Window.current().planNotification(key, time, message);
    }

    public static void cancelLocalNotification(String key) {
        Services.note("notification", "no " + key);
        Window.current().cancelNotification(key);
    }

    /** A message reaches the player while the game runs; for scripts and tests. */
    public static void receive(String key, String message) {
        FrameThread.post(new Message(Kind.LOCAL, key, message));
    }

    public static void receiveRemote(String payload) {
        FrameThread.post(new Message(Kind.REMOTE, payload, ""));
    }

    public static void receiveRemoteError(String error) {
        FrameThread.post(new Message(Kind.REMOTE_ERROR, error, ""));
    }

    private static native void nativeCallbackFuncForReceiveRegistRemoteNotification(String token);

    private static native void nativeCallbackFuncForReceiveRegistRemoteNotificationError(String error);

    private static native void nativeCallbackFuncForReceiveRemoteNotification(String payload);

    private static native void nativeCallbackFuncForReceiveRemoteNotificationError(String error);

    private static native void nativeCallbackFuncForReceiveLocalNotification(String key, String message);

    private enum Kind { REGISTERED, NOT_REGISTERED, REMOTE, REMOTE_ERROR, LOCAL }

    private static final class Message implements Runnable {
        private final Kind kind;
        private final String text;
        private final String more;

        Message(Kind kind, String text, String more) {
            this.kind = kind;
            this.text = text;
            this.more = more;
        }

        @Override
        public void run() {
            switch (kind) {
                case REGISTERED -> nativeCallbackFuncForReceiveRegistRemoteNotification(text);
                case NOT_REGISTERED -> nativeCallbackFuncForReceiveRegistRemoteNotificationError(text);
                case REMOTE -> nativeCallbackFuncForReceiveRemoteNotification(text);
                case REMOTE_ERROR -> nativeCallbackFuncForReceiveRemoteNotificationError(text);
                case LOCAL -> nativeCallbackFuncForReceiveLocalNotification(text, more);
            }
        }
    }
}
