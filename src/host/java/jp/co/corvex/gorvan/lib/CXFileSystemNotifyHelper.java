package jp.co.corvex.gorvan.lib;

import java.io.File;
import java.io.IOException;
import java.nio.file.ClosedWatchServiceException;
import java.nio.file.FileSystems;
import java.nio.file.Path;
import java.nio.file.StandardWatchEventKinds;
import java.nio.file.WatchEvent;
import java.nio.file.WatchKey;
import java.nio.file.WatchService;
import java.util.HashSet;
import java.util.Set;

/** Watches files and folders of the player for changes. */
public final class CXFileSystemNotifyHelper {
    private static final Set<String> watched = new HashSet<>();
    private static WatchService service;

    private CXFileSystemNotifyHelper() {}

    public static synchronized boolean initialize() {
        if (service != null) {
            return true;
        }
        try {
            service = FileSystems.getDefault().newWatchService();
        } catch (IOException error) {
            return false;
        }
        Thread thread = new Thread(new Watcher(service), "file watcher");
        thread.setDaemon(true);
        thread.start();
        return true;
    }

    public static synchronized void finalization() {
        try {
            if (service != null) {
                service.close();
            }
        } catch (IOException ignored) {
            // It's gone either way.
        }
        service = null;
        watched.clear();
    }

    public static synchronized boolean setPath(String path) {
        File file = new File(path);
        Path folder = (file.isDirectory() ? file : file.getParentFile()).toPath();
        try {
            folder.register(service, StandardWatchEventKinds.ENTRY_CREATE,
                    StandardWatchEventKinds.ENTRY_MODIFY, StandardWatchEventKinds.ENTRY_DELETE);
        } catch (IOException error) {
            return false;
        }
        watched.add(path);
        return true;
    }

    public static synchronized void unsetPath(String path) {
        watched.remove(path);
    }

    private static synchronized boolean isWatched(Path path) {
        return watched.contains(path.toString());
    }

    private static native void nativeCallbackFuncForReceiveNotify(String event, String path);

    private static final class Watcher implements Runnable {
        private final WatchService events;

        Watcher(WatchService events) {
            this.events = events;
        }

        @Override
        public void run() {
            try {
                for (WatchKey key = events.take(); ; key = events.take()) {
                    Path folder = (Path) key.watchable();
                    for (WatchEvent<?> event : key.pollEvents()) {
                        Path changed = event.context() == null ? folder : folder.resolve(event.context().toString());
                        tell(changed);
                        tell(folder);
                    }
                    key.reset();
                }
            } catch (InterruptedException | ClosedWatchServiceException end) {
                // Nobody watches any more.
            }
        }

        private static void tell(Path path) {
            if (isWatched(path)) {
                nativeCallbackFuncForReceiveNotify("NOTIFY_UPDATE", path.toString());
            }
        }
    }
}
