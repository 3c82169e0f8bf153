#pragma once

#include "engine/sprite/sprite.h"
#include "engine/ui/menu.h"
#include "game/core/records/GashaInfo.h"

#include <memory>
#include <string>

/// A picture or menu item that knows the draw that it stands for.
template <class Node>
class GashaAttribute : public Node {
public:
    using Node::Node;

    std::shared_ptr<const GashaInfo> attribute; ///< null for what draws nothing
};

namespace GashaAttributeUtil {

using Sprite = GashaAttribute<engine::Sprite>;
using MenuItem = GashaAttribute<engine::MenuItem>;

/// Null when there's no such picture.
inline engine::Ref<Sprite> createSprite(const std::string& picture)
{
    return engine::make<Sprite>(picture);
}

inline engine::Ref<MenuItem> createMenuItemSprite(const engine::Ref<engine::Node>& normal,
                                                  const engine::Ref<engine::Node>& selected,
                                                  engine::Callback tapped)
{
    const engine::Ref<MenuItem> item = engine::make<MenuItem>();
    item->setNormalPicture(normal);
    item->setSelectedPicture(selected);
    item->onTap(std::move(tapped));
    return item;
}

} // namespace GashaAttributeUtil
