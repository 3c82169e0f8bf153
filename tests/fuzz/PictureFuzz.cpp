#include "engine/files/image.h"

/// Any file gives a picture or nothing.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size)
{
    const engine::Image picture = engine::Image::decode(engine::Bytes(data, data + size));
    if (picture.byteCount() != size_t(picture.width()) * size_t(picture.height()) * 4) __builtin_trap();
    return 0;
}
