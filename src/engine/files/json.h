#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

namespace engine {

/// What a JSON file says: a value, or a tree of them. Asking for what isn't there gives an empty value, so a
/// reader can name a whole path and a fallback at its end:
///
///     float life = file["particles"]["life"].number(1);
class Json {
public:
    using Items = std::vector<Json>;
    using Members = std::vector<std::pair<std::string, Json>>;

    Json() = default;
    explicit Json(bool value) : value_(value) {}
    explicit Json(double value) : value_(value) {}
    explicit Json(std::string value) : value_(std::move(value)) {}
    explicit Json(Items value) : value_(std::move(value)) {}
    explicit Json(Members value) : value_(std::move(value)) {}

    /// Nothing when the text isn't one whole JSON value; `error` then says why.
    static std::optional<Json> parse(std::string_view text, std::string* error = nullptr);

    /// No value, or the value null.
    bool isNull() const { return std::holds_alternative<std::monostate>(value_); }
    bool isBool() const { return std::holds_alternative<bool>(value_); }
    bool isNumber() const { return std::holds_alternative<double>(value_); }
    bool isText() const { return std::holds_alternative<std::string>(value_); }
    bool isArray() const { return std::holds_alternative<Items>(value_); }
    bool isObject() const { return std::holds_alternative<Members>(value_); }

    bool truth(bool fallback = false) const { return get<bool>(fallback); }
    float number(float fallback = 0) const { return static_cast<float>(get<double>(fallback)); }
    /// Saturates.
    int integer(int fallback = 0) const;
    std::string text(std::string fallback = {}) const { return get<std::string>(std::move(fallback)); }

    /// In file order; empty when this is no array or no object.
    const Items& items() const;
    const Members& members() const;
    const Json& operator[](size_t index) const;
    const Json& operator[](std::string_view name) const;

private:
    friend struct JsonBuilder;

    template <class T>
    T get(T fallback) const
    {
        const T* value = std::get_if<T>(&value_);
        return value ? *value : std::move(fallback);
    }

    std::variant<std::monostate, bool, double, std::string, Items, Members> value_;
};

} // namespace engine
