#include "framework/core/io/BufferedReader.h"

#include <algorithm>
#include <string_view>

namespace gorvanBase::IO {

bool BufferedReader::fill()
{
    if (next_ < end_) return true;
    const int64_t count = stream_.read(block_.data(), block_.size());
    next_ = 0;
    end_ = count > 0 ? static_cast<size_t>(count) : 0;
    return end_ > 0;
}

std::string BufferedReader::read(size_t length)
{
    std::string bytes;
    while (bytes.size() < length && fill()) {
        const size_t count = std::min(length - bytes.size(), end_ - next_);
        bytes.append(block_.data() + next_, count);
        next_ += count;
    }
    return bytes;
}

BufferedReader::Line BufferedReader::readLine(size_t limit)
{
    Line line;
    while (fill()) {
        if (line.text.size() == limit) return {line.text, false};
        const std::string_view left(block_.data() + next_, std::min(limit - line.text.size(), end_ - next_));
        const size_t newline = left.find('\n');
        const std::string_view part =
            left.substr(0, newline == std::string_view::npos ? newline : newline + 1);
        line.text += part;
        next_ += part.size();
        if (newline != std::string_view::npos) break;
    }
    return line;
}

} // namespace gorvanBase::IO
