#include "framework/core/crypto/GorvanKey.h"

namespace gorvanBase::Data::GX159 {

GorvanKey::GorvanKey(const void* key, size_t length)
{
    GX_MD159_new(context_, key, length, kWithAllCiphers);
}

GorvanKey::GorvanKey(const CipherContext& context) : context_(GX_MD159_duplicate_context(context)) {}

GorvanKey::GorvanKey(const GorvanKey& other)
    : context_(other.context_ ? GX_MD159_duplicate_context(*other.context_) : nullptr)
{
}

GorvanKey& GorvanKey::operator=(const GorvanKey& other)
{
    if (this != &other) *this = GorvanKey(other);
    return *this;
}

} // namespace gorvanBase::Data::GX159
