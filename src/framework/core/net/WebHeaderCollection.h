#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <string_view>

namespace gorvanBase::Net {

/// Names with their values, in the order of the names, whose letters count as they are.
class WebHeaderCollection {
public:
    /// Adds the pair or replaces the value.
    void set(std::string_view name, std::string_view value);
    void clear() { values_.clear(); }

    bool containsKey(std::string_view name) const { return values_.contains(name); }
    std::string getString(std::string_view name, std::string_view otherwise = {}) const;
    int64_t getInt64(std::string_view name, int64_t otherwise = 0) const;

    /// "a=1&b=2", as a form is sent. The texts stay as they are.
    std::string getCombinedString() const;
    /// Adds a line of an answer, "Name: value". The status line is none.
    void storeCombinedHttpHeader(std::string_view line);

    size_t count() const { return values_.size(); }
    auto begin() const { return values_.begin(); }
    auto end() const { return values_.end(); }

private:
    std::map<std::string, std::string, std::less<>> values_;
};

} // namespace gorvanBase::Net
