#include "server/api/Call.h"

#include <charconv>

namespace server {

Answer badRequest()
{
    return {400, {}};
}

Answer notFound()
{
    return {404, {}};
}

Answer refuse(const char* message)
{
    return {422, Object{{"message", message}}};
}

Answer fail(int code, std::string_view message)
{
    Answer answer = Object{{"errors", Object{{"code", code}, {"message", message}}}};
    answer.failed = true;
    return answer;
}

std::string unescape(std::string_view text)
{
    std::string plain;
    for (size_t i = 0; i < text.size(); ++i) {
        const char* const digits = text.data() + i + 1;
        uint8_t byte = 0;
        const bool escaped = text[i] == '%' && i + 2 < text.size() &&
                             std::from_chars(digits, digits + 2, byte, 16).ptr == digits + 2;
        plain += escaped ? static_cast<char>(byte) : text[i];
        if (escaped) i += 2;
    }
    return plain;
}

int64_t Call::option(std::string_view name) const
{
    const std::string text = optionText(name);
    int64_t value = 0;
    std::from_chars(text.data(), text.data() + text.size(), value);
    return value;
}

std::string Call::optionText(std::string_view name) const
{
    std::string_view rest = request.query;
    while (!rest.empty()) {
        const std::string_view pair = rest.substr(0, rest.find('&'));
        rest.remove_prefix(std::min(pair.size() + 1, rest.size()));
        if (pair.starts_with(name) && pair.substr(name.size(), 1) == "=")
            return unescape(pair.substr(name.size() + 1));
    }
    return {};
}

} // namespace server
