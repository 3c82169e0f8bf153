#include "framework/core/crypto/BefEnvelope.h"

#include "framework/core/codec/Checksum.h"
#include "framework/core/crypto/CipherTables.h"
#include "framework/core/util/GX_UUID.h"

#include <utility>

namespace gorvanBase::Data::BEF {

namespace {

constexpr size_t kPrefixSize = 10; // looks like the head of a gzip file; nobody reads it
constexpr size_t kHeaderSize = 16;
constexpr size_t kBlock = 16;

constexpr uint16_t kVersion = 1;
constexpr uint16_t kHeaderMark16 = 0x8000;
constexpr uint32_t kHeaderMark32 = 0x80000000;

/// Little-endian numbers at the end of a text, or anywhere in it.
void append(std::string& out, uint32_t value, int bytes)
{
    for (int i = 0; i < bytes; ++i)
        out.push_back(char(value >> 8 * i));
}

uint32_t number(std::string_view in, size_t offset, int bytes)
{
    uint32_t value = 0;
    for (int i = bytes - 1; i >= 0; --i)
        value = value << 8 | uint8_t(in[offset + i]);
    return value;
}

size_t wholeBlocks(size_t length)
{
    return (length + kBlock - 1) / kBlock * kBlock;
}

} // namespace

GXResult BEF_int_encode(const GX159::GorvanKey& key, std::string_view content, std::string& out)
{
    if (!key.isUsable()) return kEncodeFailed;
    GXUuidState random{.xorshift = GX159::tables::kEnvelopeSeed};

    std::string inner;
    append(inner, kVersion, 2);
    append(inner, kHeaderMark16, 2);
    append(inner, kHeaderMark32, 4);
    append(inner, GX_adler32(0, content.data(), content.size()), 4);
    append(inner, uint32_t(content.size()), 4);
    inner += content;
    while (inner.size() % kBlock != 0)
        inner.push_back(char(GX_uuid_gen_soviet32(random)));
    if (GX_MD144_encrypt_ex(*key.context(), inner.data(), inner.data(), inner.size()) < 0)
        return kEncodeFailed;

    std::string envelope;
    append(envelope, 0x8b1f, 2);
    append(envelope, 8, 2);
    append(envelope, 0x7fff8170, 4);
    append(envelope, 4, 1);
    append(envelope, GX_uuid_gen_soviet32(random) & 0xfe, 1);
    out = envelope + inner;
    return GX_OK;
}

GXResult BEF_int_decode(const GX159::GorvanKey& key, std::string_view envelope, std::string& out)
{
    if (envelope.size() < kPrefixSize + kHeaderSize || (envelope.size() - kPrefixSize) % kBlock != 0) {
        return kInvalidDataLength;
    }
    if (!key.isUsable()) return kDecodeFailed;
    std::string inner(envelope.substr(kPrefixSize));
    if (GX_MD144_decrypt_ex(*key.context(), inner.data(), inner.data(), inner.size()) < 0)
        return kDecodeFailed;

    if (number(inner, 0, 2) != kVersion) return kVersionInvalid;
    if (!(number(inner, 2, 2) & kHeaderMark16) || !(number(inner, 4, 4) & kHeaderMark32))
        return kInvalidHeader;
    const size_t length = number(inner, 12, 4);
    const size_t room = inner.size() - kHeaderSize;
    if (length > room) return kContentTooLong;
    if (wholeBlocks(length) != room) return kContentTooShort;

    const std::string_view content = std::string_view(inner).substr(kHeaderSize, length);
    if (GX_adler32(0, content.data(), content.size()) != number(inner, 8, 4)) return kChecksumIncorrect;
    out = content;
    return GX_OK;
}

const char* BEF_result_to_string(GXResult result)
{
    constexpr std::pair<GXResult, const char*> kNames[] = {
        {GX_OK, "BEF_RESULT_OK"},
        {kFailed, "BEF_RESULT_FAILED"},
        {kAllocFailed, "BEF_ERROR_ALLOC_FAILED"},
        {kEncodeFailed, "BEF_ERROR_ENCODE_FAILED"},
        {kDecodeFailed, "BEF_ERROR_DECODE_FAILED"},
        {kInvalidDataLength, "BEF_ERROR_INVALID_DATA_LENGTH"},
        {kChecksumIncorrect, "BEF_ERROR_CHECKSUM_INCORRECT"},
        {kVersionInvalid, "BEF_ERROR_VERSION_INVALID"},
        {kInvalidHeader, "BEF_ERROR_INVALID_HEADER"},
    };
    for (const auto& [code, name] : kNames) {
        if (code == result) return name;
    }
    return "UNKNOWN";
}

} // namespace gorvanBase::Data::BEF
