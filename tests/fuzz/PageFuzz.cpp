#include "host/overlay/HtmlPage.h"
#include "tests/fuzz/OneFile.h"

/// Any page can be shown, and its links looked for.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size)
{
    const OneFile noAssets(data, size);
    const std::string html(reinterpret_cast<const char*>(data), size);
    const host::HtmlPage page(html, {320, 480}, [](const std::string&) { return nullptr; });
    for (float y = 10; y < 480; y += 40)
        page.linkAt({100, y});
    return 0;
}
