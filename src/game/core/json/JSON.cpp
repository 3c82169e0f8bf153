#include "game/core/json/JSON.h"

#include "framework/core/crypto/RB159.h"
#include "framework/core/log/Log.h"
#include "framework/core/storage/GXStorage.h"
#include "framework/core/util/toInteger.h"

#include <algorithm>
#include <charconv>

using gorvanBase::Data::yajlJson::Generator;

namespace JSON {

namespace {

void write(Value value, Generator& out)
{
    if (value.isObject()) {
        out.openObject();
        const auto keys = value.getKeys();
        const auto values = value.getValues();
        for (size_t i = 0; i < keys.size(); ++i) {
            out.addKey(keys[i]);
            write(values[i], out);
        }
        out.closeObject();
    } else if (value.isArray()) {
        out.openArray();
        for (Value element : value)
            write(element, out);
        out.closeArray();
    } else if (value.isBoolean()) {
        out.addValue(value.asBoolean());
    } else if (value.isInteger()) {
        out.addValue(value.asInteger());
    } else if (value.isNumber()) {
        out.addValue(value.asDouble());
    } else {
        out.addValue(value.asString());
    }
}

} // namespace

std::optional<Parser> parse(std::string_view text)
{
    Parser parser;
    if (parser.parse(text) != Parser::kOk) return std::nullopt;
    return parser;
}

std::optional<Parser> parseFile(const std::string& name, const gorvanBase::Data::GX159::GorvanKey* key)
{
    auto text = gorvanBase::GXStorage::readToBuffer(name);
    if (text && key) text = gorvanBase::Data::RB159(*key).decodeText(*text);
    if (!text) return std::nullopt;
    auto json = parse(*text);
    if (!json) GX_independence_log(kLogWarning, "JSON", "%s can't be read", name.c_str());
    return json;
}

double getNumber(Value value)
{
    return value.asDouble();
}

int64_t getInteger64(Value value)
{
    // What isn't written as an integer answers with the least one, which the double gives as well.
    const int64_t number = value.asInteger(INT64_MIN);
    return number != INT64_MIN ? number : toInteger(value.asDouble());
}

uint64_t getUnsignedInteger64(Value value)
{
    // Masks with the highest bit set don't fit the signed number.
    const std::string digits = value.asNumber();
    uint64_t number = 0;
    const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), number);
    if (!digits.empty() && error == std::errc() && end == digits.data() + digits.size()) return number;
    return static_cast<uint64_t>(getInteger64(value));
}

int32_t getInteger32(Value value)
{
    return static_cast<int32_t>(getInteger64(value));
}

bool getBool(Value value, bool otherwise)
{
    return value.asBoolean(otherwise);
}

std::string getString(Value value)
{
    return value.asString();
}

bool existKey(Value object, std::string_view name)
{
    const auto keys = object.getKeys();
    return std::any_of(keys.begin(), keys.end(),
                       [&](const std::string& key) { return key.find(name) != std::string::npos; });
}

std::string serialize(Value value)
{
    if (value.getCount() == 0 && value.getLength() == 0) return {};
    Generator out;
    write(value, out);
    return out.getBuffer();
}

} // namespace JSON
