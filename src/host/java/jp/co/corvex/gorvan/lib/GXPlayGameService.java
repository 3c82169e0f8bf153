package jp.co.corvex.gorvan.lib;

import jp.co.corvex.gorvan.desktop.FrameThread;
import jp.co.corvex.gorvan.desktop.Services;
import jp.co.corvex.gorvan.desktop.Window;

/** Sign-in to the platform's games service. The player agrees unless the answer "sign-in" is "no". */
public final class GXPlayGameService {
    private GXPlayGameService() {}

    public static void postStartSignIn() {
        Services.note("sign-in", "start");
        native_ReportSignInState(0, 1);
        FrameThread.post(new SignIn());
    }

    public static void postStartSignOut() {
        Services.note("sign-in", "sign out");
        native_ReportSignInState(0, 0);
    }

    public static void postUnlockAchievement(String achievement) {
        Services.note("achievement", achievement);
    }

    public static void showAchievement() {
        Services.note("achievement", "list");
        Window.current().excuse("実績のリスト");
    }

    private static native void native_ReportSignInState(int signedIn, int inProgress);

    private static native void native_ReportSignInResult(int signedIn, int cancelled);

    private static final class SignIn implements Runnable {
        @Override
        public void run() {
            int signedIn = Services.agrees("sign-in") ? 1 : 0;
            native_ReportSignInState(signedIn, 0);
            native_ReportSignInResult(signedIn, 1 - signedIn);
        }
    }
}
