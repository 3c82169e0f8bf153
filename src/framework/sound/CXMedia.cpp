#include "framework/sound/CXMedia.h"

#include "engine/base/log.h"
#include "framework/core/storage/GXStorage.h"

using gorvanBase::GXStorage;
using namespace gorvanBase::Sound;

namespace gorvanApp::sound {

CXMediaPtr CXMedia::create(const std::string& name, tagGX_SOUND_STREAM_TYPE type)
{
    const auto source = GXStorage::getReadStream(name);
    auto media =
        source ? Media::fromStream(*source, type, Media::getTypeHintFromFileExt(name, kHintNone)) : nullptr;
    if (!media) {
        engine::log("No such sound: " + name + (source ? " (it can't be played)" : ""));
        return nullptr;
    }
    return std::make_shared<CXMedia>(name, std::move(media));
}

CXMediaPtr CXMedia::createBufferMedia(const std::string& name)
{
    return create(name, kBuffered);
}

CXMediaPtr CXMedia::createStreamMedia(const std::string& name)
{
    return create(name, kStreamed);
}

CXMediaPtr CXMediaCache::get(const std::string& name) const
{
    const auto found = media_.find(name);
    return found == media_.end() ? nullptr : found->second;
}

CXMediaPtr CXMediaCache::add(const std::string& name)
{
    if (CXMediaPtr known = get(name)) return known;
    CXMediaPtr media = CXMedia::createBufferMedia(name);
    if (media) media_.emplace(name, media);
    return media;
}

void CXMediaCache::add(const std::vector<std::string>& names)
{
    for (const std::string& name : names)
        add(name);
}

int64_t CXMediaCache::getTotalFileSize() const
{
    size_t total = 0;
    for (const auto& [name, media] : media_)
        total += media->getMedia()->getBufferSize();
    return static_cast<int64_t>(total);
}

void CXMediaCache::remove(const std::vector<std::string>& names)
{
    for (const std::string& name : names)
        remove(name);
}

} // namespace gorvanApp::sound
