#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace gorvanBase::Database {

/// The queries of an SQL script, in which empty lines stand between them and lines that begin with "--" are
/// comments. The lines of a query are joined without anything between them.
class GXDatabaseContainer {
public:
    /// False when the text holds no query.
    bool addString(std::string_view text);
    bool addFile(const std::string& path);
    void clear() { queries_.clear(); }

    const std::vector<std::string>& queries() const { return queries_; }

private:
    std::vector<std::string> queries_;
};

} // namespace gorvanBase::Database
