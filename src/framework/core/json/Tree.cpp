#include "framework/core/json/Tree.h"

namespace gorvanBase::Data::yajlJson {

ValueMediator Tree::root() const
{
    return nodes_.empty() ? ValueMediator() : value(static_cast<uint32_t>(nodes_.size() - 1));
}

void Tree::reserve(size_t bytes)
{
    // Names and quotes leave some of it unused; what counts is not to copy while it grows.
    texts_.reserve(bytes);
    nodes_.reserve(bytes / 8);
    children_.reserve(bytes / 8);
}

void Tree::addLeaf(Kind kind, std::string_view text)
{
    add({kind, static_cast<uint32_t>(texts_.size()), static_cast<uint32_t>(text.size())});
    texts_.append(text);
}

void Tree::close(Kind kind)
{
    const auto first = waiting_.begin() + static_cast<std::ptrdiff_t>(opened_.back());
    opened_.pop_back();
    const Node node = {kind, static_cast<uint32_t>(children_.size()),
                       static_cast<uint32_t>(waiting_.end() - first)};
    children_.insert(children_.end(), first, waiting_.end());
    waiting_.erase(first, waiting_.end());
    add(node);
}

void Tree::add(const Node& node)
{
    waiting_.push_back(static_cast<uint32_t>(nodes_.size()));
    nodes_.push_back(node);
}

} // namespace gorvanBase::Data::yajlJson
