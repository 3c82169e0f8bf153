package jp.co.corvex.gorvan.lib;

import java.io.File;
import java.io.FileOutputStream;
import java.io.IOException;
import java.io.Reader;
import java.nio.file.Files;
import java.nio.file.Path;
import java.nio.file.StandardCopyOption;
import java.util.Properties;
import java.util.UUID;
import jp.co.corvex.gorvan.desktop.FrameThread;
import jp.co.corvex.gorvan.desktop.Services;
import jp.co.corvex.gorvan.desktop.Window;

/**
 * The store. It costs nothing here, and says so when it asks the player whether to buy. The answer "store" changes
 * that: "yes" buys without a question, "no" is as if the player had cancelled, "declined" as if their card had been,
 * "slow" lets the game wait for the store's word after the player has paid, "counter" sells what will be paid at a
 * shop's counter, which happens as soon as the answer is another one, "silent" never says anything, and "closed" is no
 * store at all. What is bought and not yet consumed stays with the player's files, so a purchase survives the end of
 * the game as it does in a real store.
 */
public final class GXPaymentBridge {
    private static final int CANCELLED = -1005;
    private static final int DECLINED = 6;
    private static final int UNKNOWN_TOKEN = 8;
    private static final String SIGNATURE = "desktop";

    private static GXPaymentBridge bridge;

    /** Purchase token to product. */
    private final Properties owned = new Properties();
    private final File file = new File(GXJNIHelper.context().getFilesDir(), "store-purchases");

    private GXPaymentBridge() {
        if (!file.exists()) {
            return;
        }
        try (Reader reader = Files.newBufferedReader(file.toPath())) {
            owned.load(reader);
        } catch (IOException error) {
            System.err.println("the store's purchases can't be read: " + error);
        }
    }

    public static synchronized GXPaymentBridge getBridge() {
        if (bridge == null) {
            bridge = new GXPaymentBridge();
        }
        return bridge;
    }

    public boolean isAvailablePayment() {
        return !answer().equals("closed");
    }

    public void requestPaymentDetails(String[] products) {
        post(() -> {
            for (String product : products) {
                int yen = price(product);
                nativeCallbackFuncForLoadProduct(
                        product, 1, "JPY", yen, "¥" + yen, "¥" + yen, product, product);
            }
            nativeCallbackFuncForDidFinishLoadingProductList();
        });
    }

    public void requestPayment(long request, String product, int quantity) {
        Services.note("store", "buy " + product + " x " + quantity);
        post(() -> {
            switch (answer()) {
                case "ask" -> Window.current().ask(
                        "¥" + price(product) + "で購入しますか？\n\nこのストアは見本です。\nお金は かかりません。",
                        "購入する", "やめる", agrees -> {
                            if (agrees) {
                                sell(request, product);
                            } else {
                                cancel(request, product);
                            }
                        });
                case "no" -> cancel(request, product);
                case "declined" ->
                        nativeCallbackFuncForDidFailPurchaseProduct(request, product, DECLINED, "\"declined\"");
                default -> sell(request, product);
            }
        });
    }

    private static void cancel(long request, String product) {
        nativeCallbackFuncForDidFailPurchaseProduct(request, product, CANCELLED, "cancelled");
    }

    private void sell(long request, String product) {
        String token = UUID.randomUUID().toString();
        owned.setProperty(token, product);
        save();
        Services.note("store", (isPaid() ? "charged for " : "reserved ") + product);
        if (!answer().equals("slow")) {
            nativeCallbackFuncForDidFinishPurchaseProduct(request, product, receipt(token, product), SIGNATURE);
        }
    }

    /** Lists what was bought and not yet consumed. */
    public void requestPurchases() {
        post(() -> {
            for (String token : owned.stringPropertyNames()) {
                nativeCallbackFuncForLoadPurchase(owned.getProperty(token), token, SIGNATURE);
            }
            nativeCallbackFuncForDidFinishLoadingPurchaseList();
        });
    }

    public void consumePurchase(long request, String token) {
        Services.note("store", "consume " + token);
        post(() -> {
            Object product = isPaid() ? owned.remove(token) : null;
            if (product == null) {
                nativeCallbackFuncForDidFailConsumePurchase(request, UNKNOWN_TOKEN, "no such purchase");
                return;
            }
            save();
            nativeCallbackFuncForDidFinishConsumePurchase(
                    request, product.toString(), receipt(token, product.toString()), SIGNATURE);
        });
    }

    private static boolean isPaid() {
        return !answer().equals("counter");
    }

    private static String answer() {
        return Services.answer("store", "ask");
    }

    private static void post(Runnable answer) {
        FrameThread.post(() -> {
            if (!answer().equals("silent")) {
                answer.run();
            }
        });
    }

    /** Whole or not at all: neither a kill nor a power cut may lose what was paid for. */
    private void save() {
        Path whole = file.toPath();
        Path written = whole.resolveSibling(file.getName() + ".new");
        try {
            try (FileOutputStream out = new FileOutputStream(written.toFile())) {
                owned.store(out, null);
                out.getFD().sync();
            }
            Files.move(written, whole, StandardCopyOption.ATOMIC_MOVE);
        } catch (IOException error) {
            System.err.println("the store's purchases can't be kept: " + error);
        }
    }

    /** A product's name ends with its price in yen. */
    private static int price(String product) {
        String digits = product.replaceAll("^.*?([0-9]*)$", "$1");
        return digits.isEmpty() || digits.length() > 6 ? 120 : Integer.parseInt(digits);
    }

    private static String receipt(String token, String product) {
        return "{\"packageName\":\"jp.co.corvex.gorvan\",\"productId\":\"" + product
                + "\",\"purchaseState\":" + (isPaid() ? 0 : 4) + ",\"purchaseToken\":\"" + token + "\"}";
    }

    private static native void nativeCallbackFuncForLoadProduct(
            String product, int valid, String currency, float price, String priceText, String shownPrice,
            String title, String description);

    private static native void nativeCallbackFuncForDidFinishLoadingProductList();

    private static native void nativeCallbackFuncForDidFailLoadingProductList(int code, String message);

    private static native void nativeCallbackFuncForDidFinishPurchaseProduct(
            long request, String product, String receipt, String signature);

    private static native void nativeCallbackFuncForDidFailPurchaseProduct(
            long request, String product, int code, String message);

    private static native void nativeCallbackFuncForLoadPurchase(String product, String token, String signature);

    private static native void nativeCallbackFuncForDidFinishLoadingPurchaseList();

    private static native void nativeCallbackFuncForDidFailLoadingPurchaseList(int code, String message);

    private static native void nativeCallbackFuncForDidFinishConsumePurchase(
            long request, String product, String receipt, String signature);

    private static native void nativeCallbackFuncForDidFailConsumePurchase(
            long request, int code, String message);
}
