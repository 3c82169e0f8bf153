#include "framework/core/util/binary_burger.h"

using namespace zpl::binary_burger;

namespace {

/// Reads all entries, and the entries within them.
void readAll(std::string_view bytes, int depth)
{
    deserializer in(bytes);
    while (const auto entry = in.next()) {
        if (depth > 0 && entry->value.holdsBytes()) readAll(entry->value.bytes, depth - 1);
    }
}

} // namespace

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size)
{
    try {
        readAll({reinterpret_cast<const char*>(data), size}, 5);
    } catch (const std::bad_cast&) {
        // a value of another kind than its type says
    }
    return 0;
}
