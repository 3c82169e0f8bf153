#pragma once

#include "framework/core/json/Generator.h"
#include "framework/core/json/Parser.h"

#include <concepts>
#include <cstddef>
#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

namespace gorvanApp::util {

/// A JSON value that owns all below it: it can be copied, kept and changed. Members stand in the order of
/// their names.
///
///     CXJsonValue::Object{{"name", "きつね"}, {"level", 12}, {"items", CXJsonValue::Array{1, 2}}}
class CXJsonValue {
public:
    using Object = std::map<std::string, CXJsonValue>;
    using Array = std::vector<CXJsonValue>;

    /// No value at all: inside an object or array it isn't written.
    CXJsonValue() = default;
    CXJsonValue(std::nullptr_t) : value_(nullptr) {}
    CXJsonValue(std::string value) : value_(std::move(value)) {}
    CXJsonValue(std::string_view value) : value_(std::string(value)) {}
    CXJsonValue(const char* value) : value_(std::string(value)) {}
    CXJsonValue(Object value) : value_(std::move(value)) {}
    CXJsonValue(Array value) : value_(std::move(value)) {}
    CXJsonValue(std::same_as<bool> auto value) : value_(value) {}
    CXJsonValue(std::floating_point auto value) : value_(static_cast<double>(value)) {}
    template <std::integral Integer>
    requires(!std::same_as<Integer, bool>) CXJsonValue(Integer value) : value_(static_cast<int64_t>(value)) {}

    void setString(std::string value) { value_ = std::move(value); }
    void setInteger(int64_t value) { value_ = value; }
    void setDouble(double value) { value_ = value; }
    void setBoolean(bool value) { value_ = value; }
    void setNull() { value_ = nullptr; }
    void setObject(Object value) { value_ = std::move(value); }
    void setArray(Array value) { value_ = std::move(value); }
    void initValue() { value_ = std::monostate(); }

    bool isString() const { return is<std::string>(); }
    bool isInteger() const { return is<int64_t>(); }
    bool isDouble() const { return is<double>(); }
    bool isBoolean() const { return is<bool>(); }
    bool isNull() const { return is<std::nullptr_t>(); }
    bool isObject() const { return is<Object>(); }
    bool isArray() const { return is<Array>(); }

    // Of another kind than asked for, the value is empty, 0 or false.
    std::string getString() const { return get<std::string>(); }
    int64_t getInteger() const { return get<int64_t>(); }
    double getDouble() const { return get<double>(); }
    bool getBoolean() const { return get<bool>(); }
    Object getObject() const { return get<Object>(); }
    Array getArray() const { return get<Array>(); }

    /// To change the members or elements in place; a value of another kind becomes an empty one of this
    /// first.
    Object& object() { return of<Object>(); }
    Array& array() { return of<Array>(); }

    /// The text without spaces; nothing for a value that isn't an object or array.
    std::optional<std::string> serialize() const;

private:
    template <class T>
    bool is() const
    {
        return std::holds_alternative<T>(value_);
    }
    template <class T>
    T get() const
    {
        return is<T>() ? std::get<T>(value_) : T();
    }
    template <class T>
    T& of()
    {
        return is<T>() ? std::get<T>(value_) : value_.template emplace<T>();
    }

    void write(gorvanBase::Data::yajlJson::Generator& json) const;

    std::variant<std::monostate, std::string, int64_t, double, bool, std::nullptr_t, Object, Array> value_;
};

namespace CXJsonUtil {

/// The value of a text whose outermost value is an object.
std::optional<CXJsonValue> jsonToCXJsonValue(std::string_view text);
/// A copy of an object or array; nothing for other values, or when a number in it is too large.
std::optional<CXJsonValue> yajlToCXJsonValue(gorvanBase::Data::yajlJson::ValueMediator value);
/// Gives the parser the value to read; false when it can't be written.
bool CXJsonValueToyajl(gorvanBase::Data::yajlJson::Parser& parser, const CXJsonValue& value);

} // namespace CXJsonUtil
} // namespace gorvanApp::util
