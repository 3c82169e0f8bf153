#pragma once

/// What is left for `MenuWebCommonScene` by whoever opens it.
struct MenuWebVisit {
    static constexpr int kRegulation = 1;    ///< the terms
    static constexpr int kInvalidAction = 2; ///< what players must not do

    /// The page that the screen shows.
    static inline int sType = 0;
};
