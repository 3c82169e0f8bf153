#pragma once

#include "framework/core/crypto/GorvanKey.h"

#include <optional>
#include <string>
#include <string_view>

namespace gorvanBase::Data {

/// Enciphers texts into texts: request bodies, database rows, data files.
///
/// Points to its key, which must outlive it. Any number of codecs may use one key at once.
class RB159 {
public:
    explicit RB159(const GX159::GorvanKey& key) : key_(key) {}

    /// The enciphered text in letters, digits, '.', ',' and '_'. Nothing when the key is empty.
    std::optional<std::string> encode(std::string_view bytes) const;

    /// All deciphered bytes, whole cipher blocks, so that zeros follow what was encoded. Nothing when the key
    /// is empty or `text` holds no code.
    std::optional<std::string> decode(std::string_view text) const;

    /// The same up to the first zero: what was encoded, when that was a text.
    std::optional<std::string> decodeText(std::string_view text) const;

private:
    const GX159::GorvanKey& key_;
};

} // namespace gorvanBase::Data
