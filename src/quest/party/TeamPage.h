#pragma once

#include "engine/scene/layer.h"
#include "game/core/records/SupporterInfo.h"
#include "game/core/records/UserDeckInfo.h"

#include <functional>

/// A team as it would go into the quest, on a page as large as the screen: the four members with their soul
/// chips, the supporter, and the leader and link skills that would work.
class TeamPage : public engine::Layer {
public:
    using ChipTapped = std::function<void(const UserCardInfo& member)>;

    /// Without `chipTapped` the chips are only shown.
    TeamPage(const UserDeckInfo& team, const SupporterInfo& supporter, const ChipTapped& chipTapped);

    /// For a page that stands alone.
    void addLeaderBadge();
    /// Shows which places of a character battle's team are fixed, free, or not to be had.
    void mAddUnitLockMark(const UserDeckInfo& team);

private:
    void addCoin(const UserCardInfo& unit, float x);
    void addChipButton(const UserCardInfo& member, float x, const ChipTapped& tapped);
    void addFrames(bool isFriend);
    void addSkill(const SkillInfo& skill, float nameY, float textY);
    void addLine(const std::string& text, engine::Point place, float letters);

    engine::Node* middle_; // child; all places count from the middle of the screen
    engine::Node* ground_; // its child
};
