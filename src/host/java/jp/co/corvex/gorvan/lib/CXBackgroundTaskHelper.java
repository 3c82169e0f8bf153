package jp.co.corvex.gorvan.lib;

/** Runs work that may go on while the game is in the background. */
public final class CXBackgroundTaskHelper {
    private CXBackgroundTaskHelper() {}

    public static boolean initialize() {
        return true;
    }

    public static void finalization() {}

    public static boolean start(String key) {
        Thread thread = new Thread(new Task(key), "background task");
        thread.setDaemon(true);
        thread.start();
        return true;
    }

    private static native void nativeCallbackFuncForTask(String key);

    private static native void nativeCallbackFuncForFinish(String key);

    private static final class Task implements Runnable {
        private final String key;

        Task(String key) {
            this.key = key;
        }

        @Override
        public void run() {
            nativeCallbackFuncForTask(key);
            nativeCallbackFuncForFinish(key);
        }
    }
}
