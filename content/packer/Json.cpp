#include "Json.h"

#include "Files.h"

#include <yajl/yajl_tree.h>

#include <array>
#include <charconv>
#include <cmath>
#include <cstdlib>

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
    static Json read(yajl_val value)
    {
        Json json;
        if (YAJL_IS_STRING(value)) {
            json = Json(std::string(YAJL_GET_STRING(value)));
        } else if (YAJL_IS_NUMBER(value)) {
            json = Json(std::atof(YAJL_GET_NUMBER(value)));
        } else if (YAJL_IS_TRUE(value) || YAJL_IS_FALSE(value)) {
            json.kind_ = Json::Kind::Flag;
            json.number_ = YAJL_IS_TRUE(value);
        } else if (YAJL_IS_ARRAY(value)) {
            json.kind_ = Json::Kind::List;
            for (size_t i = 0; i < YAJL_GET_ARRAY(value)->len; ++i)
                json.list_.push_back(read(YAJL_GET_ARRAY(value)->values[i]));
        } else if (YAJL_IS_OBJECT(value)) {
            json.kind_ = Json::Kind::Object;
            for (size_t i = 0; i < YAJL_GET_OBJECT(value)->len; ++i)
                json.members_.emplace_back(YAJL_GET_OBJECT(value)->keys[i],
                                           read(YAJL_GET_OBJECT(value)->values[i]));
        }
        return json;
    }
};

Json Json::parse(const std::string& text, const std::string& fileName)
{
    char fault[512] = "";
    yajl_val tree = yajl_tree_parse(text.c_str(), fault, sizeof fault);
    if (!tree) {
        fail(fileName + ": " + fault);
    }
    Json json = Reader::read(tree);
    yajl_tree_free(tree);
    return json;
}

Json Json::load(const std::string& path)
{
    return parse(readFile(path), path);
}

const Json& Json::operator[](const std::string& key) const
{
    static const Json nothing;
    for (const auto& [name, value] : members_)
        if (name == key) return value;
    return nothing;
}

void Json::set(const std::string& key, Json value)
{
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
