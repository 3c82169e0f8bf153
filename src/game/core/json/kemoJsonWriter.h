#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace gorvanBase::Data::yajlJson {
class Generator;
}

namespace kemoJson {

/// Builds a JSON text from values and the paths where they belong:
///
///     kemoJsonWriter body;
///     body.set_value_str("deck.name", name);
///     body.set_value_num("deck.cards[0]", id);    // {"deck":{"cards":[12],"name":"..."}}
///
/// Members come out in the order of their names. Elements that an index skips become null. A path may begin
/// with an index, for a text that is an array.
class kemoJsonWriter {
public:
    void set_value_str(std::string_view path, std::string_view text);
    void set_value_num(std::string_view path, int64_t number);
    void set_value_bool(std::string_view path, bool value);
    void set_value_null(std::string_view path);

    /// Empty while nothing has been set.
    std::string get_jsondata() const;

private:
    struct Node {
        enum class Kind { Null, Text, Number, Boolean, Object, Array };

        Kind kind = Kind::Null;
        std::string text;
        int64_t number = 0;
        std::map<std::string, Node, std::less<>> members;
        std::vector<Node> elements;
    };

    Node& at(std::string_view path);
    static void write(const Node& node, gorvanBase::Data::yajlJson::Generator& out);

    Node object_; // for paths that begin with a name; they win over
    Node array_;  // those that begin with an index
};

} // namespace kemoJson
