#include "framework/core/archive/BurstIndex.h"
#include "framework/core/crypto/BefEnvelope.h"
#include "framework/core/crypto/RB159.h"

#include <string>

using namespace gorvanBase::Data;

/// Reads the bytes as each of the envelopes that reach the game from outside.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size)
{
    static const GX159::GorvanKey kKey("0123456789abcdefghijklmn");
    const std::string_view bytes(reinterpret_cast<const char*>(data), size);
    std::string out;
    BEF::BEF_int_decode(kKey, bytes, out);
    RB159(kKey).decodeText(bytes);

    // The searcher can't guess a cipher, so what it finds is also put behind one.
    std::string blocks(bytes);
    blocks.resize((size + 15) / 16 * 16);
    GX_MD144_encrypt_ex(*kKey.context(), blocks.data(), blocks.data(), blocks.size());
    BEF::BEF_int_decode(kKey, "ten bytes." + blocks, out);

    const std::string identifier(36, '0');
    if (size >= 52) BurstIndex::load(bytes, bytes.substr(4, 36));
    BurstIndex::load(bytes, identifier);

    if (BEF::BEF_int_encode(kKey, bytes, out) != GX_OK) __builtin_trap();
    std::string back;
    if (BEF::BEF_int_decode(kKey, out, back) != GX_OK || back != bytes) __builtin_trap();
    return 0;
}
