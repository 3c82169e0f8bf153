#include "framework/core/crypto/JsonEnvelope.h"

#include "framework/core/crypto/RB159.h"
#include "framework/core/json/Generator.h"
#include "framework/core/json/Parser.h"

namespace gorvanBase::Data {

std::string JsonEnvelope::close(std::string_view text, const GX159::GorvanKey& key)
{
    const std::optional<std::string> data = RB159(key).encode(text);
    if (!data) return {};

    yajlJson::Generator json;
    json.openObject();
    json.addKeyValue("data", *data);
    json.addKeyValue("encoded", true);
    json.closeObject();
    return json.getBuffer();
}

bool JsonEnvelope::isClosed(yajlJson::ValueMediator envelope)
{
    const yajlJson::ValueMediator encoded = envelope.getValue("encoded");
    if (encoded.isNumber()) return encoded.asDouble() != 0;
    const std::string text = encoded.asString();
    return encoded.asBoolean(!text.empty() && text != "0" && text != "false");
}

std::optional<std::string> JsonEnvelope::open(std::string_view envelope, const GX159::GorvanKey& key)
{
    yajlJson::Parser parser;
    parser.parse(envelope);
    if (!isClosed(parser.getRoot())) return std::nullopt;
    return RB159(key).decodeText(parser.getRoot().getValue("data").asString());
}

} // namespace gorvanBase::Data
