#pragma once

#include "engine/sprite/sprite.h"
#include "game/core/records/SupporterInfo.h"

/// Another player and their leader on one plate. The screens add their own buttons and texts, in the plate's
/// space, and then the player's title:
///
///     Ref<Sprite> plate = PlayerPlate::createSupporter(supporter, {.pointsX = 252});
///     plate->addChild(makeDetailButton());
///     list->addItem(PlayerPlate::withHonor(plate, supporter.honor, PlayerPlate::kSupporterOverlap));
struct PlayerPlate {
    // Without a leader there is room for a coin of the screen's own.

    /// Among the friends, their requests and the search.
    static engine::Ref<engine::Sprite> createFriend(const std::string& nickname, int32_t level,
                                                    const UserCardInfo& leader);
    /// With the ranks of the friendship and what it brings. Who is no friend has only the ground for it.
    static engine::Ref<engine::Sprite> createFriendship(const std::string& nickname,
                                                        const UserCardInfo& leader,
                                                        const Friendship& friendship, const char* friendIcon,
                                                        bool isFriend = true, uint32_t coinFlags = 0);

    /// Places that differ between the list of supporters, the lesson's guest and the suggestion after a
    /// quest.
    struct SupporterLooks {
        float pointsX = 247;
        engine::Point iconPlace{127, 8};
        uint32_t coinFlags = 0; ///< of `UnitSpriteCreater`
    };
    /// In the colour of the unit's element, with the friend points that taking it brings.
    static engine::Ref<engine::Sprite> createSupporter(const SupporterInfo& supporter,
                                                       const SupporterLooks& looks);
    /// The mark of a best friend, a friend or a guest.
    static const char* friendIconOf(bool isFriend, bool isFavorite);

    // Where the leader's coin has its middle.
    static constexpr engine::Point kFriendCoin{40, 61}, kFriendshipCoin{36, 97};

    // How far a plate covers the title that hangs below it.
    static constexpr float kFriendOverlap = 13, kSupporterOverlap = 9;
    /// A row as large as both.
    static engine::Ref<engine::Sprite> withHonor(const engine::Ref<engine::Sprite>& plate,
                                                 const HonorInfo& honor, float overlap);
};
