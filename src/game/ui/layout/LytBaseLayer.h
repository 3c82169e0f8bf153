#pragma once

#include "game/ui/button/MenuItemSpriteButton.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layout/LytCustomLayer.h"

/// The owner of a layer that was made from a layout file.
class LytBaseLayerDelegate {
public:
    virtual ~LytBaseLayerDelegate() = default;
    /// `sender` is the button; null when the layout doesn't give it to the code.
    virtual void callbackButtonPressdLyt(int tag, engine::Node* sender) = 0;
};

/// A part of a screen that stands in a layout file. Its code fills in what the file leaves open:
///
///     class ProfilePlate : public LytBaseLayer {
///         std::vector<int> setupLabelTagList() override { return {1101, 1102}; }
///     };
///
///     Ref<ProfilePlate> plate = make<ProfilePlate>();
///     plate->initialize("profile.ccbi");
///     plate->getLabelByTag(1101)->setText(user.nickname);
class LytBaseLayer : public engine::Layer, public LytCustomEventListener {
public:
    /// Null, and an empty layer, when there's no such layout.
    LytCustomLayer* initialize(const std::string& file);

    void setDelegate(LytBaseLayerDelegate* delegate) { delegate_ = delegate; }
    LytBaseLayerDelegate* getDelegate() const { return delegate_; }

    // Parts of the layout; null when it has none of that tag and kind.
    engine::Node* getNodeByTag(int tag) const { return find<engine::Node>(tag); }
    engine::Layer* getLayerByTag(int tag) const { return find<engine::Layer>(tag); }
    engine::Sprite* getSpriteByTag(int tag) const { return find<engine::Sprite>(tag); }
    KemoLabelTTF* getLabelByTag(int tag) const { return find<KemoLabelTTF>(tag); }

    /// A sprite that only keeps the place of what the code adds to it: its own picture goes. Null when there's
    /// no such sprite.
    engine::Sprite* clearPlace(int tag);
    /// Makes a sprite of the layout a button, which gets the new tag. Null when there's no such sprite.
    engine::Ref<MenuItemSpriteButton> setupMenuItemSpriteButton(const engine::Callback& tapped, int tag,
                                                                int newTag);

    void callbackButtonPressdLyt(int tag) override;

protected:
    /// Labels that get a black outline.
    virtual std::vector<int> setupLabelTagList() { return {}; }
    /// Buttons that turn darker when pressed.
    virtual std::vector<int> setupButtonTagList() { return {}; }

private:
    template <class T>
    T* find(int tag) const
    {
        return layout_ ? layout_->getObjectByTag<T>(tag) : nullptr;
    }

    engine::Ref<LytCustomLayer> layout_; // child
    LytBaseLayerDelegate* delegate_ = nullptr;
};
