#pragma once

#include "framework/core/Result.h"
#include "framework/core/archive/NtyReader.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace gorvanBase::util::GNP {

/// An archive that assets are read from, with the key that deciphers them. Never changes.
struct MountedArchive {
    std::string path;
    std::unique_ptr<Data::NtyReader> reader;
    std::shared_ptr<const Data::GX159::GorvanKey> key;

    /// Null when the file isn't a readable archive. Uses the burst index beside the archive, and writes one
    /// for the next time where that pays.
    static std::shared_ptr<const MountedArchive> open(const std::string& path,
                                                      std::shared_ptr<const Data::GX159::GorvanKey> key);
};

/// Where an asset was found.
struct MemberPlace {
    std::shared_ptr<const MountedArchive> archive; // null: nowhere
    uint32_t index = 0;

    explicit operator bool() const { return archive != nullptr; }
    bool operator==(const MemberPlace&) const = default;
    const Data::SegmentInfo& member() const { return archive->reader->members()[index]; }
};

/// A mounted volume: an archive and the patches that replace some of its members, newest first. A change
/// makes a new volume, so that whoever is looking something up in the old one isn't disturbed.
class NtyManager {
public:
    struct Patch {
        uint64_t id = 0;
        std::shared_ptr<const MountedArchive> archive;
    };

    explicit NtyManager(std::shared_ptr<const MountedArchive> archive);

    /// The file name, by which the game speaks of the volume.
    const std::string& name() const { return name_; }
    const std::string& path() const { return archive_->path; }

    /// The member of exactly this title, in the newest patch that has it.
    MemberPlace find(const Data::TitleKey& title) const;
    /// The same for a member whose title the name begins with.
    MemberPlace findBeginning(std::string_view name) const;

    /// Whether it is the volume's own archive or one of its patches.
    bool holds(const MountedArchive& archive) const;
    bool hasPatch(uint64_t id) const;
    /// 0 without a patch.
    uint64_t lastPatchId() const { return patches_.empty() ? 0 : patches_.front().id; }

    /// The newest patch, or the volume's own archive without one.
    std::shared_ptr<const MountedArchive> newest() const
    {
        return patches_.empty() ? archive_ : patches_.front().archive;
    }

    /// Reads the patch list beside the volume and mounts what it names.
    void mountStoredPatches();
    /// Copies the patch into the volume's store and mounts it.
    GXResult addPatch(const std::string& path, uint64_t id);
    /// Deletes the volume's file and everything that was put beside it.
    static void removeFiles(const std::string& path);

private:
    void mountPatch(uint64_t id, std::shared_ptr<const MountedArchive> archive);
    bool savePatchIndex() const;

    std::shared_ptr<const MountedArchive> archive_;
    std::string name_;
    std::vector<Patch> patches_;
};

} // namespace gorvanBase::util::GNP
