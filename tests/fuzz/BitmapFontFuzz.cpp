#include "engine/text/picture_label.h"
#include "tests/fuzz/OneFile.h"

/// What is taken as a font can lay out a text.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size)
{
    const OneFile file(data, size);
    engine::BitmapLabel::create("01あ\n9", file.name());
    return 0;
}
