/*
 * Builds the sprites and animation players that the battle's views put on their nodes. The three
 * playing functions differ in the number of runs they pass to play() and in what happens at the
 * end. play() applies the Showing and attaches the player to its parent.
 */
#include "battle/view/Pictures.h"

using namespace engine;

namespace Zyn {

namespace {

GXSSPlayerKemo& play(Node& parent, const std::string& file, int times, const Showing& how)
{
    Ref<GXSSPlayerKemo> player = GXSSPlayerKemo::create(file, times, how.change);
    player->setPosition(how.at);
    player->setScale(how.scale);
    // The delay comes in frames: 30 become half a second.
    if (how.delay > 0) player->setDelayPlay(seconds(how.delay));
    parent.addChild(player, how.z, how.tag);
    return *player;
}

} // namespace

Ref<Sprite> picture(const std::string& name)
{
    return Sprite::createOrEmpty(name);
}

Ref<Sprite> picture(const std::string& name, Point position, Point anchor)
{
    Ref<Sprite> sprite = picture(name);
    sprite->setAnchor(anchor);
    sprite->setPosition(position);
    return sprite;
}

GXSSPlayerKemo& playOnce(Node& parent, const std::string& file, const Showing& how)
{
    GXSSPlayerKemo& player = play(parent, file, 1, how);
    // The player releases itself at its end, so the caller must not keep the reference beyond
    // that.
    player.setCallbackForEndOfAnimation(GXSSPlayerKemo::autoReleaseCallBack);
    return player;
}

GXSSPlayerKemo& playAndStay(Node& parent, const std::string& file, const Showing& how)
{
    return play(parent, file, 1, how);
}

GXSSPlayerKemo& playEndlessly(Node& parent, const std::string& file, const Showing& how)
{
    // A count of 0 stands for no end.
    return play(parent, file, 0, how);
}

void replay(GXSSPlayer& player)
{
    player.head();
    player.play();
    // An ended player may have had its updates stopped, as SelectCharaEffect does with its
    // ripples.
    player.startUpdate();
}

Point centreOf(const Node& node)
{
    return Rect({}, node.contentSize()).centre();
}

} // namespace Zyn
