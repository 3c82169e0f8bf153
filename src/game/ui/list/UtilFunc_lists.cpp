#include "game/ui/list/UtilFunc_lists.h"

#include "engine/director/view.h"
#include "framework/ui/ScrollBarDirector.h"

#include <algorithm>

using namespace engine;
using gorvanBase::ui::ScrollBase;

namespace {

/// Fades a scroll bar for as long as the bar lives, which holds it.
struct BarFader : Node {
    ScrollBarDirector director;
};

/// Holds the hidden pictures of a list in their places, whatever the list does.
class HiddenPictures : public Node {
public:
    HiddenPictures(const Ref<Sprite>& top, const Ref<Sprite>& bottom, float gap)
        : top_(top), bottom_(bottom), gap_(gap)
    {
        for (const Ref<Sprite>& picture : {top, bottom}) {
            if (!picture) continue;
            picture->setAnchor(0.5f, picture == top ? 0 : 1);
            addChild(picture);
        }
    }
    void onEnter() override
    {
        startUpdate();
        update(0);
    }
    void update(float) override
    {
        constexpr float kUpperEdge = 440, kLowerEdge = 50;
        const float listTop = parent()->toWorld({0, parent()->contentSize().height}).y;
        const float listFoot = parent()->toWorld({}).y;
        if (top_) place(*top_, std::min(listTop + gap_, kUpperEdge - top_->contentSize().height));
        if (bottom_) place(*bottom_, std::min(listFoot - gap_, kLowerEdge + bottom_->contentSize().height));
    }

private:
    void place(Sprite& picture, float worldY) { picture.setPosition(toLocal({View::kCentre.x, worldY})); }

    Ref<Sprite> top_, bottom_;
    float gap_;
};

} // namespace

void UtilFunc::setScrollViewConfiguration(ScrollBase* view)
{
    view->setSlideCoefficient(0.4f);
    view->setSlideFriction(0.4f);
    view->setSwipeThreshold(1);
    view->setEaseOutRate(5);
}

Ref<GXScrollBar> UtilFunc::makeGXScrollBar(GXScrollView* view)
{
    const Ref<BarFader> fader = make<BarFader>();
    Ref<GXScrollBar> bar = fader->director.makeScrollBar(view);
    view->registerEventHandler(&fader->director);
    bar->addChild(fader);
    return bar;
}

void UtilFunc::mHiddenImageInListScrollView(ScrollBase* view, const Ref<Sprite>& top,
                                            const Ref<Sprite>& bottom, float gap)
{
    view->getContainer()->addChild(make<HiddenPictures>(top, bottom, gap), -1);
}
