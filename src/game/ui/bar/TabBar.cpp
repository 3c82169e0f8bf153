/*
 * Builds each tab as a button with its off picture, and lays the on picture over it as a child.
 * choose switches between the two for all tabs, and a tap goes through tap, which chooses first
 * and then tells the listener.
 */
#include "game/ui/bar/TabBar.h"

#include "game/ui/bar/CountBadge.h"
#include "game/ui/layer/put.h"

using namespace engine;

namespace {

enum Tag { kOnTag = 1, kBadgeTag = 2 };

Ref<Sprite> createFace(const std::string& picture, const std::string& caption, const FontDefinition& looks)
{
    Ref<Sprite> face = Sprite::createOrEmpty(picture);
    if (!caption.empty())
        put(face, KemoLabelTTF::create(caption, looks), middleOf(face))
            ->shortenWidth(face->contentSize().width - 12);
    return face;
}

} // namespace

Ref<TabBar> TabBar::create(const std::vector<Tab>& tabs, int chosen, const Chosen& changed)
{
    return create(tabs, chosen, changed, {});
}

Ref<TabBar> TabBar::create(const std::vector<Tab>& tabs, int chosen, const Chosen& changed,
                           const Captions& captions)
{
    FontDefinition offLooks = captions.looks;
    offLooks.colour = captions.offColour;

    Ref<TabBar> bar = make<TabBar>();
    bar->setPosition(0, 0);
    bar->changed_ = changed;
    for (const Tab& tab : tabs) {
        Ref<MenuItem> item = MenuItem::create(createFace(tab.off, tab.caption, offLooks));
        put(item, createFace(tab.on, tab.caption, captions.looks), middleOf(item), Anchor::kCentre, 1,
            kOnTag);
        // The bar holds the items and they hold this function, so a counted reference to the bar
        // would keep it alive forever. The index is taken before the item is added: the first gets
        // 0.
        item->onTap([bar = bar.get(), index = static_cast<int>(bar->items_.size())] { bar->tap(index); });
        bar->items_.push_back(put(bar, item, tab.place));
    }
    bar->choose(chosen);
    return bar;
}

void TabBar::choose(int tab)
{
    // A number outside the tabs, such as -1, leaves all of them off.
    chosen_ = tab;
    for (int i = 0; i < std::ssize(items_); ++i) {
        items_[i]->child(kOnTag)->setVisible(i == tab);
        items_[i]->normalPicture()->setOpacity(i == tab ? 0 : 255);
    }
}

void TabBar::setCount(int tab, int32_t count)
{
    if (tab < 0 || tab >= std::ssize(items_)) return;
    MenuItem* item = items_[tab];
    item->removeChild(kBadgeTag);
    // A tab of 100 by 40 has its middle at 50, 20 and gets the badge at 88, 36.
    const Point corner = middleOf(item) * 2 - Point{12, 4};
    if (count > 0) put(item, CountBadge::create(count), corner, Anchor::kCentre, 2, kBadgeTag);
}

void TabBar::tap(int tab)
{
    if (tab == chosen_) return;
    // Done before the call, so chosen() already gives the new tab inside the function.
    choose(tab);
    if (changed_) changed_(tab);
}
