/*
 * Takes one container from its description in the list to a checked file on the disk. download
 * sends the request once and afterwards only reports status_, which its owner polls. The body goes
 * through store to write on a worker, and the result comes back by way of the Director, so the
 * worker doesn't set status_ itself.
 */
#include "game/core/resources/ResourceEntry.h"

#include "engine/director/director.h"
#include "framework/core/codec/Checksum.h"
#include "framework/core/io/Directory.h"
#include "framework/core/io/File.h"
#include "framework/core/threading/Artillery.h"
#include "game/core/net/XWHttpConnector.h"
#include "game/core/resources/ResourcePathUtility.h"

#include <algorithm>

namespace Directory = gorvanBase::IO::Directory;

namespace {

/// No container comes near it. The list is no proof: it comes from the same server.
constexpr int64_t kLargestDownload = 256 << 20;

} // namespace

bool ResourceEntry::parseJson(JSON::Value json)
{
    url = JSON::getString(json, "url");
    name = JSON::getString(json, "name");
    type = JSON::getString(json, "type");
    // Read as 64 bits because a checksum such as 4294967295 doesn't fit a signed int.
    crc32 = static_cast<uint32_t>(JSON::getInteger64(json, "crc32"));
    if (const JSON::Value content = json.getValue("content_id"); content.isNumber())
        contentId = JSON::getInteger64(content);
    // A size of -5 becomes 0, which stands for unknown; anything above 268435456 is cut to that.
    size = std::clamp(JSON::getInteger64(json, "size"), int64_t{0}, kLargestDownload);
    return !type.empty() && ResourcePathUtility::isPlainName(type) && ResourcePathUtility::isPlainName(name);
}

std::string ResourceEntry::getLocalPath() const
{
    return ResourcePathUtility::buildResourcePath(type, name);
}

// A missing file answers true before any checksum is worked out.
bool ResourceEntry::needDownload(bool checksFile) const
{
    const std::string path = getLocalPath();
    if (!Directory::exists(path)) return true;
    return checksFile && GX_crc_from_file(path) != crc32;
}

ResourceEntry::Status ResourceEntry::download()
{
    // status_ isn't touched here, so the answer is the same at each call for such an entry.
    if (url.empty() || name.empty()) return kNoAddress;
    if (status_ != kNotStarted) return status_;

    // Set before the request goes out, so that the next poll doesn't send a second one.
    status_ = kRunning;
    const auto connector = XWHttpConnector::create(url + "/" + name);
    connector->setLongestBody(size ? size : kLargestDownload);
    // The callbacks hold the entry, which may outlive the list it came from. It must be owned by a
    // shared_ptr for that.
    connector->setAsyncCallback([self = shared_from_this()](XWHttpResponse& response) {
        if (response.statusCode == 200) return self->store(std::move(response.body));
        self->status_ = kNoAnswer;
    });
    connector->setAsyncErrorCallback(
        [self = shared_from_this()](const XWHttpError&) { self->status_ = kNoAnswer; });
    connector->connect();
    return status_;
}

/// Beside the frame thread: large containers take the disk a while, and the player is watching an animation.
void ResourceEntry::store(std::string bytes)
{
    // Shared, so a copy of `work` copies a pointer and not the whole container.
    const auto container = std::make_shared<const std::string>(std::move(bytes));
    const auto work = [self = shared_from_this(), container] {
        const Status stored = self->write(*container);
        engine::Director::get().post([self, stored] { self->status_ = stored; });
    };
    // When no worker takes it, the work is done here; otherwise status_ would stay kRunning and
    // the queue would wait forever.
    if (GX_isFailure(gorvanBase::Threading::Artillery::runImmediate_f(work))) work();
}

ResourceEntry::Status ResourceEntry::write(std::string_view bytes) const
{
    // Compared before the disk is touched, so wrong bytes leave the file in place as it was.
    if (GX_crc32(0, bytes.data(), bytes.size()) != crc32) return kWrongBytes;

    Directory::GX_android_mkdir(ResourcePathUtility::getResourceDirectoryBasePath());
    Directory::GX_android_mkdir(ResourcePathUtility::buildResourceDirectoryPath(type));
    // An empty file tells a folder that takes none from a disk without room.
    const std::string path = getLocalPath(), empty = path + ResourcePathUtility::kUnfinished;
    if (!gorvanBase::IO::FileStream().open(empty, gorvanBase::IO::kModeNewFile)) return kCantOpen;
    Directory::remove(empty);
    return gorvanBase::IO::File::write(path, bytes) ? kStored : kCantWrite;
}
