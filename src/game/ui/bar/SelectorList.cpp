/*
 * Slides a holder with ground and content up and down inside a clipped window. At y 0 the holder
 * fills the window; at the window's height it lies wholly above and is cut off. The content is
 * hidden and interaction held from the start of each slide, and only the end of show gives both
 * back.
 */
#include "game/ui/bar/SelectorList.h"

#include "engine/action/actions.h"
#include "engine/sprite/sprite.h"
#include "framework/ui/GXListView.h"

using namespace engine;

namespace {
constexpr float kSlideSeconds = 0.2f;
}

Ref<SelectorList> SelectorList::create(Size size, Point position, const Ref<Node>& ground)
{
    Ref<SelectorList> list = make<SelectorList>();
    list->setContentSize(size);
    list->setPosition(position);
    list->setClips(true);
    list->holder_ = Node::create();
    // It starts pulled up: in a window 200 high the holder is at 200, so nothing is seen before
    // show.
    list->holder_->setPosition(0, size.height);
    list->addChild(list->holder_);
    if (ground) {
        ground->setAnchor(0, 0);
        ground->setPosition(0, 0);
        list->holder_->addChild(ground);
    } else {
        list->addPanel(size);
    }
    return list;
}

void SelectorList::addPanel(Size size)
{
    Ref<Sprite> foot = Sprite::createOrEmpty("unit_bg_pulldown_bottom.png");
    foot->setAnchor(0, 0);
    holder_->addChild(foot);
    Ref<Sprite> middle = Sprite::createOrEmpty("unit_bg_pulldown_middle.png");
    const float lower = foot->contentSize().height;
    middle->setAnchor(0, 0);
    middle->setPosition(0, lower);
    // Fills what the foot leaves: with a height of 200, a foot of 20 and a picture of 10 the scale
    // is 18.
    middle->setScaleY((size.height - lower) / std::max(1.0f, middle->contentSize().height));
    holder_->addChild(middle);
}

void SelectorList::setContent(const Ref<Node>& content)
{
    holder_->removeChild(kContentTag);
    holder_->addChild(content, 0, kContentTag);
    if (!shown_) concealContent();
}

void SelectorList::setListView(const Ref<GXListView>& list, bool moves)
{
    list->setWillMove(moves);
    setContent(list);
}

void SelectorList::concealContent()
{
    // Begins only when the content was open, so that it pairs with the one end in revealContent.
    if (std::exchange(isConcealed_, true))
        extendInteractionExclusiveControl(true, kNobody, this); // new content
    else
        beginInteractionExclusiveControl(true, kNobody, this);
    if (Node* content = holder_->child(kContentTag)) content->setVisible(false);
}

void SelectorList::revealContent()
{
    isConcealed_ = false;
    endInteractionExclusiveControl();
    if (Node* content = holder_->child(kContentTag)) content->setVisible(true);
}

void SelectorList::show()
{
    concealContent();
    shown_ = true;
    holder_->stopActions();
    holder_->run(sequence({moveTo(kSlideSeconds, {0, 0}), call(bind(this, &SelectorList::revealContent))}));
}

void SelectorList::hide()
{
    concealContent();
    shown_ = false;
    // This also drops a reveal still to come from show, which would open the content of a panel on
    // its way up.
    holder_->stopActions();
    holder_->run(moveTo(kSlideSeconds, {0, contentSize().height}));
}
