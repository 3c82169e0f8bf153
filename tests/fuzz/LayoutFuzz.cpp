#include "engine/layout/reader.h"
#include "tests/fuzz/OneFile.h"

/// Any file gives a tree or nothing.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size)
{
    const OneFile file(data, size);
    engine::LayoutReader().read(file.name());
    return 0;
}
