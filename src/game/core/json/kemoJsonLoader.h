#pragma once

#include "game/core/json/JSON.h"

#include <string>
#include <string_view>

namespace kemoJson {

/// Reads single values out of a JSON text by their paths, as kemoJsonWriter puts them in:
///
///     kemoJsonLoader answer;
///     answer.set_json(text);
///     const std::string name = answer.read_value("decks[0].card_1.name");
class kemoJsonLoader {
public:
    /// What a path gives that leads to no value, or to a whole object or array.
    static constexpr const char* kParseError = "parseerror";

    /// False, and the text before stays, when this is no JSON. Only an object has paths.
    bool set_json(std::string_view text);
    /// Strings as they are, numbers as they were written but for a fraction of zeros, "true", "false",
    /// "null".
    std::string read_value(std::string_view path) const;

private:
    JSON::Parser parser_;
};

} // namespace kemoJson
