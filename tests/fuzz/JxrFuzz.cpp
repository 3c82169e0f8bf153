#include "framework/ui/Jxr.h"

/// Any file gives a picture or a failure, also when the library that decodes it breaks.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size)
{
    GXJxrImage picture;
    const bool failed = GX_isFailure(GX_jxr_loadFromMemory({data, size}, picture));
    const size_t length = size_t(picture.width) * size_t(picture.height) * 4;
    if (picture.pixels.size() != length || failed != (length == 0)) __builtin_trap();
    return 0;
}
