#pragma once

#include "framework/core/archive/NtyFormat.h"
#include "framework/core/archive/SharedFile.h"

#include <string>
#include <unordered_set>
#include <vector>

namespace gorvanBase::Data {

/// Walks through the directories of an archive, one a member. Points to the file.
///
/// Trusts nothing that stands in the file: whatever leads out of it, or back to where the walk has been, ends
/// the walk as a failure, and the work stays in proportion to the file's length.
class DirectoryWalk {
public:
    explicit DirectoryWalk(SharedFile& file) : file_(file) {}

    /// Reads the header, which leads to the first member.
    bool begin();
    /// False when the directory or a value in it can't be read.
    bool readMember(SegmentInfo& member);
    bool atEnd() const { return next_ == 0; }

    /// The identifier of the archive, empty until a member has told it.
    const std::string& identifier() const { return identifier_; }

private:
    struct Entry {
        uint16_t tag = 0;
        uint16_t type = 0;
        uint32_t count = 0;
        std::array<uint8_t, 4> field{};

        uint64_t size() const;
        uint32_t number() const;
    };

    const uint8_t* peek(uint64_t offset, size_t length);
    /// Adds the entries of one directory and goes behind it; `next` is the link at its end.
    bool readNdd(uint32_t offset, uint32_t& next);
    bool findValues(bool& hasValues) const;
    bool readMetaData(SegmentInfo& member);
    bool readText(const Entry& entry, size_t longest, std::string& out);
    bool readWords(const Entry& entry, std::array<uint32_t, 3>& out);

    SharedFile& file_;
    std::vector<uint8_t> window_; // the piece of the file around the last place read
    uint64_t windowStart_ = 0;

    uint32_t next_ = 0;
    uint64_t position_ = 0; // behind the last directory
    uint64_t directoryBytes_ = 0;
    std::unordered_set<uint32_t> visited_;
    std::vector<Entry> entries_; // of the current member
    std::string identifier_;
};

} // namespace gorvanBase::Data
