#pragma once

#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace gorvanBase::Data::yajlJson {

class Tree;

/// One value of a parsed text, or none at all: whoever asks for a member that isn't there, or for a kind that
/// the value doesn't have, gets the default and can ask on.
///
///     const int64_t level = answer.getValue("user/level").asInteger(1);
///
/// Only points into the tree, which its Parser owns.
class ValueMediator {
public:
    ValueMediator() = default;

    explicit operator bool() const { return tree_ != nullptr; }

    bool isString() const;
    bool isNumber() const;
    bool isObject() const;
    bool isArray() const;
    bool isBoolean() const;
    bool isNULL() const;
    /// A number written with digits only that fits 64 bits; 2.0 and 1e5 aren't.
    bool isInteger() const;
    bool isDouble() const;

    std::string asString(std::string_view otherwise = {}) const;
    /// A number's text as it was written.
    std::string asNumber(std::string_view otherwise = {}) const;
    int64_t asInteger(int64_t otherwise = 0) const;
    double asDouble(double otherwise = 0) const;
    bool asBoolean(bool otherwise = false) const;
    /// The value itself when it has that kind, else none.
    ValueMediator asObject() const;
    ValueMediator asArray() const;

    /// The member at a path of keys, "user/level". The first member of a name counts. A "/" at either end of
    /// the path is ignored, so a name that holds one can't be reached.
    ValueMediator getValue(std::string_view path) const;
    ValueMediator getValue(const char* path) const { return getValue(std::string_view(path)); }
    /// The member of exactly that name, which is no path: for readers of many fields.
    ValueMediator getMember(std::string_view name) const;
    /// An array's element; none outside of it.
    ValueMediator getValue(int64_t index) const;
    ValueMediator getValue(int index) const { return getValue(int64_t{index}); }
    ValueMediator getValue(size_t index) const { return getValue(static_cast<int64_t>(index)); }

    /// The number of an array's elements.
    size_t getLength() const;
    /// The number of an object's members.
    size_t getCount() const;
    /// An object's names and its values, both in the order of the text.
    std::vector<std::string> getKeys() const;
    std::vector<ValueMediator> getValues() const;

    /// Over an array's elements: `for (ValueMediator unit : answer.getValue("units"))`.
    class Iterator;
    Iterator begin() const;
    Iterator end() const;

private:
    friend class Tree;
    ValueMediator(const Tree* tree, uint32_t node) : tree_(tree), node_(node) {}

    const Tree* tree_ = nullptr;
    uint32_t node_ = 0;
};

class ValueMediator::Iterator {
public:
    Iterator(ValueMediator array, size_t index) : array_(array), index_(index) {}
    ValueMediator operator*() const { return array_.getValue(index_); }
    Iterator& operator++()
    {
        ++index_;
        return *this;
    }
    bool operator==(const Iterator& other) const { return index_ == other.index_; }

private:
    ValueMediator array_;
    size_t index_;
};

inline ValueMediator::Iterator ValueMediator::begin() const
{
    return {*this, 0};
}

inline ValueMediator::Iterator ValueMediator::end() const
{
    return {*this, getLength()};
}

} // namespace gorvanBase::Data::yajlJson
