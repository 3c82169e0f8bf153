/*
 * Answers questions about one value of a Tree, known by the tree's address and a node number, so
 * the tree must outlive it. Without a tree it stands for no value: the tests are false, the
 * conversions give their fallback and the lookups give none again, so calls can be chained without
 * checks between them. Numbers are kept as text and converted anew at each call.
 */
#include "framework/core/json/ValueMediator.h"

#include "framework/core/json/Tree.h"

#include <charconv>
#include <optional>

namespace gorvanBase::Data::yajlJson {

namespace {

using Kind = Tree::Kind;

/// The number that the whole text is, if it fits.
template <class Number>
std::optional<Number> parse(std::string_view text)
{
    Number number = 0;
    const char* end = text.data() + text.size();
    const auto [stop, error] = std::from_chars(text.data(), end, number);
    // The text must be used up: as int64_t, "12.5" stops at the point and "1e3" at the letter, so
    // both give nothing, as does a number out of range.
    if (error != std::errc() || stop != end) return std::nullopt;
    return number;
}

bool is(const Tree* tree, uint32_t node, Kind kind)
{
    return tree && tree->node(node).kind == kind;
}

template <class Number>
std::optional<Number> numberOf(const Tree* tree, uint32_t node)
{
    return is(tree, node, Kind::Number) ? parse<Number>(tree->text(tree->node(node))) : std::nullopt;
}

std::string textOf(const Tree* tree, uint32_t node, Kind kind, std::string_view otherwise)
{
    return std::string(is(tree, node, kind) ? tree->text(tree->node(node)) : otherwise);
}

std::string_view trimSlashes(std::string_view path)
{
    if (path.starts_with('/')) path.remove_prefix(1);
    if (path.ends_with('/')) path.remove_suffix(1);
    return path;
}

} // namespace

bool ValueMediator::isString() const
{
    return is(tree_, node_, Kind::String);
}

bool ValueMediator::isNumber() const
{
    return is(tree_, node_, Kind::Number);
}

bool ValueMediator::isObject() const
{
    return is(tree_, node_, Kind::Object);
}

bool ValueMediator::isArray() const
{
    return is(tree_, node_, Kind::Array);
}

bool ValueMediator::isBoolean() const
{
    return is(tree_, node_, Kind::True) || is(tree_, node_, Kind::False);
}

bool ValueMediator::isNULL() const
{
    // A written null is true here, a missing member false: none has no kind at all.
    return is(tree_, node_, Kind::Null);
}

bool ValueMediator::isInteger() const
{
    // 12 is both an integer and a double, so where the difference matters this is the test to make
    // first. 1e400 passes isNumber but neither of these two.
    return numberOf<int64_t>(tree_, node_).has_value();
}

bool ValueMediator::isDouble() const
{
    return numberOf<double>(tree_, node_).has_value();
}

std::string ValueMediator::asString(std::string_view otherwise) const
{
    return textOf(tree_, node_, Kind::String, otherwise);
}

std::string ValueMediator::asNumber(std::string_view otherwise) const
{
    return textOf(tree_, node_, Kind::Number, otherwise);
}

int64_t ValueMediator::asInteger(int64_t otherwise) const
{
    // Nothing is rounded: 2.5 gives the fallback, not 2.
    return numberOf<int64_t>(tree_, node_).value_or(otherwise);
}

double ValueMediator::asDouble(double otherwise) const
{
    return numberOf<double>(tree_, node_).value_or(otherwise);
}

bool ValueMediator::asBoolean(bool otherwise) const
{
    return isBoolean() ? is(tree_, node_, Kind::True) : otherwise;
}

ValueMediator ValueMediator::asObject() const
{
    return isObject() ? *this : ValueMediator();
}

ValueMediator ValueMediator::asArray() const
{
    return isArray() ? *this : ValueMediator();
}

ValueMediator ValueMediator::getValue(std::string_view path) const
{
    // One slash at either end is ignored, so "/attack_area/range/" asks for "attack_area" and then
    // for "range" in it. An empty path asks for a member with an empty name, not for this value
    // itself.
    path = trimSlashes(path);
    ValueMediator value = *this;
    for (;;) {
        const size_t end = path.find('/');
        value = value.getMember(path.substr(0, end));
        if (end == std::string_view::npos || !value) return value;
        path.remove_prefix(end + 1);
    }
}

ValueMediator ValueMediator::getMember(std::string_view name) const
{
    if (!isObject()) return {};
    // One lookup turns the name into its node number, and the row below is searched by number
    // alone. A name that no object in the text uses ends the search here.
    const std::optional<uint32_t> wanted = tree_->findName(name);
    if (!wanted) return {};
    const Tree::Node& object = tree_->node(node_);
    // Names stand at the even places, each with its value behind it. When a name occurs twice, the
    // first one wins.
    for (size_t i = 0; i < object.count; i += 2) {
        if (tree_->child(object, i) != *wanted) continue;
        const uint32_t member = tree_->child(object, i + 1);
        tree_->noteFound(member);
        return tree_->value(member);
    }
    return {};
}

ValueMediator ValueMediator::getValue(int64_t index) const
{
    // The length is 0 for all but arrays, so this also turns away objects and none.
    if (index < 0 || static_cast<size_t>(index) >= getLength()) return {};
    return tree_->value(tree_->child(tree_->node(node_), static_cast<size_t>(index)));
}

size_t ValueMediator::getLength() const
{
    return isArray() ? tree_->node(node_).count : 0;
}

size_t ValueMediator::getCount() const
{
    // A row of six nodes is three members.
    return isObject() ? tree_->node(node_).count / 2 : 0;
}

std::vector<std::string> ValueMediator::getKeys() const
{
    std::vector<std::string> keys;
    keys.reserve(getCount());
    // Names stay in the order of the text, and one that occurs twice is listed twice, so that
    // position i matches getValues.
    for (size_t i = 0; i < getCount(); ++i)
        keys.push_back(tree_->value(tree_->child(tree_->node(node_), 2 * i)).asString());
    return keys;
}

std::vector<ValueMediator> ValueMediator::getValues() const
{
    std::vector<ValueMediator> values;
    values.reserve(getCount());
    // Unlike getMember, this doesn't note the members as found, so unreadBy lists those that are
    // reached in no other way.
    for (size_t i = 0; i < getCount(); ++i)
        values.push_back(tree_->value(tree_->child(tree_->node(node_), 2 * i + 1)));
    return values;
}

} // namespace gorvanBase::Data::yajlJson
