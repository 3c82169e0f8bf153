#pragma once

#include "engine/sprite/sprite.h"
#include "game/core/records/GashaInfo.h"
#include "game/ui/button/MenuItemSpriteButton.h"

#include <memory>
#include <string>

/// A picture or button that knows the draw that it stands for.
template <class Node>
class GashaAttribute : public Node {
public:
    using Node::Node;

    std::shared_ptr<const GashaInfo> attribute; ///< null for what draws nothing
};

namespace GashaAttributeUtil {

using Sprite = GashaAttribute<engine::Sprite>;
using MenuItem = GashaAttribute<MenuItemSpriteButton>;

/// An empty one, which no finger finds, when there's no such picture.
inline engine::Ref<Sprite> createSprite(const std::string& picture,
                                        std::shared_ptr<const GashaInfo> attribute = nullptr)
{
    engine::Ref<Sprite> sprite = engine::make<Sprite>(picture);
    if (!sprite) sprite = engine::make<Sprite>();
    sprite->attribute = std::move(attribute);
    return sprite;
}

inline engine::Ref<MenuItem> createMenuItemSprite(const std::string& picture,
                                                  std::shared_ptr<const GashaInfo> attribute,
                                                  engine::Callback tapped)
{
    const engine::Ref<MenuItem> item = engine::make<MenuItem>();
    item->mSetImage(engine::Sprite::create(picture));
    item->onTap(std::move(tapped));
    item->attribute = std::move(attribute);
    return item;
}

} // namespace GashaAttributeUtil
