/*
 * Fills a tilted list with banner pictures and turns it on a timer, by a swipe over the strip or
 * by a drag on the list itself. All turns go through execNextBanner or execPrevBanner and end in
 * didTurn, which shades the banners anew, flashes and starts the timer again. The list holds its
 * items in the order of banners_, so its index also finds the record that a tap hands to chosen_.
 */
#include "home/main/HomeBanners.h"

#include "engine/action/actions.h"
#include "engine/director/view.h"
#include "home/main/BannerTime.h"

using namespace engine;

namespace {

constexpr float kSecondsBetweenTurns = 7;
constexpr float kFlashSeconds = 0.8f;
constexpr float kTapReach = 10;
constexpr Colour kShade{102, 102, 102};
constexpr float kShadeRatio = 0.4f;

} // namespace

bool HomeBanners::init()
{
    Ref<Sprite> ground = Sprite::createOrEmpty("bnr_base.png");
    ground->setPosition(View::kCentre.x, 83);
    addChild(ground);
    // Without banners only the ground is shown, list_ stays null and no timer starts.
    if (!banners_.empty()) showBanner();
    return Node::init();
}

void HomeBanners::showBanner()
{
    Ref<BannerList> list = BannerList::create();
    list->setLine({.base = {5, 52}, .tilt = 13, .speed = 30});
    list->setContentSize({170, 70});
    list->setAnchor(0.5f, 0);
    list->setPosition(View::kCentre.x + 40, 53);
    // The count before adding is the new item's index, so the tags run 0, 1, 2 in the order of
    // banners_.
    for (const BannerInfo& banner : banners_)
        list->addItem(BannerTime::createBanner(banner, list->itemCount()));
    list->registerEventHandler(this);
    addChild(list);
    list_ = list;
    showCurrent();

    Ref<Sprite> frame = Sprite::createOrEmpty("myp_banner_base_shape.png");
    frame->setAnchor(0, 0);
    frame->setPosition(0, 55.42f);
    addChild(frame);
    every<&HomeBanners::updateBanner>(kSecondsBetweenTurns);
}

// Turning
// ----------------------------------------------------------------------------------------------------

void HomeBanners::execNextBanner()
{
    if (!list_) return;
    list_->next();
    didTurn();
}

void HomeBanners::execPrevBanner()
{
    if (!list_) return;
    list_->prev();
    didTurn();
}

/// The new banner stays for its whole time, also when a finger has brought it.
void HomeBanners::didTurn()
{
    showCurrent();
    showKasyaEffect();
    every<&HomeBanners::updateBanner>(kSecondsBetweenTurns);
}

/// The current banner shines, the others lie in the shade.
void HomeBanners::showCurrent()
{
    for (int i = 0; i < list_->itemCount(); ++i)
        if (auto* banner = as<Sprite>(list_->item(i)))
            banner->setBlendColour(kShade, i == list_->getIndex() ? 0 : kShadeRatio);
}

void HomeBanners::showKasyaEffect()
{
    // One flash at a time: turns that follow within 0.8 seconds add none, and leave the side for
    // the next one unchanged.
    if (child(kFlashTag)) return;
    Ref<Sprite> flash = Sprite::createOrEmpty(isFlashRight_ ? "kasya_04.png" : "kasya_02.png");
    flash->setPosition(isFlashRight_ ? Point{View::kDesign.width - 25, 75} : Point{100, 70});
    flash->run(sequence({delay(kFlashSeconds), removeSelf()}));
    addChild(flash, 0, kFlashTag);
    isFlashRight_ = !isFlashRight_;
}

// Fingers
// ----------------------------------------------------------------------------------------------------

bool HomeBanners::mIsInBannerArea(Point place)
{
    // The upper edge climbs to the right: at x = 100 it lies at 75 + 27 = 102, so a y of 90 is
    // inside and 110 isn't.
    return place.y < 75 + 0.27f * place.x;
}

void HomeBanners::swipe(Point start, Point end)
{
    // Equal points would pass the next test and turn the strip.
    if (start == end) return;
    // Both directions must agree with the climb of the strip. From (200, 100) to (150, 90) brings
    // the next banner; to (150, 110) does nothing.
    if (start.x >= end.x && start.y >= end.y) return execNextBanner();
    if (start.x <= end.x && start.y <= end.y) execPrevBanner();
}

void HomeBanners::bannerListTouchEnded(BannerList* list, const BannerListEventArgs& args)
{
    const Point start = args.touch->start(), end = args.touch->location();
    // Up to 10 both ways counts as no drag, and the list goes back into place. Beyond that only x
    // decides, so a drag straight up or down brings the next banner.
    if (std::abs(start.x - end.x) <= kTapReach && std::abs(start.y - end.y) <= kTapReach)
        return list->relocate();
    if (start.x >= end.x)
        execNextBanner();
    else
        execPrevBanner();
}

void HomeBanners::bannerListTouchCancelled(BannerList* list, const BannerListEventArgs&)
{
    list->relocate();
}

void HomeBanners::bannerListTouchSelected(BannerList* list, const BannerListEventArgs&)
{
    chosen_(banners_[static_cast<size_t>(list->getIndex())]);
}
