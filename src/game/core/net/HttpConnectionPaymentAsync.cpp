#include "game/core/net/HttpConnectionPaymentAsync.h"

#include "framework/core/crypto/RB159.h"
#include "game/core/json/kemoJsonLoader.h"
#include "game/core/net/HttpManager.h"
#include "game/core/settings/GorvanKeyKemo.h"

#include <cstdlib>
#include <optional>

namespace {

constexpr size_t kPiece = 8192;
constexpr int kNoAnswer = -1;
constexpr int kUnreadable = -3;

std::string errorText(int code)
{
    return "{ error: code=" + std::to_string(code) + "}";
}

/// A server may also speak plainly, for example when it refuses.
std::optional<std::string> decipher(const std::string& answer)
{
    if (answer.size() > HttpConnectionPaymentAsync::kLongestAnswer) return std::nullopt;
    if (HttpConnector::isBlank(answer)) return ""; // heard, and that is all
    kemoJson::kemoJsonLoader envelope;
    if (!envelope.set_json(answer)) return std::nullopt;
    const std::string data = envelope.read_value("data");
    if (data == "null" || data == "false") return data;
    if (data == kemoJson::kemoJsonLoader::kParseError) return answer;
    return gorvanBase::Data::RB159(*GorvanKeyKemo::getNetworkKey()).decodeText(data);
}

} // namespace

int HttpConnectionPaymentAsync::errorCode(const std::string& text)
{
    return std::atoi(text.substr(text.find('=') + 1).c_str());
}

void HttpConnectionPaymentAsync::connect(int id, XWHttpConnector::Method method, const std::string& url,
                                         const std::string& body, Reply reply)
{
    auto request = HttpManager::makeBareRequest(url, method);
    request->setRequestHeader("User-Agent", HttpManager::getUserAgent());
    request->setRequestBody(body);
    request->setBufferSize(kPiece);

    const auto connector = XWHttpConnector::create(url, method);
    connector->setLongestBody(kLongestAnswer);
    connector->setAsyncCallback([id, reply](XWHttpResponse& response) {
        if (response.statusCode != 200) return reply(id, errorText(response.statusCode), false);
        const auto text = decipher(response.body);
        reply(id, text.value_or(errorText(kUnreadable)), text.has_value());
    });
    connector->setAsyncErrorCallback([id, reply](const XWHttpError& error) {
        reply(id, errorText(error.type == XWHttpError::kSocket ? kNoAnswer : kUnreadable), false);
    });
    connector->connect(std::move(request));
}
