package jp.co.corvex.gorvan.lib;

import jp.co.corvex.gorvan.desktop.FrameThread;
import jp.co.corvex.gorvan.desktop.Services;
import jp.co.corvex.gorvan.desktop.Window;

/**
 * A web page laid over the game. The window fetches and draws it; this asks the game before each address and
 * tells it how the loading went. Scripts can make every page fail with `service web PROBLEM`.
 */
final class GXWebView implements Runnable {
    static final String[] NO_HEADERS = {};

    private final int number;
    private String address;
    private String[] names;
    private String[] values;
    private String data;
    private boolean isAllowed;

    GXWebView(int number) {
        this.number = number;
    }

    void load(String newAddress, String[] newNames, String[] newValues, String newData) {
        address = newAddress;
        names = newNames;
        values = newValues;
        data = newData;
        reload();
    }

    void reload() {
        isAllowed = false;
        Services.note("web " + number, address);
        FrameThread.post(this);
    }

    /** A link that the player follows in the page. It gets none of the page's headers. */
    void follow(String link) {
        if (mayLoad(link)) {
            load(link, NO_HEADERS, NO_HEADERS, "");
            isAllowed = true;
        }
    }

    boolean mayLoad(String link) {
        return !nativeCallbackFuncForWebViewShouldStartLoadWithRequest(link, number);
    }

    void hasLoaded(String problem) {
        if (problem.isEmpty()) {
            nativeCallbackFuncForWebViewDidFinishLoad(number);
        } else {
            nativeCallbackFuncForWebViewDidFailLoadWithError(problem);
        }
    }

    @Override
    public void run() {
        if (!GXWebViewDispatcherNotify.isOpen(this)) {
            return;
        }
        String problem = Services.answer("web", "");
        if (!problem.isEmpty()) {
            hasLoaded(problem);
        } else if ((isAllowed || mayLoad(address)) && !Window.current().loadPage(number, address, names, values, data)) {
            hasLoaded("");
        }
    }

    /** True: the game has taken the address, don't load it. */
    private static native boolean nativeCallbackFuncForWebViewShouldStartLoadWithRequest(String address, int number);

    private static native void nativeCallbackFuncForWebViewDidFinishLoad(int number);

    private static native void nativeCallbackFuncForWebViewDidFailLoadWithError(String error);
}
