#pragma once

#include "units/team/UserDeck.h"

/// Which of the player's units may serve a team beside its members: with an ability for a member's slot, with
/// one that is imitated, or with a link skill. Nobody serves a team twice.
///
///     DeckNomination(team, cache.getCache()).createSupportNomination(position, false);
///
/// It reads the team, which must outlive it.
class DeckNomination {
public:
    using Units = std::vector<UserCardInfo>;
    using Owned = std::map<int64_t, UserCardInfo>; ///< by userCardId

    /// Null for a player without units.
    DeckNomination(const UserDeckInfo& team, const Owned* owned)
        : team_(team), link_(team.linkSkillCard.userCardId), owned_(owned)
    {
    }

    // All in the order of the player's units.

    /// Those who can lend the member an ability. `variableCheck`: for its variable slot, which takes other
    /// elements too.
    Units createSupportNomination(int position, bool variableCheck) const;
    /// Those whose ability can be copied for the member, and `current`, which is copied now.
    Units createImitateNomination(int position, int64_t current) const;
    /// Those whose link skill is of the leader's element.
    Units createLinkNomination() const;

    static bool canSupportType(const UserCardInfo& base, const UserCardInfo& candidate, bool variableCheck);
    /// Those that the capacity allows lead; among them the rare and the dear ones, and `current` before all.
    static Units sortUnitTableForAbilityImitateUnit(Units units, int32_t capacity, int64_t current);

private:
    template <class Wanted>
    Units select(const Wanted& wanted) const;

    UserDeck team_;
    int64_t link_;
    const Owned* owned_;
};
