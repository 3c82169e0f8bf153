#include "framework/core/crypto/CipherContext.h"

#include "framework/core/crypto/Schedules.h"

#include <openssl/crypto.h>

namespace gorvanBase::Data::GX159 {

CipherContext::~CipherContext()
{
    OPENSSL_cleanse(&md159, sizeof md159);
    if (md144) OPENSSL_cleanse(&*md144, sizeof *md144);
    if (md40) OPENSSL_cleanse(&*md40, sizeof *md40);
}

GXResult GX_MD159_new(std::unique_ptr<CipherContext>& out, const void* key, size_t length, uint32_t mode)
{
    out.reset();
    const std::span bytes(static_cast<const uint8_t*>(key), length);
    const int rounds = md159Rounds(length);
    if (!key || rounds == 0) return kInvalidKeyLength;

    auto context = std::make_unique<CipherContext>();
    context->md159 = md159Schedule(bytes, rounds);
    if (mode & kWithMd144) context->md144 = md144Schedule(bytes);
    if (mode & kWithMd40) context->md40 = md40State(bytes);
    out = std::move(context);
    return GX_OK;
}

std::unique_ptr<CipherContext> GX_MD159_duplicate_context(const CipherContext& context)
{
    return std::make_unique<CipherContext>(context);
}

} // namespace gorvanBase::Data::GX159
