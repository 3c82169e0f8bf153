/*
 * Pads bytes with zeros to whole 16-byte blocks, enciphers them in place and turns them into text;
 * decoding goes the other way.
 */
#include "framework/core/crypto/RB159.h"

#include "framework/core/codec/TextCodec.h"

#include <algorithm>

namespace gorvanBase::Data {

namespace {
constexpr size_t kBlock = 16;
}

std::optional<std::string> RB159::encode(std::string_view bytes) const
{
    if (!key_.isUsable()) return std::nullopt;
    // At least one zero follows the text.
    std::string blocks(bytes);
    // 15 bytes become 16, but 16 become 32 and none become 16.
    blocks.resize((bytes.size() + kBlock) / kBlock * kBlock);
    if (GX_MD159_encrypt_ex(*key_.context(), blocks.data(), blocks.data(), blocks.size()) < 0)
        return std::nullopt;
    return GX_rb64_encode(blocks);
}

std::optional<std::string> RB159::decode(std::string_view text) const
{
    if (!key_.isUsable()) return std::nullopt;
    std::string blocks = GX_rb64_decode(text);
    if (blocks.empty()) return std::nullopt;
    blocks.resize((blocks.size() + kBlock - 1) / kBlock * kBlock);
    if (GX_MD159_decrypt_ex(*key_.context(), blocks.data(), blocks.data(), blocks.size()) < 0)
        return std::nullopt;
    return blocks;
}

std::optional<std::string> RB159::decodeText(std::string_view text) const
{
    auto bytes = decode(text);
    // Without a zero, find gives npos and the minimum keeps the full length. Bytes with a zero
    // among them come back cut short, so they need decode.
    if (bytes) bytes->resize(std::min(bytes->find('\0'), bytes->size()));
    return bytes;
}

} // namespace gorvanBase::Data
