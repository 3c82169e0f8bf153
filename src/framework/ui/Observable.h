#pragma once

#include <cstdint>
#include <map>
#include <string>

/// What a node can tell whoever watches the game from outside, as a player script does. A node takes part by
/// deriving from one of these. They only tell: nobody plays through them.
namespace gorvanBase {

/// A node that may have to be answered before anything that is drawn below it counts.
class Covering {
public:
    virtual bool coversWhatIsBelow() const = 0;

protected:
    ~Covering() = default;
};

/// A screen that knows things which a player sees at a glance but no label spells out.
class Observable {
public:
    /// By name, like {"turn", 3}; yes and no are 1 and 0.
    using Facts = std::map<std::string, int64_t>;
    virtual Facts facts() const = 0;

protected:
    ~Observable() = default;
};

} // namespace gorvanBase
