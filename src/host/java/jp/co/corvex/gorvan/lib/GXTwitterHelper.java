package jp.co.corvex.gorvan.lib;

import jp.co.corvex.gorvan.desktop.FrameThread;
import jp.co.corvex.gorvan.desktop.Services;

/** Short messages to the player's followers. What would be sent stands in the record. */
public final class GXTwitterHelper {
    private static String verifier = "";

    private GXTwitterHelper() {}

    public static boolean initialize() {
        return true;
    }

    public static void finalization() {}

    public static void refreshAuthorization() {
        verifier = "";
    }

    public static void setConsumerKey(String key, String secret) {}

    public static void getOAuthRequestToken(String callback) {
        FrameThread.post(new Event(Kind.REQUEST_TOKEN));
    }

    public static void getOAuthAccessToken(String token, String secret, String givenVerifier) {
        FrameThread.post(new Event(Kind.ACCESS_TOKEN));
    }

    public static void setAccessToken(String token, String secret) {}

    public static void updateStatus(String text) {
        Services.note("tweet", text);
        FrameThread.post(new Event(Kind.SENT));
    }

    public static void updateStatusWithMedia(String text, String path) {
        Services.note("tweet", text + " " + path);
        FrameThread.post(new Event(Kind.SENT_WITH_PICTURE));
    }

    public static String getVerifier() {
        return verifier;
    }

    public static void openAuthorizeURL(String address) {
        Services.note("open", address);
        FrameThread.post(new Event(Kind.AUTHORISED));
    }

    private static native void nativegotOAuthRequestToken(String token, String secret, String address);

    private static native void nativegotOAuthVerifier(String verifier);

    private static native void nativecloseAuthorizeURL(int result, int code);

    private static native void nativegotOAuthAccessToken(String token, String secret);

    private static native void nativeupdatedStatus(int result, int code);

    private static native void nativeupdatedStatusWithMedia(int result, int code);

    private static native void nativeonException(
            String message, int code, int httpStatus, String detail, int networkFailed);

    private enum Kind { REQUEST_TOKEN, AUTHORISED, ACCESS_TOKEN, SENT, SENT_WITH_PICTURE }

    private static final class Event implements Runnable {
        private final Kind kind;

        Event(Kind kind) {
            this.kind = kind;
        }

        @Override
        public void run() {
            String problem = Services.answer("tweet", "");
            if (!problem.isEmpty()) {
                nativeonException(problem, -1, -1, problem, 0);
                return;
            }
            switch (kind) {
                case REQUEST_TOKEN -> nativegotOAuthRequestToken("request", "secret", "https://localhost/authorise");
                case AUTHORISED -> {
                    verifier = "verifier";
                    nativegotOAuthVerifier(verifier);
                    nativecloseAuthorizeURL(1, 0);
                }
                case ACCESS_TOKEN -> nativegotOAuthAccessToken("access", "secret");
                case SENT -> nativeupdatedStatus(1, 0);
                case SENT_WITH_PICTURE -> nativeupdatedStatusWithMedia(1, 0);
            }
        }
    }
}
