#pragma once

#include "framework/core/Result.h"
#include "framework/core/archive/NtyFormat.h"
#include "framework/core/archive/SharedFile.h"
#include "framework/core/archive/TitleIndex.h"
#include "framework/core/crypto/GorvanKey.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace gorvanBase::Data {

/// An open archive: its members in the order of the file, and streams that read them.
///
/// Doesn't change after it has been opened, so any thread may use it. Streams that it hands out keep the file
/// open and outlive it.
class NtyReader {
public:
    static constexpr GXResult kNoSuchMember = GX_failure(0xa0000002);
    static constexpr GXResult kNoDecoder = GX_failure(0x80008002);

    /// Opens a file or an asset. The burst index, when there is one that fits, spares the walk through the
    /// archive. Null when the file isn't there or is damaged.
    static std::unique_ptr<NtyReader> fromFile(const std::string& path, std::string_view burstIndex = {});
    static std::unique_ptr<NtyReader> fromStream(IO::StreamPtr stream, std::string_view burstIndex = {});

    /// GX_OK when the file starts as an archive does; 0xa0000000 when it can't be read, 0xa0000020 or
    /// 0xa0000040 for a wrong byte order or magic.
    static GXResult checkNtyFileHeader(const std::string& path);

    const std::vector<SegmentInfo>& members() const { return members_; }
    const TitleIndex& titles() const { return titles_; }
    /// The member of that title, or else the one whose title the name begins with.
    std::optional<uint32_t> findSegmentByTitle(std::string_view name) const;

    /// The stored bytes of a member, enciphered as they are.
    GXResult getStream(size_t index, IO::StreamPtr& out) const;
    /// The deciphered bytes of a member; a compressed one still is.
    GXResult getContentStream(size_t index, const GX159::GorvanKey& key, IO::StreamPtr& out) const;

    const std::string& identifier() const { return identifier_; }
    bool wasOpenedByBurstIndex() const { return openedByBurstIndex_; }
    /// The block that opens this archive faster next time.
    std::optional<std::string> createNettyBurstIndex() const;

private:
    explicit NtyReader(std::shared_ptr<SharedFile> file) : file_(std::move(file)) {}

    bool open(std::string_view burstIndex);
    bool loadNettyBurstIndex(std::string_view block);
    bool holds(const SegmentInfo& member) const;

    std::shared_ptr<SharedFile> file_;
    std::vector<SegmentInfo> members_;
    TitleIndex titles_;
    std::string identifier_;
    bool openedByBurstIndex_ = false;
};

} // namespace gorvanBase::Data
