package android.content.res;

/** The packed content; the native side reads it through the manager that this object stands for. */
public final class AssetManager {
    /** Address of the native manager, which the host owns. */
    private final long nativeManager;

    public AssetManager(long nativeManager) {
        this.nativeManager = nativeManager;
    }
}
