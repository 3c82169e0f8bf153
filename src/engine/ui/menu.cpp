#include "engine/ui/menu.h"

#include "engine/director/view.h"
#include "engine/sprite/sprite.h"
#include "engine/ui/reach.h"

namespace engine {

Ref<MenuItem> MenuItem::create(const Ref<Node>& normal, const Ref<Node>& selected, const Ref<Node>& disabled)
{
    Ref<MenuItem> item = make<MenuItem>();
    item->setNormalPicture(normal);
    item->setSelectedPicture(selected);
    item->setDisabledPicture(disabled);
    return item;
}

Ref<MenuItem> MenuItem::create(const std::string& normal, const std::string& selected,
                               const std::string& disabled)
{
    const auto picture = [](const std::string& name) {
        return name.empty() ? nullptr : Sprite::create(name);
    };
    return create(picture(normal), picture(selected), picture(disabled));
}

MenuItem::MenuItem()
{
    setAnchor(0.5f, 0.5f);
}

void MenuItem::setNormalPicture(const Ref<Node>& picture)
{
    change(normal_, picture);
    setContentSize(picture ? picture->contentSize() : Size());
}

void MenuItem::setSelectedPicture(const Ref<Node>& picture)
{
    change(selectedPicture_, picture);
}

void MenuItem::setDisabledPicture(const Ref<Node>& picture)
{
    change(disabledPicture_, picture);
}

void MenuItem::change(Ref<Node>& place, const Ref<Node>& picture)
{
    const Ref<Node> old = std::exchange(place, picture);
    if (old && old != normal_ && old != selectedPicture_ && old != disabledPicture_) removeChild(old);
    if (picture && picture->parent() != this) {
        picture->setAnchor(0, 0);
        addChild(picture);
    }
    showState();
}

void MenuItem::showState()
{
    Node* shown = !enabled_ ? disabledPicture_ : selected_ ? selectedPicture_ : normal_;
    if (!shown) shown = normal_;
    for (Node* picture : {normalPicture(), selectedPicture(), disabledPicture()}) {
        if (picture) picture->setVisible(picture == shown);
    }
}

void MenuItem::setEnabled(bool enabled)
{
    enabled_ = enabled;
    showState();
}

void MenuItem::selected()
{
    selected_ = true;
    showState();
}

void MenuItem::unselected()
{
    selected_ = false;
    showState();
}

void MenuItem::activate()
{
    if (enabled_) tapped();
}

void MenuItem::setOpacity(int opacity)
{
    Node::setOpacity(opacity);
    for (Node* picture : {normalPicture(), selectedPicture(), disabledPicture()}) {
        if (picture) picture->setOpacity(opacity);
    }
}

void MenuItem::setColour(Colour colour)
{
    Node::setColour(colour);
    for (Node* picture : {normalPicture(), selectedPicture(), disabledPicture()}) {
        if (picture) picture->setColour(colour);
    }
}

Ref<ToggleItem> ToggleItem::create(const std::vector<Ref<MenuItem>>& faces)
{
    Ref<ToggleItem> item = make<ToggleItem>();
    for (const Ref<MenuItem>& face : faces) {
        if (!face) continue;
        face->setAnchor(0, 0);
        item->faces_.push_back(face);
        item->addChild(face);
    }
    item->setIndex(0);
    return item;
}

void ToggleItem::setIndex(int index)
{
    if (index < 0 || index >= static_cast<int>(faces_.size())) return;
    index_ = index;
    for (const Ref<MenuItem>& face : faces_)
        face->setVisible(face == faces_[index]);
    setContentSize(faces_[index]->contentSize());
}

void ToggleItem::setEnabled(bool enabled)
{
    MenuItem::setEnabled(enabled);
    for (const Ref<MenuItem>& face : faces_)
        face->setEnabled(enabled);
}

void ToggleItem::selected()
{
    MenuItem::selected();
    if (!faces_.empty()) faces_[index_]->selected();
}

void ToggleItem::unselected()
{
    MenuItem::unselected();
    if (!faces_.empty()) faces_[index_]->unselected();
}

void ToggleItem::activate()
{
    if (!isEnabled()) return;
    if (!faces_.empty()) setIndex((index_ + 1) % static_cast<int>(faces_.size()));
    tapped();
}

void ToggleItem::setOpacity(int opacity)
{
    MenuItem::setOpacity(opacity);
    for (const Ref<MenuItem>& face : faces_)
        face->setOpacity(opacity);
}

void ToggleItem::setColour(Colour colour)
{
    MenuItem::setColour(colour);
    for (const Ref<MenuItem>& face : faces_)
        face->setColour(colour);
}

Ref<Menu> Menu::create(const std::vector<Ref<MenuItem>>& items)
{
    Ref<Menu> menu = make<Menu>();
    for (const Ref<MenuItem>& item : items) {
        if (item) menu->addChild(item);
    }
    return menu;
}

Menu::Menu()
{
    setPosition(View::kCentre);
    setTouchMode(TouchMode::Single);
    setTouchable(true);
}

bool Menu::isFree(Touch* touch) const
{
    return enabled_ && !(touch_ && touch_->isDown()) && isReachable(*this, touch->location());
}

MenuItem* Menu::itemAt(Point finger) const
{
    MenuItem* found = nullptr;
    for (Node* child : children()) {
        MenuItem* item = as<MenuItem>(child);
        if (!item || !item->isEnabled() || !isUnder(*item, finger)) continue;
        if (isReachable(*item, finger)) found = item;
    }
    return found;
}

void Menu::track(Touch* touch, MenuItem* item)
{
    touch_ = touch;
    landedOn_ = item;
    selected_ = nullptr;
    select(item);
}

void Menu::select(MenuItem* item)
{
    if (selected_.get() == item) return;
    const Ref<MenuItem> before = std::exchange(selected_, item).get();
    if (before) before->unselected();
    if (item) item->selected();
}

void Menu::release()
{
    if (touch_) touchCancelled(touch_);
}

bool Menu::touchBegan(Touch* touch)
{
    if (!isFree(touch)) return false;
    MenuItem* item = itemAt(touch->location());
    if (!item) return false;
    track(touch, item);
    return true;
}

/// Who slides from "no" to "yes" has answered neither.
void Menu::touchMoved(Touch* touch)
{
    if (touch_ != touch) return;
    MenuItem* item = itemAt(touch->location());
    select(item == landedOn_.get() ? item : nullptr);
}

void Menu::touchEnded(Touch* touch)
{
    if (touch_ != touch) return;
    touch_ = nullptr;
    if (const Ref<MenuItem> item = selected_.get()) {
        item->unselected();
        // The item or the menu may have been hidden, disabled or taken away while the finger rested on it.
        const bool isSeen = item->parent() == this && isReachable(*item, touch->location());
        if (enabled_ && isSeen && item->isEnabled()) item->activate();
    }
}

void Menu::touchCancelled(Touch* touch)
{
    if (touch_ != touch) return;
    touch_ = nullptr;
    if (const Ref<MenuItem> item = selected_.get()) item->unselected();
}

std::string_view Menu::purposeAt(Point finger) const
{
    const MenuItem* item = enabled_ ? itemAt(finger) : nullptr;
    return item ? item->purpose() : std::string_view();
}

void Menu::setOpacity(int opacity)
{
    Layer::setOpacity(opacity);
    for (Node* child : children()) {
        if (MenuItem* item = as<MenuItem>(child)) item->setOpacity(opacity);
    }
}

void Menu::setColour(Colour colour)
{
    Layer::setColour(colour);
    for (Node* child : children()) {
        if (MenuItem* item = as<MenuItem>(child)) item->setColour(colour);
    }
}

} // namespace engine
