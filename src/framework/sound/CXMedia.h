#pragma once

#include "framework/sound/Media.h"

#include <map>
#include <memory>
#include <string>
#include <vector>

namespace gorvanApp::sound {

/// A sound of the game's own files, by name. Ports and caches share it.
class CXMedia {
public:
    /// Null when the file is missing or broken, which is logged.
    static std::shared_ptr<CXMedia> create(const std::string& name,
                                           gorvanBase::Sound::tagGX_SOUND_STREAM_TYPE type);
    static std::shared_ptr<CXMedia> createBufferMedia(const std::string& name);
    static std::shared_ptr<CXMedia> createStreamMedia(const std::string& name);

    CXMedia(std::string name, std::unique_ptr<gorvanBase::Sound::Media> media)
        : name_(std::move(name)), media_(std::move(media))
    {
    }
    const std::string& getFileName() const { return name_; }
    gorvanBase::Sound::Media* getMedia() const { return media_.get(); }

private:
    std::string name_;
    std::unique_ptr<gorvanBase::Sound::Media> media_;
};

using CXMediaPtr = std::shared_ptr<CXMedia>;

/// Effects that stay in memory, by name.
class CXMediaCache {
public:
    /// Null when it isn't there.
    CXMediaPtr get(const std::string& name) const;
    bool exists(const std::string& name) const { return media_.contains(name); }
    size_t count() const { return media_.size(); }
    /// Bytes that the samples of all effects take. Those of an effect are there once it has been played.
    int64_t getTotalFileSize() const;

    /// Loads what isn't there yet; null when that fails.
    CXMediaPtr add(const std::string& name);
    void add(const std::vector<std::string>& names);
    void remove(const std::string& name) { media_.erase(name); }
    void remove(const std::vector<std::string>& names);
    void clear() { media_.clear(); }

private:
    std::map<std::string, CXMediaPtr> media_;
};

} // namespace gorvanApp::sound
