#pragma once

#include "engine/scene/layer.h"
#include "engine/sprite/sprite.h"
#include "game/ui/bar/CountBadge.h"

/// The strip of five tabs at the foot of the main screens. The bar that takes its touches is `GlobalFooter`.
///
/// One tab stands out: the place that the player is in. It leads back there, unless its own screen is shown.
class FooterView : public engine::Layer {
public:
    enum kTag { kNone = 2, kHome = 9, kUnits = 10, kQuests = 11, kGasha = 12, kMenu = 13 };
    /// Of buttons that don't answer during a lesson.
    static constexpr engine::Colour kMasked{58, 58, 58};

    /// `tab` stands out, with kNone still the last one. `shown` is the one whose own screen is shown, if any.
    static engine::Ref<FooterView> create(kTag tab, kTag shown)
    {
        return engine::make<FooterView>(tab, shown);
    }
    FooterView(kTag tab, kTag shown) : tab_(tab), shown_(shown) {}
    /// Of the strip; nothing before the first footer was made.
    static engine::Size footerSize() { return sFooterSize; }

    /// The tab under the finger, or kNone. It grows a little.
    kTag buttonTouchCheck(const engine::Touch* touch);
    /// The finger has gone.
    void letGo();

    /// The only tab that answers, for a lesson; kNone lets all of them.
    void setForceTouch(kTag tab) { forceTouch_ = tab; }
    kTag getForceTouch() const { return forceTouch_; }
    /// Darkens the others.
    void setFooterTutorialMask();

    /// The number of draws on the gacha's tab, from `FooterData`.
    void setBadgeGasha();
    void updateBadgeGasha(int32_t points);
    void removeBadges();
    CountBadge* getBadge() const { return child<CountBadge>(kBadgeTag); }
    /// Lets the gacha's tab shine when today is the last day of a campaign.
    void updateGashaImage();

protected:
    bool init() override;

private:
    struct Tab;
    enum Tag {
        kGroundTag = 1,
        kGashaAnimationTag = 6,
        kLastDayGlowTag = 8,
        kBadgeTag = 14,
    };

    void addTab(const Tab& tab);
    bool isTouchSprite(const engine::Touch* touch, kTag tab);

    static inline kTag sSelectedButton = kNone; ///< outlives the screens
    static inline engine::Size sFooterSize;

    const kTag tab_, shown_;
    kTag forceTouch_ = kNone;
};
