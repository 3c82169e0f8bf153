#pragma once

#include <string>

namespace gorvanApp::platform {

class CXFileSystemNotifyEventListener {
public:
    enum Event { kUpdated = 1 };

    virtual ~CXFileSystemNotifyEventListener() = default;
    /// On a thread of the shell.
    virtual void fileSystemChanged(Event event) = 0;
};

/// Watches one file or directory of the game's documents for changes.
class CXFileSystemNotify {
public:
    CXFileSystemNotify();
    /// After this the listener hears nothing more.
    ~CXFileSystemNotify();
    CXFileSystemNotify(const CXFileSystemNotify&) = delete;
    CXFileSystemNotify& operator=(const CXFileSystemNotify&) = delete;

    /// Isn't kept alive.
    void setEventListener(CXFileSystemNotifyEventListener* listener);
    /// Takes the place of the path before it. False for a path that isn't there, lies outside the documents
    /// or is watched already.
    bool setPath(const std::string& path);

private:
    void unsetPath();

    CXFileSystemNotifyEventListener* listener_ = nullptr;
    std::string path_;
    bool ready_ = false;
};

} // namespace gorvanApp::platform
