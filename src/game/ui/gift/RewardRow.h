#pragma once

#include "game/ui/gift/GiftUtil.h"

/// A reward in a list: its picture and its name. The row's position is the middle of its line.
///
///     put(list, RewardRow::create({.contentType = "GiftItem::Money"}, "ゴールド x3000"), {160, y});
struct RewardRow {
    static constexpr float kPictureHeight = 40;

    struct Looks {
        float pictureX = -107; ///< of its middle
        float textX = -82;     ///< where it begins
        float textWidth = 200;
        float fontSize = 13;
    };

    static engine::Ref<engine::Node> create(const GiftUtil::Gift& gift, const std::string& text);
    static engine::Ref<engine::Node> create(const GiftUtil::Gift& gift, const std::string& text,
                                            const Looks& looks);
    /// With a picture that is no gift's.
    static engine::Ref<engine::Node> create(const engine::Ref<engine::Sprite>& picture,
                                            const std::string& text, const Looks& looks);
};
