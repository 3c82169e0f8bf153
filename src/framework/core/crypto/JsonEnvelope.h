#pragma once

#include "framework/core/crypto/GorvanKey.h"
#include "framework/core/json/ValueMediator.h"

#include <optional>
#include <string>
#include <string_view>

namespace gorvanBase::Data {

/// How the game and its server wrap the texts that they send each other: {"data": the enciphered text,
/// "encoded": true}.
struct JsonEnvelope {
    /// Empty when the key is.
    static std::string close(std::string_view text, const GX159::GorvanKey& key);
    /// Whether it says that there is a text inside. Some servers write 1, "1" or "true" for true.
    static bool isClosed(yajlJson::ValueMediator envelope);
    /// The text inside; nothing when `envelope` is a plain text or the key doesn't open it.
    static std::optional<std::string> open(std::string_view envelope, const GX159::GorvanKey& key);
};

} // namespace gorvanBase::Data
