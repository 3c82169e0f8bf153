package jp.co.corvex.gorvan.lib;

/** Tells the game where its movie stands. */
final class CXMoviePlayer implements Runnable {
    private final boolean finished;

    CXMoviePlayer(boolean finished) {
        this.finished = finished;
    }

    @Override
    public void run() {
        if (finished) {
            nativeCallbackMovieFinished();
        } else {
            nativeCallbackMovieStarted();
        }
    }

    private static native void nativeCallbackMovieStarted();

    private static native void nativeCallbackMovieFinished();
}
