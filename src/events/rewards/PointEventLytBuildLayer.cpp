/*
 * Fills the parts of a loaded layout, finding each by its tag. A part that the layout lacks is
 * passed over, so one screen can work with differing layouts.
 */
#include "events/rewards/PointEventLytBuildLayer.h"

#include "framework/animation/GXSSPlayerKemo.h"
#include "game/core/util/UtilFunc.h"
#include "game/ui/layout/KemoMenuItemImage.h"

using namespace engine;

void PointEventLytBuildLayer::setText(Text text, const std::string& value)
{
    if (KemoLabelTTF* label = getLabelByTag(text)) label->setText(value);
}

bool PointEventLytBuildLayer::setPicture(Picture part, const std::string& file)
{
    Sprite* sprite = getSpriteByTag(part);
    // Checked before the texture is touched, so on false the old picture stays.
    if (!sprite || !UtilFunc::isFileExist(file)) return false;
    sprite->setTexture(file);
    return true;
}

bool PointEventLytBuildLayer::setButtonPicture(Button button, const std::string& file)
{
    auto* item = as<KemoMenuItemImage>(getNodeByTag(button));
    if (!item || !UtilFunc::isFileExist(file)) return false;
    item->setNormalPicture(Sprite::create(file));
    // Comes after the new normal picture is set, and its result is the caller's answer.
    return item->initSelectedImage();
}

void PointEventLytBuildLayer::setVisible(int part, bool isVisible)
{
    if (Node* node = getNodeByTag(part)) node->setVisible(isVisible);
}

void PointEventLytBuildLayer::showSharing(bool hasTwitter, bool hasLine)
{
    setVisible(kTweet, hasTwitter);
    setVisible(kLine, hasLine);
    // With both or neither there's nothing to centre, and the places from the layout stay. With
    // Twitter alone, `kTweet` moves to the position of `kCentreOfSharing`.
    Node* only = hasTwitter == hasLine ? nullptr : getNodeByTag(hasTwitter ? kTweet : kLine);
    const Node* centre = getNodeByTag(kCentreOfSharing);
    if (only && centre) only->setPosition(centre->position());
}

void PointEventLytBuildLayer::setGogogoEffect(const std::string& file)
{
    auto* player = as<GXSSPlayerKemo>(getNodeByTag(kGogogo));
    if (player && !file.empty()) player->setAnimation(file, 0);
}

void PointEventLytBuildLayer::showRewards(const Ref<Node>& rewards)
{
    Node* room = getNodeByTag(kRewards);
    if (!room) return;
    room->removeAllChildren();
    room->addChild(rewards);
}
