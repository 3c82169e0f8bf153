#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <utility>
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
    explicit Json(bool value) : kind_(Kind::Bool), number_(value) {}
    explicit Json(double value) : kind_(Kind::Number), number_(value) {}
    explicit Json(std::string value) : kind_(Kind::Text), text_(std::move(value)) {}
    explicit Json(Items value) : kind_(Kind::Array), items_(std::move(value)) {}
    explicit Json(Members value) : kind_(Kind::Object), members_(std::move(value)) {}

    /// Nothing when the text isn't one whole JSON value; `error` then says why.
    static std::optional<Json> parse(std::string_view text, std::string* error = nullptr);

    /// No value, or the value null.
    bool isNull() const { return kind_ == Kind::Null; }
    bool isBool() const { return kind_ == Kind::Bool; }
    bool isNumber() const { return kind_ == Kind::Number; }
    bool isText() const { return kind_ == Kind::Text; }
    bool isArray() const { return kind_ == Kind::Array; }
    bool isObject() const { return kind_ == Kind::Object; }

    bool truth(bool fallback = false) const { return isBool() ? number_ != 0 : fallback; }
    float number(float fallback = 0) const { return isNumber() ? static_cast<float>(number_) : fallback; }
    /// Saturates.
    int integer(int fallback = 0) const;
    std::string text(std::string fallback = {}) const { return isText() ? text_ : std::move(fallback); }

    /// In file order; empty when this is no array or no object.
    const Items& items() const { return items_; }
    const Members& members() const { return members_; }
    const Json& operator[](size_t index) const;
    const Json& operator[](std::string_view name) const;

private:
    friend struct JsonBuilder;
    enum class Kind { Null, Bool, Number, Text, Array, Object };

    Kind kind_ = Kind::Null;
    double number_ = 0;
    std::string text_;
    Items items_;
    Members members_;
};

} // namespace engine
