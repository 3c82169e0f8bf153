#include "game/ui/bar/FooterView.h"

#include "engine/director/view.h"
#include "framework/animation/GXSSPlayerKemo.h"
#include "game/core/util/UtilFunc.h"
#include "game/ui/bar/CountBadge.h"
#include "game/ui/bar/FooterData.h"

using namespace engine;

/// In their order from the left.
struct FooterView::Tab {
    kTag tag;
    int animationTag;
    const char* picture;
    const char* animation; ///< while it stands out
};

namespace {

constexpr FooterView::kTag kFirst = FooterView::kHome;
constexpr int kCount = 5;
constexpr float kTabWidth = View::kDesign.width / kCount;

constexpr const char* kGashaPicture = "mypage_footer_tap_gasha_0000.png";
constexpr const char* kGashaPictureOn = "mypage_footer_tap_gasha_0001.png";
constexpr const char* kLastDay = "mypage_footer_tap_gasha_lastday_anime.ssd";
constexpr const char* kLastDayOn = "mypage_footer_tap_gasha_lastday_active_anime.ssd";
constexpr const char* kLastDayGlow = "mypage_footer_tap_gasha_lastday_active_blur_anime.ssd";

void addAnimation(Node* parent, const char* name, Point place, int tag)
{
    Ref<GXSSPlayerKemo> animation = GXSSPlayerKemo::create(name, 0);
    animation->setPosition(place);
    parent->addChild(animation, 2, tag);
}

} // namespace

bool FooterView::init()
{
    static constexpr Tab kTabs[kCount] = {
        {kHome, 3, "mypage_footer_tap_maypage_0000.png", "mypage_footer_tap_maypage_anime_1.ssd"},
        {kUnits, 4, "mypage_footer_tap_unit_0000.png", "mypage_footer_tap_unit_anime_1.ssd"},
        {kQuests, 5, "mypage_footer_tap_quest_0000.png", "mypage_footer_tap_quest_anime_1.ssd"},
        {kGasha, kGashaAnimationTag, kGashaPicture, "mypage_footer_tap_gasha_anime_1.ssd"},
        {kMenu, 7, "mypage_footer_tap_menu_0000.png", "mypage_footer_tap_menu_anime_1.ssd"},
    };

    if (tab_ != kNone) sSelectedButton = tab_;
    Ref<Sprite> ground = Sprite::createOrEmpty("smoke.png");
    ground->setAnchor(0, 0);
    addChild(ground, 1, kGroundTag);
    sFooterSize = ground->contentSize();
    if (UtilFunc::needsHigherBorder()) {
        Ref<Sprite> border = Sprite::createOrEmpty("global_under_interpose_full.png");
        border->setAnchor(0, 0);
        addChild(border, 1);
    }
    for (const Tab& tab : kTabs)
        addTab(tab);
    updateGashaImage();
    setBadgeGasha();
    return Layer::init();
}

void FooterView::addTab(const Tab& tab)
{
    Ref<Sprite> picture = Sprite::createOrEmpty(tab.picture);
    const Point place{(static_cast<float>(tab.tag - kFirst) + 0.5f) * kTabWidth,
                      picture->contentSize().height / 2};
    picture->setPosition(place);
    addChild(picture, 2, tab.tag);
    if (tab.tag != sSelectedButton) return;
    picture->setVisible(false);
    addAnimation(this, tab.animation, place, tab.animationTag);
}

void FooterView::updateGashaImage()
{
    auto* picture = child<Sprite>(kGasha);
    if (!picture || !FooterData::getData().isGashaLastDay()) return;
    const bool selected = sSelectedButton == kGasha;
    picture->setTexture(selected ? kGashaPictureOn : kGashaPicture);
    picture->setVisible(false);
    removeChild(kLastDayGlowTag);
    removeChild(kGashaAnimationTag);
    if (selected) addAnimation(this, kLastDayGlow, picture->position(), kLastDayGlowTag);
    addAnimation(this, selected ? kLastDayOn : kLastDay, picture->position(), kGashaAnimationTag);
}

// Touches
// ----------------------------------------------------------------------------------------------------

FooterView::kTag FooterView::buttonTouchCheck(const Touch* touch)
{
    if (forceTouch_ != kNone) return isTouchSprite(touch, forceTouch_) ? forceTouch_ : kNone;
    kTag hit = kNone;
    for (int i = 0; i < kCount; ++i)
        if (const kTag tab = kTag(kFirst + i); isTouchSprite(touch, tab)) hit = tab;
    return hit;
}

void FooterView::letGo()
{
    for (int i = 0; i < kCount; ++i)
        child(kFirst + i)->setScale(1);
}

bool FooterView::isTouchSprite(const Touch* touch, kTag tab)
{
    Node* picture = child(tab);
    if (!picture || tab == shown_) return false;
    const bool hit = Rect({}, picture->contentSize()).contains(picture->toLocal(touch->location()));
    picture->setScale(hit ? 1.05f : 1);
    return hit;
}

void FooterView::setFooterTutorialMask()
{
    for (int tag = 3; tag <= kLastDayGlowTag; ++tag)
        removeChild(tag);
    for (Node* part : children()) {
        part->setVisible(true);
        if (part->tag() != forceTouch_) part->setColour(kMasked);
    }
}

// The gacha's badge
// ------------------------------------------------------------------------------------------

void FooterView::updateBadgeGasha(int32_t points)
{
    FooterData::getData().setGashaPoint(points);
    setBadgeGasha();
}

void FooterView::removeBadges()
{
    removeChild(kBadgeTag);
}

void FooterView::setBadgeGasha()
{
    removeBadges();
    const int draws = FooterData::getData().getBadgeGashaNum();
    if (draws < 1) return;

    Ref<CountBadge> badge = CountBadge::create(draws);
    badge->setPosition(kTabWidth * 4 - 8, sFooterSize.height - 15);
    addChild(badge, 3, kBadgeTag);
}
