#pragma once

#include "framework/animation/SSFile.h"

/// An animation file, read and ready to play. Copies share the animation.
class GXSSBinaryLoader {
public:
    /// Finds the file as all files of the game are found. Reads it once until the cache is emptied. Nothing,
    /// and a line in the log, when it's missing or broken.
    static std::optional<GXSSBinaryLoader> loadFromFile(const std::string& path);
    /// Nothing when the bytes aren't a whole animation with at least one frame.
    static std::optional<GXSSBinaryLoader> loadFromBinary(std::span<const uint8_t> bytes);

    const std::shared_ptr<const GXSSData>& getSSData() const { return data_; }
    /// Those that a part uses; the parts' image indices count in this list.
    const std::vector<std::string>& getImageFiles() const { return images_; }
    int getImageFileCount() const { return static_cast<int>(images_.size()); }

    /// Empties the cache when it holds at least `count` files.
    static void removeBinaryDataCache(size_t count);
    static void removeBinaryDataCacheAll();

private:
    explicit GXSSBinaryLoader(SSFile file);

    std::shared_ptr<const GXSSData> data_;
    std::vector<std::string> images_;
};
