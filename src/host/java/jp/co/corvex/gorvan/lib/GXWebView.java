package jp.co.corvex.gorvan.lib;

import jp.co.corvex.gorvan.desktop.FrameThread;
import jp.co.corvex.gorvan.desktop.Services;

/**
 * A web page laid over the game. The desktop's page has no picture: it keeps its address, asks the game
 * whether it may load it, and says that it has. Scripts can make a page fail with the answer "web fail".
 */
final class GXWebView implements Runnable {
    private final int number;
    private String address;

    GXWebView(int number) {
        this.number = number;
    }

    String address() {
        return address;
    }

    void load(String newAddress) {
        address = newAddress;
        Services.note("web " + number, address);
        FrameThread.post(this);
    }

    /** A link that the player follows in the page. */
    void follow(String link) {
        if (!nativeCallbackFuncForWebViewShouldStartLoadWithRequest(link, number)) {
            load(link);
        }
    }

    @Override
    public void run() {
        String problem = Services.answer("web", "");
        if (!problem.isEmpty()) {
            nativeCallbackFuncForWebViewDidFailLoadWithError(problem);
        } else if (!nativeCallbackFuncForWebViewShouldStartLoadWithRequest(address, number)) {
            nativeCallbackFuncForWebViewDidFinishLoad(number);
        }
    }

    /** True: the game has taken the address, don't load it. */
    private static native boolean nativeCallbackFuncForWebViewShouldStartLoadWithRequest(String address, int number);

    private static native void nativeCallbackFuncForWebViewDidFinishLoad(int number);

    private static native void nativeCallbackFuncForWebViewDidFailLoadWithError(String error);
}
