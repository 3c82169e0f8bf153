/*
 * Turns JSON text into a tree of Json values and back. Parser does the reading, and Reader copies
 * its result into the tree, so nothing refers to the parser afterwards. Members are a list in the
 * order of the file and are searched from the front, so dump() keeps that order.
 */
#include "Json.h"

#include "Files.h"

#include "framework/core/json/Parser.h"

#include <array>
#include <charconv>
#include <cmath>

using gorvanBase::Data::yajlJson::Parser;
using gorvanBase::Data::yajlJson::ValueMediator;

namespace content {

namespace {

/// The shortest digits that read as the same number. A whole one has no exponent, or the game wouldn't take
/// it for an id.
std::string digitsOf(double number)
{
    constexpr double kLargestExact = 0x1p53;
    if (!std::isfinite(number)) fail("a number is too large for JSON");
    std::array<char, 32> digits;
    char *const begin = digits.data(), *const end = begin + digits.size();
    // to_chars() picks the shorter form, which is 1e+05 for 100000, so whole numbers go through an
    // integer. Up to 2^53 a double holds each of them exactly.
    if (number == std::trunc(number) && std::abs(number) <= kLargestExact)
        return std::to_string(static_cast<int64_t>(number));
    return {begin, std::to_chars(begin, end, number).ptr};
}

std::string quoted(const std::string& text)
{
    std::string all = "\"";
    for (const char sign : text) {
        if (sign == '"' || sign == '\\')
            all += {'\\', sign};
        else if (sign == '\n')
            all += "\\n";
        else if (static_cast<unsigned char>(sign) < ' ')
            all += "\\u" + hex(sign).substr(12);
        else
            all += sign;
    }
    return all + '"';
}

} // namespace

struct Reader {
    // Calls itself for elements and members. What matches none of the kinds stays Null.
    static Json read(ValueMediator value)
    {
        if (value.isString()) return Json(value.asString());
        if (value.isNumber()) return Json(value.asDouble());
        Json json;
        if (value.isBoolean()) {
            json.kind_ = Json::Kind::Flag;
            json.number_ = value.asBoolean();
        } else if (value.isArray()) {
            json.kind_ = Json::Kind::List;
            for (const ValueMediator element : value)
                json.list_.push_back(read(element));
        } else if (value.isObject()) {
            json.kind_ = Json::Kind::Object;
            const std::vector<std::string> names = value.getKeys();
            const std::vector<ValueMediator> values = value.getValues();
            for (size_t i = 0; i < names.size(); ++i)
                json.members_.emplace_back(names[i], read(values[i]));
        }
        return json;
    }
};

Json Json::parse(const std::string& text, const std::string& fileName)
{
    Parser parser;
    if (parser.parse(text) != Parser::kOk) fail(fileName + ": " + parser.getError());
    return Reader::read(parser.getRoot());
}

Json Json::load(const std::string& path)
{
    return parse(readFile(path), path);
}

const Json& Json::operator[](const std::string& key) const
{
    // One shared empty value, so a chain such as json["a"]["b"] works even when "a" is missing.
    static const Json nothing;
    for (const auto& [name, value] : members_)
        if (name == key) return value;
    return nothing;
}

void Json::set(const std::string& key, Json value)
{
    // Makes an object of an empty value, so a new Json can be filled right away. A known key keeps
    // its place in the order.
    kind_ = Kind::Object;
    for (auto& [name, old] : members_) {
        if (name == key) {
            old = std::move(value);
            return;
        }
    }
    members_.emplace_back(key, std::move(value));
}

Json Json::under(const Json& above) const
{
    // Only the top level is merged: {"a":1,"b":{"x":1}} under {"b":{"y":2}} is
    // {"a":1,"b":{"y":2}}.
    Json both = *this;
    for (const auto& [key, value] : above.members_)
        both.set(key, value);
    return both;
}

std::string Json::dump() const
{
    switch (kind_) {
    case Kind::Null: return "null";
    case Kind::Flag: return number_ ? "true" : "false";
    case Kind::Number: return digitsOf(number_);
    case Kind::Text: return quoted(text_);
    case Kind::List: {
        std::string all = "[";
        for (const Json& item : list_)
            all += (all.size() > 1 ? "," : "") + item.dump();
        return all + "]";
    }
    case Kind::Object: {
        std::string all = "{";
        for (const auto& [key, value] : members_)
            all += (all.size() > 1 ? "," : "") + quoted(key) + ":" + value.dump();
        return all + "}";
    }
    }
    return "";
}

} // namespace content
