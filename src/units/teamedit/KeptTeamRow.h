#pragma once

#include "engine/base/callback.h"
#include "engine/sprite/sprite.h"
#include "game/core/records/UserDeckInfo.h"

/// A sheet of paper with a kept team on it.
struct KeptTeamRow {
    static constexpr engine::Size kSize{310, 113};

    size_t number = 1;     ///< of the sheet
    bool isLocked = false; ///< nothing can be done with it
    // For the buttons, which work when there is a team.
    engine::Callback rename, forget;

    engine::Ref<engine::Sprite> create(const UserDeckInfo& team) const;
    /// The way to the shop.
    static engine::Ref<engine::Sprite> createExtension();

    static bool hasTeam(const UserDeckInfo& team) { return team.members.front().card.userCardId > 0; }
};
