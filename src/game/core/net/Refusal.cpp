#include "game/core/net/Refusal.h"

#include "game/core/screen/Notice.h"
#include "game/core/text/fill.h"

#include <algorithm>

namespace {

constexpr const char* kGeneralText = "予期せぬエラーが発生しました。";

} // namespace

std::optional<Refusal> Refusal::in(JSON::Value answer)
{
    const JSON::Value errors = answer.getMember("errors");
    if (!errors.isObject()) return std::nullopt;
    const char* codeKey = errors.getMember("code") ? "code" : "error_code";
    return Refusal{JSON::getInteger32(errors, codeKey), JSON::getString(errors, "message")};
}

std::string Refusal::text(const Texts& texts) const
{
    auto found = std::ranges::find(texts, code, &Text::code);
    if (found == texts.end()) found = std::ranges::find(texts, kOtherCodes, &Text::code);
    if (found != texts.end() && !found->text.empty()) return fill(found->text, {code});
    return message.empty() ? kGeneralText : fill(message, {code});
}

void Refusal::tell(engine::Node* screen, const Texts& texts, const engine::Callback& read) const
{
    Notice{.message = text(texts), .answered = [read](int) { read(); }}.show(screen);
}
