package jp.co.corvex.gorvan.desktop;

/** The thread that runs the frames. */
public final class FrameThread {
    private FrameThread() {}

    /** Runs the work there once, in one of the next frames and in the order of the posts. */
    public static native void post(Runnable work);
}
