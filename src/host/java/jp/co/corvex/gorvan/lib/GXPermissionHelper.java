package jp.co.corvex.gorvan.lib;

import jp.co.corvex.gorvan.desktop.FrameThread;
import jp.co.corvex.gorvan.desktop.Services;

/** Asks the player for rights. They are granted unless the answer "permission" is "no". */
public final class GXPermissionHelper {
    private GXPermissionHelper() {}

    public static void checkPermission(int permission) {
        FrameThread.post(new Answer(Question.CHECK));
    }

    public static void shouldShowRequestPermissionRationale(int permission) {
        FrameThread.post(new Answer(Question.EXPLAIN));
    }

    public static void requestPermission(int permission) {
        Services.note("permission", String.valueOf(permission));
        FrameThread.post(new Answer(Question.REQUEST));
    }

    private static native void nativeCheckPermission(int result);

    private static native void nativeShouldShowRequestPermissionRationale(int show);

    private static native void nativePermissionResult(int granted);

    private enum Question { CHECK, EXPLAIN, REQUEST }

    private static final class Answer implements Runnable {
        private final Question question;

        Answer(Question question) {
            this.question = question;
        }

        @Override
        public void run() {
            int granted = Services.agrees("permission") ? 1 : 0;
            switch (question) {
                case CHECK -> nativeCheckPermission(granted);
                case EXPLAIN -> nativeShouldShowRequestPermissionRationale(1 - granted);
                case REQUEST -> nativePermissionResult(granted);
            }
        }
    }
}
