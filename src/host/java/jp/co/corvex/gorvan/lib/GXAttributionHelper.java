package jp.co.corvex.gorvan.lib;

import jp.co.corvex.gorvan.desktop.Services;

/** The service that counts from which advertisement players came. A desktop has none. */
public final class GXAttributionHelper {
    private GXAttributionHelper() {}

    /** The secret isn't noted: the record is read by people. */
    public static void start(String token, String secret) {
        Services.note("attribution", "start " + token);
    }

    public static void pause() {
        Services.note("attribution", "pause");
    }

    public static void resume() {
        Services.note("attribution", "resume");
    }

    public static void trackEvent(String token) {
        Services.note("attribution", "event " + token);
    }

    public static void trackPurchase(
            String token, float price, String currency, String transaction, String product) {
        Services.note(
                "attribution",
                "event " + token + ", " + product + " for " + price + " " + currency + ", transaction "
                        + transaction);
    }

    public static void addSessionCallbackParameter(String name, String value) {
        Services.note("attribution", name + " = " + value);
    }
}
