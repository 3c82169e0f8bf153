#include "framework/core/net/ModifiedRequest.h"

#include <ctime>

namespace gorvanBase::Net {

namespace {

constexpr const char* kDate = "%a, %d %b %Y %H:%M:%S GMT";

std::string dateText(int64_t seconds)
{
    const time_t time = seconds;
    tm fields = {};
    char text[64] = "";
    if (gmtime_r(&time, &fields)) std::strftime(text, sizeof text, kDate, &fields);
    return text;
}

} // namespace

std::optional<int64_t> getTimeModified(std::string_view text)
{
    const std::string whole(text);
    tm fields = {};
    const char* end = strptime(whole.c_str(), kDate, &fields);
    if (!end || *end) return std::nullopt;
    return timegm(&fields);
}

ModifiedAnswer getIfModified(WebRequest& request, int64_t since)
{
    constexpr int kOk = 200;
    if (since > 0) request.setRequestHeader("If-Modified-Since", dateText(since));
    std::optional<std::string> body = request.getResponse();
    if (!body) return {};

    ModifiedAnswer answer{.hasArrived = true};
    answer.modified = getTimeModified(request.getResponseHeader("Last-Modified")).value_or(0);
    // Some servers send the file all the same.
    const bool isOld = since > 0 && answer.modified > 0 && answer.modified <= since;
    if (request.getResponseCode() == kOk && !isOld) answer.body = std::move(body);
    return answer;
}

} // namespace gorvanBase::Net
