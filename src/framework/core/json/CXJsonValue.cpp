/*
 * Turns values into JSON text and parsed JSON into values, both by recursion through objects and
 * arrays. Writing passes one generator down the tree, so the text grows in document order. Reading
 * asks each parsed node for its type and fills a value made for it; one node of unknown type fails
 * the whole conversion. Only an object or an array may stand at the top in either direction.
 */
#include "framework/core/json/CXJsonValue.h"

namespace gorvanApp::util {

using gorvanBase::Data::yajlJson::Generator;
using gorvanBase::Data::yajlJson::Parser;
using gorvanBase::Data::yajlJson::ValueMediator;

std::optional<std::string> CXJsonValue::serialize() const
{
    if (!isObject() && !isArray()) return std::nullopt;
    Generator json;
    write(json);
    return json.getBuffer();
}

void CXJsonValue::write(Generator& json) const
{
    if (const auto* object = std::get_if<Object>(&value_)) {
        json.openObject();
        for (const auto& [name, member] : *object) {
            // Name and value are left out together when the member holds nothing or the generator
            // refuses the name: an empty "a" beside "b" with 1 gives {"b":1}.
            if (!member.is<std::monostate>() && json.addKey(name) == Generator::kOk) member.write(json);
        }
        json.closeObject();
    } else if (const auto* array = std::get_if<Array>(&value_)) {
        json.openArray();
        for (const CXJsonValue& element : *array)
            element.write(json);
        json.closeArray();
    } else if (isString()) {
        json.addValue(std::get<std::string>(value_));
    } else if (isInteger()) {
        json.addValue(std::get<int64_t>(value_));
    } else if (isDouble()) {
        json.addValue(std::get<double>(value_));
    } else if (isBoolean()) {
        json.addValue(std::get<bool>(value_));
    } else if (isNull()) {
        json.addValue();
    }
}

namespace CXJsonUtil {

namespace {

// Declared ahead because it and the two container functions call each other.
bool convert(ValueMediator from, CXJsonValue& to);

bool convertObject(ValueMediator from, CXJsonValue& to)
{
    const std::vector<std::string> names = from.getKeys();
    const std::vector<ValueMediator> values = from.getValues();
    CXJsonValue::Object& object = to.object();
    for (size_t i = 0; i < names.size(); ++i) {
        // Names and values belong together by index. A name that comes twice leads to the same
        // member again, so 1 and then 2 leaves 2.
        if (!convert(values[i], object[names[i]])) return false;
    }
    return true;
}

bool convertArray(ValueMediator from, CXJsonValue& to)
{
    CXJsonValue::Array& array = to.array();
    for (const ValueMediator element : from) {
        // The new element's reference is used up before the next emplace_back(), which may move
        // the elements.
        if (!convert(element, array.emplace_back())) return false;
    }
    return true;
}

bool convert(ValueMediator from, CXJsonValue& to)
{
    to.initValue(); // of a repeated name the last value counts
    if (from.isObject()) return convertObject(from, to);
    if (from.isArray()) return convertArray(from, to);
    if (from.isString())
        to.setString(from.asString());
    else if (from.isInteger())
        to.setInteger(from.asInteger());
    else if (from.isDouble())
        to.setDouble(from.asDouble());
    else if (from.isBoolean())
        to.setBoolean(from.asBoolean());
    else if (from.isNULL())
        to.setNull();
    else
        return false;
    return true;
}

} // namespace

std::optional<CXJsonValue> jsonToCXJsonValue(std::string_view text)
{
    Parser parser;
    parser.parse(text);
    return yajlToCXJsonValue(parser.getRoot().asObject());
}

std::optional<CXJsonValue> yajlToCXJsonValue(ValueMediator from)
{
    CXJsonValue value;
    // A value left half filled by a failed conversion is dropped here and never reaches the
    // caller.
    const bool converted = (from.isObject() || from.isArray()) && convert(from, value);
    return converted ? std::optional(std::move(value)) : std::nullopt;
}

bool CXJsonValueToyajl(Parser& parser, const CXJsonValue& value)
{
    // Goes through text that the parser reads anew; a value that serialize() refuses leaves the
    // parser untouched.
    const auto text = value.serialize();
    return text && parser.parse(*text) == Parser::kOk;
}

} // namespace CXJsonUtil
} // namespace gorvanApp::util
