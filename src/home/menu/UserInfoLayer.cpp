#include "home/menu/UserInfoLayer.h"

#include "game/core/text/fill.h"
#include "game/ui/layer/HonorLayer.h"
#include "game/ui/layer/put.h"
#include "units/sprite/UnitSpriteCreater.h"

using namespace engine;

Ref<UserInfoLayer> UserInfoLayer::create(const UserInfoScene::MydataInfo& user, const Taps& taps)
{
    Ref<UserInfoLayer> layer = make<UserInfoLayer>();
    layer->initialize("UserInfoLayer.ccbi");
    layer->setPosition(5, 110);

    constexpr float kCommentWidth = 270;
    const auto write = [&](int tag, const std::string& text) {
        if (KemoLabelTTF* label = layer->getLabelByTag(tag)) label->setText(text);
    };
    write(kUserCodeTag, user.code);
    write(kRankTag, fill("%3d", {user.level}));
    write(kNicknameTag, user.nickname);
    write(kCommentTag, user.comment);
    if (KemoLabelTTF* comment = layer->getLabelByTag(kCommentTag)) comment->setBox({kCommentWidth, 0});
    layer->setLeaderCardSprite(user.leader);
    layer->setHonor(user.honor);
    layer->showEditButtons(taps, !user.honors.empty());
    return layer;
}

void UserInfoLayer::setLeaderCardSprite(const UserCardInfo& leader)
{
    Sprite* place = clearPlace(kLeaderTag);
    if (!place || leader.cardId == 0) return;
    const Size size = place->contentSize();
    fitWidth(put(place, UnitSpriteCreater::createLevelThumbnail(leader, UnitSpriteCreater::kElement),
                 {size.width / 2, size.height}, Anchor::kTop),
             size.width);
}

void UserInfoLayer::setHonor(const HonorInfo& honor)
{
    if (Sprite* place = clearPlace(kHonorTag)) put(place, HonorLayer::create(honor), {}, Anchor::kLowerLeft);
}

void UserInfoLayer::showEditButtons(const Taps& taps, bool ownsTitles)
{
    setupMenuItemSpriteButton(taps.nickname, kEditNicknameTag, kEditNicknameTag);
    setupMenuItemSpriteButton(taps.comment, kEditCommentTag, kEditCommentTag);
    if (ownsTitles)
        setupMenuItemSpriteButton(taps.honor, kEditHonorTag, kEditHonorTag);
    else if (Sprite* button = getSpriteByTag(kEditHonorTag))
        button->setTexture("btn_edit_02_off.png");
}
