#pragma once

#include "engine/sprite/sprite.h"
#include "engine/ui/menu.h"

/// As large as its picture, and can be tapped, but isn't seen: the empty state of a check box that is drawn
/// on the ground behind it.
struct TransparentMenuImage {
    static engine::Ref<engine::MenuItem> create(const std::string& picture)
    {
        engine::Ref<engine::Sprite> unseen = engine::Sprite::createOrEmpty(picture);
        unseen->setOpacity(0);
        return engine::MenuItem::create(unseen);
    }
};
