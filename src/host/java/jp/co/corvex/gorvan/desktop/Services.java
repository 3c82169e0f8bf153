package jp.co.corvex.gorvan.desktop;

import java.util.HashMap;
import java.util.Map;

/**
 * What the game asked of the services around it (store, sign-in, notifications, web pages, movies), as lines
 * that scripts and tests read, and what those services are to answer.
 */
public final class Services {
    private static final int LONGEST_RECORD = 1 << 16;

    private static final StringBuilder record = new StringBuilder();
    private static final Map<String, String> answers = new HashMap<>();

    private Services() {}

    /** Notes one request as a line like "toast: saved". Where nobody reads them, the old ones go. */
    public static synchronized void note(String service, String text) {
        if (record.length() > LONGEST_RECORD) {
            record.setLength(0);
        }
        record.append(service).append(": ").append(text).append('\n');
    }

    /** The lines since the last call. */
    public static synchronized String takeRecord() {
        String lines = record.toString();
        record.setLength(0);
        return lines;
    }

    /** From now on the service answers this. */
    public static synchronized void setAnswer(String service, String answer) {
        answers.put(service, answer);
    }

    public static synchronized String answer(String service, String usual) {
        return answers.getOrDefault(service, usual);
    }

    public static boolean agrees(String service) {
        return answer(service, "yes").equals("yes");
    }
}
