/*
 * Writes and reads a layout as raw `PageMark` bytes, each followed by its text, so writer and
 * reader must agree on the struct's memory layout.
 */
#include "host/overlay/PageMark.h"

#include <cstring>

namespace host {

bool PageMark::take(std::string_view& layout, PageMark& mark, std::string_view& text)
{
    if (layout.size() < sizeof mark) return false;
    std::memcpy(&mark, layout.data(), sizeof mark);
    layout.remove_prefix(sizeof mark);
    // Checked first, as `substr` would silently shorten the text.
    if (mark.textLength > layout.size()) return false;
    text = layout.substr(0, mark.textLength);
    layout.remove_prefix(mark.textLength);
    return true;
}

void PageMark::add(std::string& layout, std::string_view withText) const
{
    PageMark mark = *this;
    mark.textLength = static_cast<uint32_t>(withText.size());
    layout.append(reinterpret_cast<const char*>(&mark), sizeof mark).append(withText);
}

} // namespace host
