#include "game/core/net/HttpConnector.h"

#include "framework/core/crypto/JsonEnvelope.h"
#include "framework/core/log/Log.h"
#include "game/core/settings/GorvanKeyKemo.h"

#include <algorithm>

using gorvanBase::Data::JsonEnvelope;

HttpResult resultOfStatus(int status)
{
    switch (status) {
    case 200: return HttpResult::Success;
    case 400: return HttpResult::BadRequest;
    case 401: return HttpResult::Unauthorized;
    case 403: return HttpResult::Forbidden;
    case 404: return HttpResult::NotFound;
    case 413: return HttpResult::TooLarge;
    case 418: return HttpResult::Message;
    case 422: return HttpResult::MessageAndWay;
    case 426: return HttpResult::Upgrade;
    case 500: return HttpResult::ServerError;
    case 503: return HttpResult::Maintenance;
    default: return HttpResult::OtherStatus;
    }
}

bool HttpConnector::isAutoRetryError() const
{
    return result == HttpResult::OtherStatus || result == HttpResult::Disconnected ||
           result == HttpResult::TimeOut;
}

bool HttpConnector::countAutoRetry()
{
    if (!isAutoRetryError() || retryCount >= kAutoRetries) return false;
    ++retryCount;
    return true;
}

std::chrono::seconds HttpConnector::getAutoRetryDelay() const
{
    return std::chrono::seconds(std::min(5 * retryCount, 10));
}

void HttpConnector::reset()
{
    result = HttpResult::None;
    status = 0;
    body.clear();
    parser_ = {};
    pause_ = nullptr;
}

bool HttpConnector::isBlank(std::string_view body)
{
    return body.find_first_not_of(" \t\r\n") == std::string_view::npos;
}

void HttpConnector::outputLogJSON(std::string_view text)
{
    if (text.size() > kLargestBody || GX_independence_log_skip(kLogTrace)) return;
    constexpr size_t kDeepest = 1024; // spaces; the log cuts off what is longer
    std::string line, open;           // brackets that aren't closed yet
    const auto endLine = [&] {
        GX_independence_log(kLogTrace, "HTTP_JSON", "%s", line.c_str());
        line.assign(std::min(2 * open.size(), kDeepest), ' ');
    };
    bool isInText = false;
    for (size_t i = 0; i < text.size(); ++i) {
        const char c = text[i];
        if (isInText && c == '\\' && i + 1 < text.size()) {
            line += text.substr(i++, 2);
            continue;
        }
        if (c == '"') isInText = !isInText;
        const bool closes = !isInText && (c == '}' || c == ']');
        if (closes && !open.empty()) open.pop_back();
        if (closes && c == '}') endLine();
        line += c;
        if (isInText) continue;
        if (c == '{' || c == '[') open += c;
        if (c == '{' || (c == ',' && open.ends_with('{'))) endLine();
    }
    endLine();
}

void HttpConnector::readBody()
{
    if (result == HttpResult::Success || result == HttpResult::MessageAndWay)
        if (auto plain = JsonEnvelope::open(body.view(), *GorvanKeyKemo::getNetworkKey())) {
            body.clear();
            body.append(plain->data(), plain->size());
        }
    if (isBlank(body.view())) body.clear();
    const bool isJson = parser_.parse(body.view()) == gorvanBase::Data::yajlJson::Parser::kOk;
    const bool isStillClosed = JsonEnvelope::isClosed(answer());
    // Else a screen would take it for an answer in which nothing stands: no team, no gifts.
    if (isSuccess() && body.length() > 0 && (!isJson || isStillClosed)) result = HttpResult::Disconnected;
}
