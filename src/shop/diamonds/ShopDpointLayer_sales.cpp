// The banners of the sales that are on. Several take turns.

#include "engine/action/actions.h"
#include "engine/director/view.h"
#include "game/core/records/PersonalDatabase.h"
#include "game/core/text/fill.h"
#include "game/core/util/UtilFunc.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"
#include "shop/diamonds/ShopDpointLayer.h"

using namespace engine;

namespace {

constexpr float kSecondsEach = 5;

Ref<Sprite> createBanner(int32_t saleId)
{
    const Ref<Sprite> banner = Sprite::createOrEmpty(fill("diamondsale_banner_%04d.png", {saleId}));
    const int64_t end = PersonalDatabase::getInstance()->getDiamondSaleEndAt(saleId);
    if (end > 0)
        put(banner, KemoLabelTTF::create(UtilFunc::convertTimeWeekDay(end), {.size = 12}), {160, 17});
    return banner;
}

} // namespace

void ShopDpointLayer::showDiamondSaleBanner()
{
    removeChild(kBannersTag);
    stop<&ShopDpointLayer::scrollDiamondSaleBanner>();
    const std::vector<int32_t> sales = PersonalDatabase::getInstance()->getHeldDiamondSaleIds();
    bannerCount_ = static_cast<int>(sales.size());
    shownBanner_ = 0;

    Node* row = put(this, Node::create(), {0, kBannerFoot}, Anchor::kLowerLeft, 7, kBannersTag);
    float x = View::kCentre.x;
    for (const int32_t sale : sales) {
        put(row, createBanner(sale), {x, 0}, Anchor::kFoot);
        x += View::kDesign.width;
    }
    if (bannerCount_ > 1) every<&ShopDpointLayer::scrollDiamondSaleBanner>(kSecondsEach);
}

void ShopDpointLayer::scrollDiamondSaleBanner()
{
    constexpr float kMoveSeconds = 0.3f, kGlintSeconds = 0.8f;
    struct Glint {
        const char* picture;
        Point place;
    };
    constexpr Glint kGlints[] = {{"kasya_04.png", {20, 410}}, {"kasya_02.png", {300, 355}}};

    glintsRight_ = !glintsRight_;
    const Glint& glint = kGlints[glintsRight_];
    shownBanner_ = (shownBanner_ + 1) % bannerCount_;
    child(kBannersTag)->run(moveTo(kMoveSeconds, {-View::kDesign.width * float(shownBanner_), kBannerFoot}));
    put(this, glint.picture, glint.place, Anchor::kCentre, 9)
        ->run(sequence({delay(kGlintSeconds), removeSelf()}));
}
