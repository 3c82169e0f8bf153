#pragma once

#include "server/data/Json.h"

#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <string_view>

namespace server {

/// A kind of unit, of which players own copies.
struct UnitKind {
    int number = 0;
    std::string name;
    std::string element; ///< "red"
    int elementNumber = 0;
    int rarity = 0; ///< 1 to 4: N, R, SR, SSR

    // Of a unit of level 1.
    int hitPoint = 0;
    int attack = 0;
    int reach = 0;
    int tapActionRange = 0;

    int cost = 0;
    int maxLevel = 0;
    int limitBreaks = 0;
    int price = 0; ///< what a sale brings
};

/// The game's master tables: what a unit is, what help says, which stages there are. Read once, at the start.
class Tables {
public:
    /// The folder of the tables: NAME.json each.
    explicit Tables(const std::string& folder);

    /// A whole table by its file's name; no value when there is none.
    ValueMediator get(std::string_view name) const;

    /// Null for a number that no unit has.
    const UnitKind* unit(int64_t number) const;

private:
    void readUnits();

    std::map<std::string, gorvanBase::Data::yajlJson::Parser, std::less<>> tables_;
    std::map<int64_t, UnitKind> units_;
};

} // namespace server
