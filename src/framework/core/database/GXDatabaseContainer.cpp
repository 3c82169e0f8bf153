#include "framework/core/database/GXDatabaseContainer.h"

#include "framework/core/io/File.h"

#include <algorithm>

namespace gorvanBase::Database {

bool GXDatabaseContainer::addString(std::string_view text)
{
    const size_t before = queries_.size();
    std::string query;
    std::string_view lastBreak;
    bool mayBeComment = true; // not right after another comment
    while (!text.empty()) {
        const size_t end = std::min(text.find_first_of(std::string_view("\n\0", 2)), text.size());
        const bool isWide = end > 0 && end < text.size() && text[end] == '\n' && text[end - 1] == '\r';
        const std::string_view line = text.substr(0, isWide ? end - 1 : end);
        const std::string_view lineBreak = text.substr(line.size(), end + 1 - line.size());
        text.remove_prefix(std::min(end + 1, text.size()));

        if (mayBeComment && line.starts_with("--")) {
            mayBeComment = false;
            continue;
        }
        mayBeComment = true;
        if (line.size() > 1) query += line;
        if (line.empty() && !query.empty()) {
            queries_.push_back(query.append(lastBreak).append(lineBreak));
            query.clear();
        }
        lastBreak = lineBreak;
    }
    if (!query.empty()) queries_.push_back(query);
    return queries_.size() > before;
}

bool GXDatabaseContainer::addFile(const std::string& path)
{
    const auto text = IO::File::read(path);
    return text && addString(*text);
}

} // namespace gorvanBase::Database
