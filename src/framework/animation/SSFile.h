#pragma once

#include "framework/animation/GXSSData.h"

#include <optional>
#include <span>

/// The content of a ".ssd" file: an animation and the names of the pictures that its parts are cut from.
struct SSFile {
    std::vector<std::string> images;
    GXSSData data;
};

/// Nothing when the bytes are cut, or when counts or indices in them don't fit together.
std::optional<SSFile> readSSFile(std::span<const uint8_t> bytes);

/// Nothing when a list or a text is too long for the format.
std::optional<std::vector<uint8_t>> writeSSFile(const SSFile& file);
