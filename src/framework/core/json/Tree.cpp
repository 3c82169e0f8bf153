/*
 * Stores a parsed text as numbered nodes, children before their parents. Nodes wait in waiting_
 * until close moves those since the matching open into a row of children_; the new array or object
 * then waits in their place. Names go through a hash table, so equal names share one node number.
 * Once the tree is built, reading changes only found_, which is in use while unreadBy runs.
 */
#include "framework/core/json/Tree.h"

#include "framework/core/util/SecretHash.h"

#include <algorithm>

namespace gorvanBase::Data::yajlJson {

ValueMediator Tree::root() const
{
    // The outermost value is finished last: "[1,2]" gives nodes 0 and 1 for the numbers and 2 for
    // the array.
    return nodes_.empty() ? ValueMediator() : value(static_cast<uint32_t>(nodes_.size() - 1));
}

std::vector<std::string> Tree::unreadBy(void (*read)(ValueMediator root), ValueMediator root)
{
    const Tree& tree = *root.tree_;
    // Giving found_ a size switches noteFound on, and clearing it switches it off again. The root
    // must be a value, not none, as its tree is needed here.
    tree.found_.assign(tree.nodes_.size(), false);
    read(root);
    std::vector<std::string> unread;
    tree.listUnread(tree.nodes_[root.node_], "", unread);
    tree.found_.clear();
    return unread;
}

void Tree::listUnread(const Node& node, const std::string& path, std::vector<std::string>& list) const
{
    // Elements go by the array's own path, without an index, so the same path can be listed once
    // for each element.
    if (node.kind == Kind::Array)
        for (size_t i = 0; i < node.count; ++i)
            listUnread(nodes_[child(node, i)], path, list);
    if (node.kind != Kind::Object) return;
    for (size_t i = 0; i < node.count; i += 2) {
        const std::string name = path + std::string(text(nodes_[child(node, i)]));
        const uint32_t member = child(node, i + 1);
        if (!found_[member])
            list.push_back(name);
        else
            listUnread(nodes_[member], name + "/", list);
    }
}

void Tree::reserve(size_t bytes)
{
    // Repeated names and quotes leave much of it unused; what counts is not to copy while it grows.
    texts_.reserve(bytes);
    nodes_.reserve(bytes / 8);
    children_.reserve(bytes / 8);
}

void Tree::addLeaf(Kind kind, std::string_view text)
{
    add({kind, static_cast<uint32_t>(texts_.size()), static_cast<uint32_t>(text.size())});
    texts_.append(text);
}

void Tree::addName(std::string_view name)
{
    // Comes before the search because growing changes the places. The table doubles at 32 names in
    // 64 places, so placeOf always meets a free one and stops.
    if (2 * nameCount_ >= names_.size()) enlargeNames();
    uint32_t& place = names_[placeOf(name)];
    if (place != kFree) return waiting_.push_back(place);
    // This is the number that addLeaf gives the next node, so nothing may be added in between.
    place = static_cast<uint32_t>(nodes_.size());
    ++nameCount_;
    addLeaf(Kind::String, name);
}

std::optional<uint32_t> Tree::findName(std::string_view name) const
{
    const uint32_t place = names_.empty() ? kFree : names_[placeOf(name)];
    return place != kFree ? std::optional(place) : std::nullopt;
}

size_t Tree::placeOf(std::string_view name) const
{
    const size_t last = names_.size() - 1; // the size is a power of 2
    size_t place = secretHash(name) & last;
    // A taken place sends the search to the next one, and from the end to the start: in a table of
    // 64, 63 leads to 64 & 63 = 0.
    while (names_[place] != kFree && text(nodes_[names_[place]]) != name)
        place = (place + 1) & last;
    return place;
}

void Tree::enlargeNames()
{
    constexpr size_t kFirstSize = 64;
    std::vector<uint32_t> names(std::max(kFirstSize, 2 * names_.size()), kFree);
    // Swapped before the names are entered again, because placeOf searches names_.
    names_.swap(names);
    for (const uint32_t name : names) {
        if (name != kFree) names_[placeOf(text(nodes_[name]))] = name;
    }
}

void Tree::close(Kind kind)
{
    const auto first = waiting_.begin() + static_cast<std::ptrdiff_t>(opened_.back());
    opened_.pop_back();
    const Node node = {kind, static_cast<uint32_t>(children_.size()),
                       static_cast<uint32_t>(waiting_.end() - first)};
    children_.insert(children_.end(), first, waiting_.end());
    // Must come before add, which puts the new node into waiting_ as a child of the bracket around
    // it.
    waiting_.erase(first, waiting_.end());
    add(node);
}

void Tree::add(const Node& node)
{
    waiting_.push_back(static_cast<uint32_t>(nodes_.size()));
    nodes_.push_back(node);
}

} // namespace gorvanBase::Data::yajlJson
