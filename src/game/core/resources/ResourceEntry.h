#pragma once

#include "game/core/json/JSON.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

/// One container of the resource list, and how its download stands.
///
/// A container is either whole in its place or not there at all, whenever the game is killed: it gets its
/// name when all of it is on the disk.
class ResourceEntry : public std::enable_shared_from_this<ResourceEntry> {
public:
    enum Status {
        kNotStarted = 0,
        kNoAddress = 1, ///< the list doesn't say where it is
        kRunning = 2,
        kStored = 4,
        kCantOpen = 5,   ///< no file could be made
        kCantWrite = 6,  ///< the disk didn't take all of it
        kWrongBytes = 7, ///< they aren't those that the list describes
        kNoAnswer = 8,   ///< or one with another status than 200
    };

    std::string url;
    std::string name;
    std::string type;
    uint32_t crc32 = 0;
    int64_t contentId = -1; ///< a scenario or a chapter of the story
    int64_t size = 0;       ///< in bytes; 0 when the list doesn't tell it

    /// False for an entry without a type, or with a type or name that would lead out of its folder.
    bool parseJson(JSON::Value json);

    std::string getLocalPath() const;
    /// A changed container gets another name, so one that is there is the right one. `checksFile` compares it
    /// all the same, which takes its time.
    bool needDownload(bool checksFile = false) const;

    /// Starts the download unless it has been tried; answers how it stands.
    Status download();
    void resetDownloadStatus() { status_ = kNotStarted; }

    /// Puts the container in its place. Any thread may call it.
    Status write(std::string_view bytes) const;

private:
    void store(std::string bytes);

    Status status_ = kNotStarted;
};

using ResourceEntryPtr = std::shared_ptr<ResourceEntry>;
/// In the order of the list.
using ResourceEntries = std::vector<ResourceEntryPtr>;
