#include "events/festival/FestivalReliefRequestDetailLayer.h"

#include "engine/director/view.h"
#include "framework/ui/GXPager.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/layer/put.h"
#include "units/sprite/UnitLooks.h"

using namespace engine;
using FestivalParts::write;

namespace {

constexpr Point kMiddle = View::kCentre;
constexpr float kRight = View::kDesign.width, kTop = View::kDesign.height;

} // namespace

FestivalReliefRequestDetailLayer::FestivalReliefRequestDetailLayer(const FestivalInfo& festival,
                                                                   uint32_t seconds,
                                                                   const Callbacks& callbacks)
{
    addGround(festival);
    addRequester();
    Sprite* clock = put(this, "festival_remainingtime.png", {kRight, 110}, Anchor::kRight, 5);
    put(clock, make<FestivalRemainingTimeCountLayer>(seconds, 11, kWhite), {23, 19}, Anchor::kLowerLeft, 5);
    addButtons(festival, callbacks);
    addBox(festival);
    mShowBanner();
}

void FestivalReliefRequestDetailLayer::addGround(const FestivalInfo& festival)
{
    constexpr Colour kGrey{166, 166, 166};
    const bool isOff = festival.isInactive;
    put(this, isOff ? "festival_bg_0004.jpg" : "festival_bg_0003.jpg", kMiddle);
    put(this, isOff ? "festival_bnr_0002.png" : "festival_bnr_0001.png", {kMiddle.x, kTop - 111},
        Anchor::kCentre, 1);
    Sprite* line = put(this, "festival_line.png", kMiddle + Point{0, 69}, Anchor::kCentre, 2);
    if (isOff)
        line->setColour(kGrey);
    else
        put(this, "festival_chara_vorn.png", {0, kMiddle.y + 15}, Anchor::kLeft, 3);
}

/// Who has asked for help: the server doesn't say yet.
void FestivalReliefRequestDetailLayer::addRequester()
{
    Sprite* panel = put(this, "festival_parts_0004.png", {kRight, kTop - 121}, Anchor::kRight, 11);
    put(panel, "festival_parts_0001.png", {0, 62}, Anchor::kCentre, 13);
    write(panel, "dummy-user", 14, {45, 52}, 12);
    put(panel, FestivalParts::createSampleCoin(), {0, 25}, Anchor::kCentre, 14);
    put(panel, UnitLooks::number("67890", 12), {55, 20}, Anchor::kUpperLeft, 12);
    put(panel, UnitLooks::number("234567", 12), {120, 20}, Anchor::kUpperLeft, 12);
}

void FestivalReliefRequestDetailLayer::addButtons(const FestivalInfo& festival, const Callbacks& callbacks)
{
    const auto relieve = MenuItemSpriteButton::create(
        festival.isInactive ? "festival_btn_0002_off.png" : "festival_btn_0003.png", callbacks.relieve);
    relieve->setEnabled(!festival.isInactive);
    relieve->setPosition(kMiddle.x, 110);
    addChild(MenuSpriteButtonKemo::create({relieve}), 6);

    const auto box = MenuItemSpriteButton::create("festival_btn_vornbox.png", callbacks.openBox);
    box->setPosition(kRight - 39, 297);
    addChild(MenuSpriteButtonKemo::create({box}), 10);
}

void FestivalReliefRequestDetailLayer::addBox(const FestivalInfo& festival)
{
    Sprite* board = put(this, "festival_activeboard.png", {202, 224}, Anchor::kCentre, 7);
    Sprite* plate =
        put(board, "festival_parts_0002.png", {80, board->contentSize().height - 20}, Anchor::kCentre, 9);
    FestivalParts::writeBoxFill(plate, festival, {135, 21});
}

void FestivalReliefRequestDetailLayer::mShowBanner()
{
    constexpr int kPages = 5;
    const Ref<GXPager> pager = GXPager::create({101, 280}, {203, 158});
    pager->setLoop(true);
    for (int page = 0; page < kPages; ++page)
        pager->addItem(Sprite::createOrEmpty("festival_vornbox_bnr_0001.png"));
    pager->buildListView();
    addChild(pager, 15);
}
