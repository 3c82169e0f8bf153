#include "game/ui/gift/TicketUtil.h"

#include "game/core/text/fill.h"
#include "game/ui/sprite/ColorBlendSpriteKemo.h"

using engine::Ref;
using engine::Sprite;

std::string TicketUtil::getTicketBaseFile(int type)
{
    return fill(kFileTicketItem, {type});
}

std::string TicketUtil::getTicketBaseFileLarge(int type)
{
    return fill(kFileTicketItemLarge, {type});
}

std::string TicketUtil::getCharaFile(int number)
{
    return fill("zyn_piece_%d.png", {number});
}

Ref<Sprite> TicketUtil::createTicketItem(int title, int type)
{
    const auto ticket = Sprite::createOrEmpty(getTicketBaseFile(type));
    const auto label = ColorBlendSpriteKemo::create(fill("qst_stage_btn_title_%d.png", {title}));
    label->setScale(0.9f);
    label->setPosition(ticket->contentSize().width / 2, ticket->contentSize().height / 2);
    ticket->addChild(label);
    return ticket;
}

Ref<Sprite> TicketUtil::createTicketItemLarge(int character, int type)
{
    const auto ticket = Sprite::createOrEmpty(getTicketBaseFileLarge(type));
    ticket->setScale(0.8f);
    const auto picture = ColorBlendSpriteKemo::create(fill("zyn_popup_%d_l.png", {character}));
    picture->setScale(0.5f);
    picture->setAnchor(0.5f, 1);
    picture->setPosition(ticket->contentSize().width / 2, ticket->contentSize().height);
    ticket->addChild(picture);
    return ticket;
}
