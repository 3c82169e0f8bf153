package jp.co.corvex.gorvan.lib;

import jp.co.corvex.gorvan.desktop.FrameThread;
import jp.co.corvex.gorvan.desktop.Services;

/** Movies over the game. On the desktop every movie has ended as soon as it began. */
public final class CXMoviePlayerManager {
    private static String movie;
    private static boolean playing;
    private static boolean paused;

    private CXMoviePlayerManager() {}

    public static boolean setFile(String path) {
        movie = path;
        return true;
    }

    public static boolean setUri(String address) {
        movie = address;
        return true;
    }

    public static boolean setRect(float x, float y, float width, float height) {
        return true;
    }

    public static boolean play() {
        if (movie == null) {
            return false;
        }
        if (paused) {
            paused = false;
            return true;
        }
        Services.note("movie", movie);
        playing = true;
        FrameThread.post(new CXMoviePlayer(false));
        FrameThread.post(new End());
        return true;
    }

    public static boolean stop() {
        playing = false;
        paused = false;
        return true;
    }

    public static boolean pause() {
        paused = playing;
        return paused;
    }

    public static boolean isPaused() {
        return paused;
    }

    public static boolean isPlaying() {
        return playing && !paused;
    }

    public static void onSuspend() {}

    public static void onResume() {}

    private static final class End implements Runnable {
        @Override
        public void run() {
            if (!playing) {
                return;
            }
            if (paused) {
                FrameThread.post(this);
                return;
            }
            playing = false;
            new CXMoviePlayer(true).run();
        }
    }
}
