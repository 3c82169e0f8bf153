/*
 * Reads and writes JSON by paths, which split_keypath cuts into names and indexes. Reading follows
 * the steps through the parser's tree; after a step that leads nowhere, the rest lead nowhere too.
 * Writing follows them through a CXJsonValue, where stepInto makes what is missing, and then
 * replaces the value at the end. An empty path has no steps and means the root in both directions.
 */
#include "framework/core/json/KeyPath.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <cstdio>
#include <utility>

namespace gorvanBase::Data {

using gorvanApp::util::CXJsonValue;
using yajlJson::ValueMediator;

namespace {

/// The index of "[2]"; nothing for a name. One below 0 lies beyond every array.
std::optional<size_t> indexOf(std::string_view step)
{
    int64_t index = 0;
    if (!step.starts_with('[')) return std::nullopt;
    // Reading stops at the closing bracket, so "[2]" gives 2. The -1 of "[-1]" turns into the
    // largest size_t, which is over the writer's limit and which getValue gets back as -1.
    std::from_chars(step.data() + 1, step.data() + step.size(), index);
    return static_cast<size_t>(index);
}

ValueMediator memberOf(ValueMediator object, const std::string& name)
{
    // Keys and values come in the same order, so a name's position is also that of its value.
    // Whole names are compared, so a slash in one doesn't split it as it would in getValue.
    const std::vector<std::string> names = object.getKeys();
    const auto found = std::ranges::find(names, name);
    return found == names.end() ? ValueMediator()
                                : object.getValues()[static_cast<size_t>(found - names.begin())];
}

std::string describe(double number)
{
    std::array<char, 400> text; // the largest has 309 digits before the point
    // "%f" writes six decimals: 2.5 stays "2.500000", 12 goes from "12.000000" to "12", and
    // 0.0000001 comes out as "0".
    std::snprintf(text.data(), text.size(), "%f", number);
    return JsonLoader::doubleToint(text.data());
}

/// The place of a step, made when it isn't there yet; null when it can't be.
CXJsonValue* stepInto(CXJsonValue& value, const std::string& step)
{
    const auto index = indexOf(step);
    if (!index) return &value.object()[step];
    // Checked before array() is called, so that a refused index doesn't wipe a value of another
    // kind.
    if (*index >= JsonWriter::kLongestArray) return nullptr;
    CXJsonValue::Array& array = value.array();
    // Gaps get null because an empty value isn't written, which would move the later elements
    // forward. Index 2 in a new array gives null, null and the value.
    while (array.size() <= *index)
        array.emplace_back().setNull();
    return &array[*index];
}

} // namespace

std::vector<std::string> split_keypath(std::string_view path)
{
    std::vector<std::string> steps;
    while (!path.empty()) {
        const bool isIndex = path[0] == '[';
        const size_t bracket = path.find(']');
        // An unclosed "[2" is searched from its second character: from the first, the end would be
        // 0 and the loop would never move on.
        const size_t end =
            isIndex && bracket != std::string_view::npos ? bracket + 1 : path.find_first_of(".[", isIndex);
        steps.emplace_back(path.substr(0, end));
        // The last step ends at npos, which substr accepts but remove_prefix doesn't.
        path.remove_prefix(std::min(end, path.size()));
        if (path.starts_with('.')) path.remove_prefix(1);
    }
    return steps;
}

ValueMediator valueAt(ValueMediator root, std::string_view path)
{
    for (const std::string& step : split_keypath(path)) {
        const auto index = indexOf(step);
        root = index ? root.getValue(*index) : memberOf(root, step);
    }
    return root;
}

std::optional<std::string> JsonLoader::read_value(std::string_view path) const
{
    const ValueMediator value = valueAt(parser_.getRoot(), path);
    if (value.isString()) return value.asString();
    if (value.isDouble()) return describe(value.asDouble());
    if (value.isBoolean()) return value.asBoolean() ? "true" : "false";
    return value.isNULL() ? std::optional<std::string>("null") : std::nullopt;
}

std::string JsonLoader::doubleToint(std::string number)
{
    const size_t point = number.find('.');
    if (point != std::string::npos && number.find_first_not_of('0', point + 1) == std::string::npos)
        number.resize(point);
    return number;
}

void JsonWriter::set_value_str(std::string_view path, std::string value)
{
    CXJsonValue text;
    text.setString(std::move(value));
    write_value(path, text);
}

void JsonWriter::set_value_num(std::string_view path, int32_t value)
{
    CXJsonValue number;
    number.setInteger(value);
    write_value(path, number);
}

void JsonWriter::set_value_bool(std::string_view path, bool value)
{
    CXJsonValue truth;
    truth.setBoolean(value);
    write_value(path, truth);
}

void JsonWriter::set_value_null(std::string_view path)
{
    CXJsonValue null;
    null.setNull();
    write_value(path, null);
}

void JsonWriter::write_value(std::string_view path, const CXJsonValue& value)
{
    CXJsonValue* place = &root_;
    for (const std::string& step : split_keypath(path)) {
        place = stepInto(*place, step);
        if (!place) return;
    }
    *place = value;
}

std::string JsonWriter::get_jsondata() const
{
    return root_.serialize().value_or("{}");
}

} // namespace gorvanBase::Data
