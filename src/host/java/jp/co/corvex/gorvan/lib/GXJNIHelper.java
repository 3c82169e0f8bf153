package jp.co.corvex.gorvan.lib;

import android.app.Activity;
import jp.co.corvex.gorvan.desktop.Services;

/** The framework's first contact: starts it and answers for the device's sound and motor. */
public final class GXJNIHelper {
    private static final int OUTPUT_SPEAKER = 0;

    private static Activity context;
    private static volatile boolean silent;

    private GXJNIHelper() {}

    public static native int initNativeContext(Activity activity);

    public static native int initNativeContextDisableSound(Activity activity);

    public static native void abort();

    private static native void enterAudioSilentMode();

    private static native void leaveAudioSilentMode();

    /** Keeps the running game for the shell's other classes. */
    public static void setContext(Activity activity) {
        context = activity;
    }

    static Activity context() {
        return context;
    }

    public static void vibrate(int milliseconds, int strength) {
        Services.note("vibrate", milliseconds + " " + strength);
    }

    /** What the switch on the side of a phone does. */
    public static void setSilent(boolean nowSilent) {
        silent = nowSilent;
        if (silent) {
            enterAudioSilentMode();
        } else {
            leaveAudioSilentMode();
        }
    }

    public static float getAudioMasterVolume() {
        return 1;
    }

    public static int getAudioOutputDevice() {
        return OUTPUT_SPEAKER;
    }

    public static boolean isAudioSilentMode() {
        return silent;
    }

    public static boolean isSoundStateRecieverMapped() {
        return true;
    }

    public static int getAudioSampleRate() {
        return 44100;
    }

    /**
     * Frames that the loudspeaker takes at a time: few enough that a sound follows its tap at once, and enough that it
     * doesn't crackle on a busy machine.
     */
    public static int getAudioSampleBufSize() {
        return 1024;
    }
}
