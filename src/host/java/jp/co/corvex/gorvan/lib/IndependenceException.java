package jp.co.corvex.gorvan.lib;

/** A fault that native code reports on purpose. */
public final class IndependenceException extends RuntimeException {
    private static final long serialVersionUID = 1;

    public IndependenceException(String message) {
        super(message);
    }
}
