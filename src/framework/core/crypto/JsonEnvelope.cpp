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

std::optional<std::string> JsonEnvelope::open(std::string_view envelope, const GX159::GorvanKey& key)
{
    yajlJson::Parser parser;
    parser.parse(envelope);
    if (!parser.getRoot().getValue("encoded").asBoolean()) return std::nullopt;
    return RB159(key).decodeText(parser.getRoot().getValue("data").asString());
}

} // namespace gorvanBase::Data
