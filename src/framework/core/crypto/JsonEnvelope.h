#pragma once

#include "framework/core/crypto/GorvanKey.h"

#include <optional>
#include <string>
#include <string_view>

namespace gorvanBase::Data {

/// How the game and its server wrap the texts that they send each other: {"data": the enciphered text,
/// "encoded": true}.
struct JsonEnvelope {
    /// Empty when the key is.
    static std::string close(std::string_view text, const GX159::GorvanKey& key);
    /// The text inside; nothing when `envelope` is a plain text or the key doesn't open it.
    static std::optional<std::string> open(std::string_view envelope, const GX159::GorvanKey& key);
};

} // namespace gorvanBase::Data
