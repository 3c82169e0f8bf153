package jp.co.corvex.gorvan.lib;

import java.util.Map;
import java.util.TreeMap;
import jp.co.corvex.gorvan.desktop.Services;

/** The web pages over the game, by number. */
public final class GXWebViewDispatcherNotify {
    private static final Map<Integer, GXWebView> views = new TreeMap<>();

    private GXWebViewDispatcherNotify() {}

    public static boolean addWebView(
            int x, int y, int width, int height, String address, int number, int order, int kind,
            boolean authorised, String user, String password) {
        if (views.containsKey(number)) {
            return false;
        }
        GXWebView view = new GXWebView(number);
        views.put(number, view);
        setRectWebView(x, y, width, height, number);
        view.load(address);
        return true;
    }

    public static boolean addWebView(
            int x, int y, int width, int height, String address, String[] names, String[] values, int number,
            int order, int kind, boolean authorised, String user, String password) {
        return addWebView(x, y, width, height, address, number, order, kind, authorised, user, password);
    }

    public static boolean addWebView(
            int x, int y, int width, int height, String address, String data, int number, int order, int kind,
            boolean authorised, String user, String password) {
        return addWebView(x, y, width, height, address, number, order, kind, authorised, user, password);
    }

    public static void removeWebView(int number) {
        if (views.remove(number) != null) {
            Services.note("web " + number, "removed");
        }
    }

    public static void enableWebView(boolean shown, int number) {
        Services.note("web " + number, shown ? "shown" : "hidden");
    }

    public static void enableCache(boolean enabled, int number) {}

    public static void enableCookie(boolean enabled, int number) {}

    public static void clearCache(int number) {}

    public static void clearCookie(int number) {}

    public static void bouncesWebView(boolean bounces, int number) {}

    public static void setRectWebView(int x, int y, int width, int height, int number) {
        Services.note("web " + number, "at " + x + " " + y + ", " + width + " x " + height);
    }

    public static void setOrderWebView(int order, int number) {}

    public static void reloadWebView(int number) {
        GXWebView view = views.get(number);
        if (view != null) {
            view.load(view.address());
        }
    }

    public static void requestWebView(
            String address, int number, boolean authorised, String user, String password) {
        GXWebView view = views.get(number);
        if (view != null) {
            view.load(address);
        }
    }

    public static void requestWebView(
            String address, String[] names, String[] values, int number, boolean authorised, String user,
            String password) {
        requestWebView(address, number, authorised, user, password);
    }

    public static void requestWebView(
            String address, String data, int number, boolean authorised, String user, String password) {
        requestWebView(address, number, authorised, user, password);
    }

    public static void executeJsInWebView(String script, int number) {
        Services.note("web " + number, "script " + script);
    }

    /** Follows a link in the topmost page, for scripts and tests. */
    public static boolean follow(String link) {
        GXWebView top = null;
        for (GXWebView view : views.values()) {
            top = view;
        }
        if (top != null) {
            top.follow(link);
        }
        return top != null;
    }
}
