#include "game/ui/bar/CountBadge.h"

#include "framework/animation/GXSSPlayerKemo.h"
#include "game/core/text/fill.h"
#include "game/ui/label/KemoLabelTTF.h"

using namespace engine;

namespace {

constexpr FontDefinition kNumber{
    .size = 10, .shadow = FontDefinition::Shadow{.offset = {1.5f, -1}, .opacity = 1, .blur = 2}};

constexpr float kWidest = 22; // three figures; more are squeezed

int figures(int32_t count)
{
    return count < 10 ? 1 : count < 100 ? 2 : 3;
}

} // namespace

bool CountBadge::init()
{
    Ref<GXSSPlayerKemo> ground = GXSSPlayerKemo::create();
    addChild(ground);
    ground_ = ground;
    Ref<KemoLabelTTF> number = KemoLabelTTF::create("", kNumber);
    number->setPosition(1, 0);
    addChild(number);
    number_ = number;
    show();
    return Node::init();
}

void CountBadge::setCount(int32_t count)
{
    if (count == count_) return;
    count_ = count;
    show();
}

void CountBadge::show()
{
    ground_->setAnimation(fill("mypage_badge_0001_%d_figure_root.ssd", {figures(count_)}), 0);
    number_->setText(std::to_string(count_));
    number_->setScaleX(1);
    number_->shortenWidth(kWidest);
}

void CountBadge::restart()
{
    ground_->setFrame(0, false);
}

void CountBadge::setColour(Colour colour)
{
    Node::setColour(colour);
    ground_->setColour(colour);
    number_->setColour(colour);
}
