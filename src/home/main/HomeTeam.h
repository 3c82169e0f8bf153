#pragma once

#include "engine/scene/layer.h"
#include "game/core/records/UserDeckInfo.h"

#include <optional>

/// The player's team on the home screen: the leader large, in the aura of the unit's rarity, the others in
/// small frames. Without a team the frames are empty.
class HomeTeam : public engine::Node {
public:
    static engine::Ref<HomeTeam> create(std::optional<UserDeckInfo> deck)
    {
        return engine::make<HomeTeam>(std::move(deck));
    }
    explicit HomeTeam(std::optional<UserDeckInfo> deck) : deck_(std::move(deck)) {}

    /// Lets the leader say something, for a moment, over the whole of `screen`. One thing at a time.
    void mShowHukidashi(engine::Node* screen);
    /// False when the leader says nothing.
    bool endHukidashi();

protected:
    bool init() override;

private:
    enum Tag { kLeaderTag = 4, kFirstFrameTag = 8, kNameTag = 11, kLeaderMarkTag = 15 };
    static constexpr int kHukidashiTag = 16; // of the screen's child

    const UserCardInfo& member(size_t index) const { return deck_->members[index].card; }
    void showSubCharaFrame();
    void showCharacters();
    void showLeader(const UserCardInfo& leader);
    void showMember(size_t index);
    void showRarityAura(int32_t rarity);
    void showLeaderName(const std::string& name);

    std::optional<UserDeckInfo> deck_;
    engine::Weak<engine::Node> hukidashi_; ///< a child of the screen, while the leader speaks
};
