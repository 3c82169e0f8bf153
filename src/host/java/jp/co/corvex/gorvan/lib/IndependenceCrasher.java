package jp.co.corvex.gorvan.lib;

/** Ends the game with a message that the crash log keeps. */
public final class IndependenceCrasher {
    private IndependenceCrasher() {}

    public static void crash(String message) {
        throw new IndependenceException(message);
    }
}
