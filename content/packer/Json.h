#pragma once

#include <string>
#include <utility>
#include <vector>

namespace content {

/// A value read from one of the content's JSON files. Asking for what isn't there gives an empty value.
class Json {
public:
    enum class Kind { Null, Flag, Number, Text, List, Object };

    /// Reads a text; ends the program with the place of the fault, because content is written by us.
    static Json parse(const std::string& text, const std::string& fileName);
    static Json load(const std::string& path);

    Kind kind() const { return kind_; }
    explicit operator bool() const { return kind_ != Kind::Null; }

    const Json& operator[](const std::string& key) const;
    const std::vector<Json>& list() const { return list_; }
    const std::vector<std::pair<std::string, Json>>& members() const { return members_; }

    double number(double otherwise = 0) const { return kind_ == Kind::Number ? number_ : otherwise; }
    bool flag(bool otherwise = false) const { return kind_ == Kind::Flag ? number_ != 0 : otherwise; }
    std::string text(const std::string& otherwise = "") const
    {
        return kind_ == Kind::Text ? text_ : otherwise;
    }

    /// The members of `above` laid over those of this object.
    Json under(const Json& above) const;
    void set(const std::string& key, Json value);
    std::string dump() const;

    Json() = default;
    Json(double number) : kind_(Kind::Number), number_(number) {}
    explicit Json(std::vector<Json> list) : kind_(Kind::List), list_(std::move(list)) {}
    Json(std::string text) : kind_(Kind::Text), text_(std::move(text)) {}

private:
    friend struct Reader;
    Kind kind_ = Kind::Null;
    double number_ = 0;
    std::string text_;
    std::vector<Json> list_;
    std::vector<std::pair<std::string, Json>> members_;
};

} // namespace content
