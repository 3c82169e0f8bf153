#include "game/ui/gift/RewardRow.h"

#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"

using namespace engine;

Ref<Node> RewardRow::create(const GiftUtil::Gift& gift, const std::string& text)
{
    return create(gift, text, {});
}

Ref<Node> RewardRow::create(const GiftUtil::Gift& gift, const std::string& text, const Looks& looks)
{
    return create(GiftUtil::getGiftImage(gift), text, looks);
}

Ref<Node> RewardRow::create(const Ref<Sprite>& picture, const std::string& text, const Looks& looks)
{
    Ref<Node> row = Node::create();
    if (put(row, picture, {looks.pictureX, 0})) fitHeight(picture, kPictureHeight);
    KemoLabelTTF* name = put(row, KemoLabelTTF::create(text, {.size = looks.fontSize, .align = Align::Left}),
                             {looks.textX, 0}, Anchor::kLeft);
    if (name->contentSize().width > looks.textWidth) name->setBox({looks.textWidth, 0});
    name->shortenHeight(kPictureHeight);
    return row;
}
