#pragma once

#include "framework/core/crypto/CipherContext.h"

#include <string_view>

namespace gorvanBase::Data::GX159 {

/// Holds the cipher context of one key. Everything that is enciphered goes through one of these.
///
/// A copy has a context of its own. A holder whose key has a length that no cipher takes is empty: whoever
/// codes with it gets nothing.
class GorvanKey {
public:
    GorvanKey() = default;
    GorvanKey(const void* key, size_t length);
    explicit GorvanKey(std::string_view key) : GorvanKey(key.data(), key.size()) {}
    explicit GorvanKey(const CipherContext& context);

    GorvanKey(const GorvanKey& other);
    GorvanKey& operator=(const GorvanKey& other);
    GorvanKey(GorvanKey&&) = default;
    GorvanKey& operator=(GorvanKey&&) = default;

    /// Null while the holder is empty.
    CipherContext* context() { return context_.get(); }
    const CipherContext* context() const { return context_.get(); }
    bool isUsable() const { return context_ != nullptr; }

private:
    std::unique_ptr<CipherContext> context_;
};

} // namespace gorvanBase::Data::GX159
