package jp.co.corvex.gorvan.lib;

import static jp.co.corvex.gorvan.lib.GXWebView.NO_HEADERS;

import java.util.TreeMap;
import jp.co.corvex.gorvan.desktop.Services;
import jp.co.corvex.gorvan.desktop.Window;

/** The web pages over the game, by number. */
public final class GXWebViewDispatcherNotify {
    private static final TreeMap<Integer, GXWebView> views = new TreeMap<>();

    private GXWebViewDispatcherNotify() {}

    public static boolean addWebView(
            int x, int y, int width, int height, String address, int number, int order, int kind,
            boolean authorised, String user, String password) {
        return add(x, y, width, height, number) && load(number, address, NO_HEADERS, NO_HEADERS, "");
    }

    public static boolean addWebView(
            int x, int y, int width, int height, String address, String[] names, String[] values, int number,
            int order, int kind, boolean authorised, String user, String password) {
        return add(x, y, width, height, number) && load(number, address, names, values, "");
    }

    public static boolean addWebView(
            int x, int y, int width, int height, String address, String data, int number, int order, int kind,
            boolean authorised, String user, String password) {
        return add(x, y, width, height, number) && load(number, address, NO_HEADERS, NO_HEADERS, data);
    }

    public static void removeWebView(int number) {
        if (views.remove(number) != null) {
            Services.note("web " + number, "removed");
            Window.current().removePage(number);
        }
    }

    public static void enableWebView(boolean shown, int number) {
        Services.note("web " + number, shown ? "shown" : "hidden");
        Window.current().showPage(number, shown);
    }

    public static void enableCache(boolean enabled, int number) {}

    public static void enableCookie(boolean enabled, int number) {}

    public static void clearCache(int number) {}

    public static void clearCookie(int number) {}

    public static void bouncesWebView(boolean bounces, int number) {}

    public static void setRectWebView(int x, int y, int width, int height, int number) {
        Services.note("web " + number, "at " + x + " " + y + ", " + width + " x " + height);
        if (views.containsKey(number)) {
            Window.current().placePage(number, x, y, width, height);
        }
    }

    public static void setOrderWebView(int order, int number) {}

    public static void reloadWebView(int number) {
        GXWebView view = views.get(number);
        if (view != null) {
            view.reload();
        }
    }

    public static void requestWebView(
            String address, int number, boolean authorised, String user, String password) {
        load(number, address, NO_HEADERS, NO_HEADERS, "");
    }

    public static void requestWebView(
            String address, String[] names, String[] values, int number, boolean authorised, String user,
            String password) {
        load(number, address, names, values, "");
    }

    public static void requestWebView(
            String address, String data, int number, boolean authorised, String user, String password) {
        load(number, address, NO_HEADERS, NO_HEADERS, data);
    }

    public static void executeJsInWebView(String script, int number) {
        Services.note("web " + number, "script " + script);
    }

    // What the window and player scripts tell.

    /** Follows a link in a page; with a number below 0 in the topmost. */
    public static boolean follow(String link, int number) {
        GXWebView view = views.get(number < 0 && !views.isEmpty() ? views.lastKey() : number);
        if (view != null) {
            view.follow(link);
        }
        return view != null;
    }

    public static boolean mayLoad(String address, int number) {
        return views.containsKey(number) && views.get(number).mayLoad(address);
    }

    public static void hasLoaded(String problem, int number) {
        if (views.containsKey(number)) {
            views.get(number).hasLoaded(problem);
        }
    }

    static boolean isOpen(GXWebView view) {
        return views.containsValue(view);
    }

    private static boolean add(int x, int y, int width, int height, int number) {
        if (views.putIfAbsent(number, new GXWebView(number)) != null) {
            return false;
        }
        setRectWebView(x, y, width, height, number);
        return true;
    }

    private static boolean load(int number, String address, String[] names, String[] values, String data) {
        GXWebView view = views.get(number);
        if (view != null) {
            view.load(address, names, values, data);
        }
        return view != null;
    }
}
