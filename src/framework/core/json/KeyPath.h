#pragma once

#include "framework/core/json/CXJsonValue.h"
#include "framework/core/json/Parser.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

/// JSON by key paths, "units[2].name": for small files that are read or written value by value.
namespace gorvanBase::Data {

/// "a.b[2].c" becomes "a", "b", "[2]", "c".
std::vector<std::string> split_keypath(std::string_view path);

/// The value at a path; none when it leads nowhere.
yajlJson::ValueMediator valueAt(yajlJson::ValueMediator root, std::string_view path);

class JsonLoader {
public:
    /// Forgets the values before, also when the text can't be read.
    void set_json(std::string_view text) { parser_.parse(text); }

    /// The text of a value: "true", "false", "null", "12", "2.500000" or the string itself. Nothing when the
    /// path leads nowhere, or to an object or array.
    std::optional<std::string> read_value(std::string_view path) const;

    /// Cuts the fraction off "12.000", not off "12.50".
    static std::string doubleToint(std::string number);

private:
    yajlJson::Parser parser_;
};

/// Makes the objects and arrays that its paths name. What lies at a path already is replaced.
class JsonWriter {
public:
    /// Arrays don't grow further: a value beyond is left out.
    static constexpr size_t kLongestArray = 65'535;

    void set_value_str(std::string_view path, std::string value);
    void set_value_num(std::string_view path, int32_t value);
    void set_value_bool(std::string_view path, bool value);
    void set_value_null(std::string_view path);

    /// Without spaces, members in the order of their names. "{}" before the first value.
    std::string get_jsondata() const;

private:
    void write_value(std::string_view path, const gorvanApp::util::CXJsonValue& value);

    gorvanApp::util::CXJsonValue root_;
};

} // namespace gorvanBase::Data
