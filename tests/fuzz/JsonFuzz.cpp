#include "framework/core/json/CXJsonValue.h"

#include <cstdlib>

using gorvanApp::util::CXJsonValue;
namespace CXJsonUtil = gorvanApp::util::CXJsonUtil;

/// What can be read comes out the same after it was written.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size)
{
    const auto value = CXJsonUtil::jsonToCXJsonValue({reinterpret_cast<const char*>(data), size});
    if (!value) return 0;
    const auto text = value->serialize();
    const auto again = CXJsonUtil::jsonToCXJsonValue(text.value());
    if (!again || again->serialize() != text) std::abort();
    return 0;
}
