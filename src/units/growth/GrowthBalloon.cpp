#include "units/growth/GrowthBalloon.h"

#include "engine/director/view.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"
#include "units/sprite/UnitLooks.h"

#include <cmath>

using namespace engine;

namespace {

constexpr int kFrameZ = 0, kItemFrameZ = 2, kCoinZ = 3, kTextZ = 4, kMenuZ = 5;

} // namespace

Ref<GrowthBalloon> GrowthBalloon::create(const Contents& contents, float tailX)
{
    const Ref<GrowthBalloon> balloon = make<GrowthBalloon>();
    balloon->showMessage(contents);
    balloon->showMaterials(contents);
    if (contents.price) balloon->showNeedMoney(*contents.price);

    const Point lower{0, -balloon->messageHeight_};
    put(balloon.get(), contents.coin, View::kCentre + Point{-117, 101} + lower, Anchor::kCentre, kCoinZ);
    const Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create();
    put(menu, contents.button, View::kCentre + Point{0, 31} + lower);
    balloon->addChild(menu, kMenuZ);
    balloon->createFrame(tailX);
    return balloon;
}

void GrowthBalloon::showMessage(const Contents& contents)
{
    std::string text = contents.obstacles.empty() ? contents.ready : "";
    for (const std::string& obstacle : contents.obstacles)
        text += (text.empty() ? "" : "\n") + obstacle;

    const Ref<KemoLabelTTF> message = KemoLabelTTF::create(
        text, {.size = 13, .colour = contents.obstacles.empty() ? UnitLooks::kValueBlue : UnitLooks::kRed});
    message->setStroke(kWhite, KemoLabelTTF::kStrokeSize);
    put(this, message, View::kCentre + Point{0, 140}, Anchor::kTop, kTextZ);
    messageHeight_ = message->contentSize().height;
}

void GrowthBalloon::showMaterials(const Contents& contents)
{
    const MaterialButton::Looks small{
        .scale = 0.75f, .textSize = 8, .neededBelow = 28, .ownedBelow = 38, .texts = contents.amountTexts};
    constexpr float kStep = 44;
    float x = 61;
    for (const GrowthMaterial& material : contents.materials)
        put(this,
            MaterialButton::create(material, small,
                                   bind(this,
                                        [show = contents.showMaterial, item = material.item] {
                                            if (show) show(item);
                                        })),
            {x += kStep, 343 - messageHeight_}, Anchor::kCentre, kMenuZ);
}

void GrowthBalloon::showNeedMoney(const Price& price)
{
    const Point place{313, 267 - messageHeight_};
    put(this, "variable_gold.png", place, Anchor::kRight, kTextZ);
    KemoLabelTTF* gold = put(this, KemoLabelTTF::create(std::to_string(price.gold), {.size = 12}),
                             place - Point{8, 5}, Anchor::kRight, kTextZ);
    if (!price.isEnough) UnitLooks::warn(gold);
}

/// Three parts, of which the middle one is stretched.
void GrowthBalloon::createFrame(float tailX)
{
    const Point middle = View::kCentre + Point{0, 74 - messageHeight_ / 2};
    const float height = std::floor(65 + messageHeight_), half = std::floor(height / 2);
    put(this, "zyn_ui_statusenemy_frame_top.png", middle + Point{0, half + 23}, Anchor::kCentre, kFrameZ);
    put(this, "zyn_ui_statusenemy_frame_middle.png", middle, Anchor::kCentre, kFrameZ)->setScaleY(height);
    Sprite* foot = put(this, "zyn_ui_statusenemy_frame_under.png", middle - Point{0, half + 23},
                       Anchor::kCentre, kFrameZ);
    put(foot, "unit_balloon_skillinfo_0002.png", {tailX, -1}, Anchor::kCentre, 1);
    put(this, "unit_item_frame.png", View::kCentre + Point{33, 91 - messageHeight_}, Anchor::kCentre,
        kItemFrameZ);
}
