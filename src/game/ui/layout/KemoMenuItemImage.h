#pragma once

#include "engine/sprite/sprite.h"
#include "engine/ui/menu.h"

/// A button of a layout file that needs no second picture: pressed, it shows the first one darker.
class KemoMenuItemImage : public engine::MenuItem {
public:
    static engine::Ref<KemoMenuItemImage> create() { return engine::make<KemoMenuItemImage>(); }

    /// False when it shows no picture.
    bool initSelectedImage()
    {
        const auto* normal = engine::as<engine::Sprite>(normalPicture());
        if (!normal || !normal->texture()) return false;
        engine::Ref<engine::Sprite> pressed = engine::Sprite::create(normal->frame());
        pressed->setColour({128, 128, 128});
        setSelectedPicture(pressed);
        return true;
    }
};
