#pragma once

#include "engine/sprite/sprite.h"
#include "game/core/records/UserCardInfo.h"

/// Draws a unit from head to foot, alone or before its large coin, and names those pictures for animations:
///
///     addChild(UnitSpriteCreaterLarge(unit).showFrame().getThumbnail());
class UnitSpriteCreaterLarge {
public:
    explicit UnitSpriteCreaterLarge(const UserCardInfo& unit) : unit_(unit) {}
    /// A kind of unit, as it is when it's new.
    explicit UnitSpriteCreaterLarge(const CardInfo& card);

    /// With the coin behind it and the frame before its feet.
    UnitSpriteCreaterLarge& showFrame();
    /// As large as the art; null when the unit has none.
    engine::Ref<engine::Sprite> getThumbnail() const;
    /// The ground of its rarity, as large as the screen.
    engine::Ref<engine::Sprite> getBackGround() const;

    std::string getCharacterImageFineName() const;
    std::string getCoinImageFileName() const;
    /// It shows rarity, element and limit breaks.
    std::string getRarityFrameImageFileName() const;
    // The coin as the gacha shows it: closed, turning, and from the front.
    std::string getGashaCoinLFileName() const { return withRarity("gasha_coin_l_%s.png"); }
    std::string getGashaCoinRotFileName() const { return withRarity("coin_rot_%s.png"); }
    std::string getGashaCoinRotFrontFileName() const { return withRarity("coin_front_%s.png"); }
    /// "sr"
    std::string getRarityString() const;

private:
    std::string withRarity(const char* name) const;

    UserCardInfo unit_;
    bool showsFrame_ = false;
};
