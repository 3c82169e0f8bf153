#include "server/http/Message.h"

#include <algorithm>
#include <zlib.h>

namespace server {

namespace {

char toLower(char c)
{
    return c >= 'A' && c <= 'Z' ? static_cast<char>(c + 'a' - 'A') : c;
}

std::string_view trim(std::string_view text)
{
    constexpr std::string_view kSpace = " \t\r";
    const size_t first = text.find_first_not_of(kSpace);
    if (first == std::string_view::npos) return {};
    return text.substr(first, text.find_last_not_of(kSpace) - first + 1);
}

/// Takes the part up to `end` off the text, and `end` with it.
std::string_view take(std::string_view& text, char end)
{
    const size_t length = std::min(text.find(end), text.size());
    const std::string_view part = text.substr(0, length);
    text.remove_prefix(std::min(length + 1, text.size()));
    return part;
}

std::string_view reasonOf(int status)
{
    static const std::map<int, std::string_view> kReasons = {
        {100, "Continue"},
        {200, "OK"},
        {204, "No Content"},
        {400, "Bad Request"},
        {401, "Unauthorized"},
        {403, "Forbidden"},
        {404, "Not Found"},
        {405, "Method Not Allowed"},
        {411, "Length Required"},
        {413, "Payload Too Large"},
        {418, "I'm a teapot"},
        {422, "Unprocessable Entity"},
        {426, "Upgrade Required"},
        {500, "Internal Server Error"},
        {503, "Service Unavailable"},
    };
    const auto found = kReasons.find(status);
    return found == kReasons.end() ? "Unknown" : found->second;
}

} // namespace

bool HeaderOrder::operator()(std::string_view a, std::string_view b) const
{
    return std::ranges::lexicographical_compare(a, b, {}, toLower, toLower);
}

bool isSameHeader(std::string_view a, std::string_view b)
{
    return std::ranges::equal(a, b, {}, toLower, toLower);
}

std::string_view HttpRequest::header(std::string_view name) const
{
    const auto found = headers.find(name);
    return found == headers.end() ? std::string_view() : found->second;
}

std::optional<HttpRequest> parseHead(std::string_view head)
{
    std::string_view line = trim(take(head, '\n'));
    HttpRequest request;
    request.method = take(line, ' ');
    std::string_view target = take(line, ' ');
    if (request.method.empty() || !target.starts_with('/') || !line.starts_with("HTTP/1."))
        return std::nullopt;
    request.path = take(target, '?');
    request.query = target;

    while (!head.empty()) {
        std::string_view header = trim(take(head, '\n'));
        if (header.empty()) break;
        const std::string_view name = take(header, ':');
        request.headers[std::string(name)] = trim(header);
    }
    return request;
}

std::string formatHead(const HttpResponse& response)
{
    std::string head = "HTTP/1.1 " + std::to_string(response.status) + " ";
    head += reasonOf(response.status);
    head += "\r\n";
    for (const auto& [name, value] : response.headers)
        head += name + ": " + value + "\r\n";
    return head + "\r\n";
}

std::string gzip(std::string_view bytes)
{
    constexpr int kGzipWindow = 15 + 16;
    z_stream zlib = {};
    deflateInit2(&zlib, Z_DEFAULT_COMPRESSION, Z_DEFLATED, kGzipWindow, 8, Z_DEFAULT_STRATEGY);
    std::string packed(deflateBound(&zlib, bytes.size()), '\0');
    zlib.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(bytes.data()));
    zlib.avail_in = static_cast<uInt>(bytes.size());
    zlib.next_out = reinterpret_cast<Bytef*>(packed.data());
    zlib.avail_out = static_cast<uInt>(packed.size());
    deflate(&zlib, Z_FINISH);
    packed.resize(zlib.total_out);
    deflateEnd(&zlib);
    return packed;
}

} // namespace server
