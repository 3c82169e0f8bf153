#pragma once

#include "framework/core/json/ValueMediator.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace gorvanBase::Data::yajlJson {

/// The values of one text, side by side in three blocks instead of one allocation each: texts, nodes, and for
/// each array or object the row of its children. It is built from the leaves up, as the parser closes each
/// bracket.
///
/// Each name is kept once, however many objects have a member that is called so: a list of units repeats the
/// same hundred names, and a member is found by comparing numbers.
class Tree {
public:
    enum class Kind : uint8_t { Null, False, True, Number, String, Array, Object };

    /// `begin` and `count` are a piece of the texts or a row of the children. An object's row holds name,
    /// value, name, value...
    struct Node {
        Kind kind = Kind::Null;
        uint32_t begin = 0;
        uint32_t count = 0;
    };

    const Node& node(uint32_t index) const { return nodes_[index]; }
    std::string_view text(const Node& node) const { return {texts_.data() + node.begin, node.count}; }
    uint32_t child(const Node& node, size_t index) const { return children_[node.begin + index]; }
    ValueMediator value(uint32_t node) const { return {this, node}; }
    ValueMediator root() const;

    /// The node of a member's name; nothing when no object has such a member.
    std::optional<uint32_t> findName(std::string_view name) const;

    /// For tools that look for misspelt names: the paths of all members in a text that `read` doesn't ask
    /// for, like "attack_area/area_tpye".
    static std::vector<std::string> unreadBy(void (*read)(ValueMediator root), ValueMediator root);
    void noteFound(uint32_t member) const
    {
        if (!found_.empty()) found_[member] = true;
    }

    /// Makes room for a text of that many bytes.
    void reserve(size_t bytes);
    void addLeaf(Kind kind, std::string_view text = {});
    void addName(std::string_view name);
    void open() { opened_.push_back(waiting_.size()); }
    void close(Kind kind);
    /// How many brackets are open.
    size_t depth() const { return opened_.size(); }

private:
    static constexpr uint32_t kFree = UINT32_MAX;

    void add(const Node& node);
    /// Where a name stands in the table, or would stand.
    size_t placeOf(std::string_view name) const;
    void enlargeNames();
    void listUnread(const Node& node, const std::string& path, std::vector<std::string>& list) const;

    std::string texts_;
    std::vector<Node> nodes_;
    std::vector<uint32_t> children_;
    std::vector<uint32_t> names_; // a hash table of their nodes, never more than half full
    size_t nameCount_ = 0;
    mutable std::vector<bool> found_; // by node; empty but for unreadBy

    std::vector<uint32_t> waiting_; // nodes whose array or object is still open
    std::vector<size_t> opened_;    // where each open one begins in waiting_
};

} // namespace gorvanBase::Data::yajlJson
