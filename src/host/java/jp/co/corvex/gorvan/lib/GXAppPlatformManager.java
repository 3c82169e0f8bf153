package jp.co.corvex.gorvan.lib;

import jp.co.corvex.gorvan.desktop.Services;

import java.io.File;
import java.io.FileInputStream;
import java.io.IOException;
import java.nio.charset.StandardCharsets;
import java.nio.file.Files;
import java.nio.file.Path;
import java.util.Locale;

/** What the game may know of the machine and of itself. */
public final class GXAppPlatformManager {
    private static final String BATTERY = "/sys/class/power_supply/BAT0/";
    private static final String CERTIFICATES = "/etc/ssl/certs/ca-certificates.crt";
    private static final long LOW_MEMORY = 256L << 20;

    private static String deviceId;

    private GXAppPlatformManager() {}

    public static String getOsVersion() {
        return System.getProperty("os.version");
    }

    /** The number before the first point of the version. */
    public static int getOsVersionCode() {
        String version = getOsVersion();
        int end = 0;
        while (end < version.length() && Character.isDigit(version.charAt(end))) {
            end++;
        }
        return end == 0 ? 0 : Integer.parseInt(version.substring(0, end));
    }

    public static String getModelName() {
        return firstLine("/sys/class/dmi/id/product_name", "Linux");
    }

    /** Sixteen hexadecimal digits that stay with the player's files: another folder is another device. */
    public static synchronized String getAndroidID() {
        if (deviceId == null) {
            File file = new File(GXJNIHelper.context().getFilesDir(), "device-id");
            deviceId = firstLine(file.getPath(), "");
            if (deviceId.isEmpty()) {
                deviceId = newDeviceId();
                write(file, deviceId);
            }
        }
        return deviceId;
    }

    public static String getVersionName() {
        return System.getProperty("gorvan.version", "1.0.0");
    }

    public static String getVersionCode() {
        return System.getProperty("gorvan.build", "1");
    }

    public static boolean isEmulator() {
        return false;
    }

    public static String getCountryCode() {
        return "JP";
    }

    public static String getCurrencyCode() {
        return "JPY";
    }

    /** The certificates that the game trusts when it talks to its servers, or null. */
    public static String getTrustStorePath() {
        String path = System.getProperty("gorvan.certificates", CERTIFICATES);
        return new File(path).exists() ? path : null;
    }

    public static long getNativeHeapSize() {
        return status("VmData");
    }

    public static long getNativeHeapAllocatedSize() {
        return status("RssAnon") - getDalvikHeapAllocatedSize();
    }

    public static long getNativeHeapFreeSize() {
        return getNativeHeapSize() - getNativeHeapAllocatedSize();
    }

    public static long getDalvikHeapTotalSize() {
        return Runtime.getRuntime().totalMemory();
    }

    public static long getDalvikHeapMaxSize() {
        return Runtime.getRuntime().maxMemory();
    }

    public static long getDalvikHeapFreeSize() {
        return Runtime.getRuntime().freeMemory();
    }

    public static long getDalvikHeapAllocatedSize() {
        return getDalvikHeapTotalSize() - getDalvikHeapFreeSize();
    }

    public static long getDalvikPss() {
        return getDalvikHeapTotalSize();
    }

    public static long getNativePss() {
        return status("RssAnon") - getDalvikPss();
    }

    public static long getOtherPss() {
        return status("RssFile") + status("RssShmem");
    }

    public static long getTotalPss() {
        return status("VmRSS");
    }

    public static long getThreshold() {
        return LOW_MEMORY;
    }

    public static long getAvailMem() {
        return bytes("/proc/meminfo", "MemAvailable");
    }

    public static boolean isLowMemory() {
        return getAvailMem() < LOW_MEMORY;
    }

    /** A player script may fill the device: service disk 1000000 leaves that many bytes. */
    public static long getDiskFreeSpaceInternal() {
        long free = GXJNIHelper.context().getFilesDir().getUsableSpace();
        return Long.parseLong(Services.answer("disk", Long.toString(free)));
    }

    public static long getDiskFreeSpaceExternal() {
        return new File(System.getProperty("user.home")).getUsableSpace();
    }

    /** 0: the place that the machine tells is its own. */
    public static long getMockLocation() {
        return 0;
    }

    /** From 0 to 1; a machine without a battery is always full. */
    public static float getBatteryLevel() {
        return Integer.parseInt(firstLine(BATTERY + "capacity", "100")) / 100f;
    }

    public static boolean isExternalPowerSupplyConnected() {
        return !firstLine(BATTERY + "status", "Charging").equals("Discharging");
    }

    private static long status(String name) {
        return bytes("/proc/self/status", name);
    }

    /** The value of a line like "VmRSS:   1234 kB", in bytes. */
    private static long bytes(String file, String name) {
        for (String line : read(file).split("\n")) {
            if (line.startsWith(name + ":")) {
                return Long.parseLong(line.replaceAll("[^0-9]", "")) << 10;
            }
        }
        return 0;
    }

    private static String firstLine(String file, String otherwise) {
        String text = read(file).trim();
        return text.isEmpty() ? otherwise : text.split("\n")[0];
    }

    private static String read(String file) {
        try {
            return Files.readString(Path.of(file));
        } catch (IOException missing) {
            return "";
        }
    }

    private static void write(File file, String text) {
        try {
            Files.write(file.toPath(), text.getBytes(StandardCharsets.UTF_8));
        } catch (IOException error) {
            System.err.println("the device's id can't be kept: " + error);
        }
    }

    private static String newDeviceId() {
        long number = 0;
        try (FileInputStream random = new FileInputStream("/dev/urandom")) {
            for (byte part : random.readNBytes(8)) {
                number = number << 8 | (part & 0xff);
            }
        } catch (IOException impossible) {
            number = System.nanoTime();
        }
        return String.format(Locale.ROOT, "%016x", number);
    }
}
