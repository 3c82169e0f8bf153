#include "host/overlay/HtmlPage.h"
#include "tests/fuzz/OneFile.h"

/// Any page is shown or refused, and whatever its layout comes to can be looked at.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size)
{
    constexpr engine::Size kView = {320, 480};
    const OneFile noAssets(data, size);
    const std::string bytes(reinterpret_cast<const char*>(data), size);
    static host::PageLayouter layouter;
    for (const std::string& layout : {layouter.layOut(bytes, kView, {}).value_or(""), bytes}) {
        const host::HtmlPage page(layout, kView, {});
        for (float y = 10; y < 480; y += 40)
            page.linkAt({100, y});
    }
    return 0;
}
