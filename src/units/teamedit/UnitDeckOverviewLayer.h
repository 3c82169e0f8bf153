#pragma once

#include "engine/base/callback.h"
#include "engine/scene/layer.h"
#include "game/core/records/UserDeckData.h"
#include "game/ui/button/KemoScrollMenu.h"
#include "game/ui/button/MenuItemSpriteButton.h"

#include <functional>

/// One team, on a page as large as the screen: its members with cost, soul chips and skills, and what the
/// leader and the link unit do for it. The page only tells what was tapped:
///
///     make<UnitDeckOverviewLayer>(team, Looks{.kind = kind}, Taps{.member = …});
///
/// It works inside a pager: who swipes over it presses nothing.
class UnitDeckOverviewLayer : public engine::Layer {
public:
    struct Looks {
        UserDeckData::Kind kind = UserDeckData::Kind::Normal;
        bool needsDeckChangeButton = true; ///< the arrows that point to the next pages
    };
    /// Positions count from 1, the leader. A tap that a team doesn't allow isn't told.
    struct Taps {
        std::function<void(int position)> member;
        std::function<void(int position)> skills;
        std::function<void(const UserCardInfo& member)> soulChip;
        engine::Callback link;
        engine::Callback unlock;
    };

    UnitDeckOverviewLayer(UserDeckInfo team, const Looks& looks, Taps taps);

    /// Whose coin a finger holds down; null for none.
    const UserCardInfo* heldMember() const;
    /// Shows a unit's soul chips, and takes the price of its next one.
    void updateSoulChipInformation(int64_t userCardId, int32_t lifePoint, int32_t price);

private:
    bool isOwn() const { return looks_.kind != UserDeckData::Kind::OtherPlayer; }
    bool canChange(const UserCardInfo& member) const;
    const UserDeckInfo::Member& memberAt(int position) const { return team_.members.at(position - 1); }

    void showDeck();
    void showUserCard(int position);
    void showEmptyCard(int position);
    void showDisableFrame(int position);
    void addCharacterBattleBatchMark(engine::Node* frame, const UserCardInfo& member) const;
    void addCostBadge(int position);
    void showSkillAbilityIcon(int position);
    void showSoulChip(int position);
    void showDeckChangeButton();

    void showLeaderSkill();
    void showLinkSkill();
    void showTowerBattleLockParts();

    /// A tag that is a position marks a member's coin.
    MenuItemSpriteButton* addButton(const engine::Ref<engine::Node>& image, engine::Point place,
                                    const engine::Callback& tapped, int tag = engine::kNoTag);

    UserDeckInfo team_;
    Looks looks_;
    Taps taps_;
    KemoScrollMenu* buttons_; // child
};
