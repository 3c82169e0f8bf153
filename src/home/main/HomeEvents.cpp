#include "home/main/HomeEvents.h"

#include "engine/action/actions.h"
#include "framework/animation/GXSSPlayerKemo.h"
#include "game/core/util/UtilFunc.h"
#include "game/ui/bar/CountBadge.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "home/main/BannerTime.h"

using namespace engine;

Ref<Node> HomeEvents::createEventButton(const EvtButtonInfo& event)
{
    Ref<Node> holder = Node::create();
    if (!event.isEvent) {
        Ref<GXSSPlayerKemo> button = GXSSPlayerKemo::create("mypage_go_to_stage_anime_1.ssd", 0);
        button->setPosition(250, 200);
        holder->addChild(button);
        return holder;
    }

    constexpr Point kPlace{250, 215};
    GXSSTextureChangeDataKemo change;
    change.mAdd("mypage_event_button_dummy.png", event.filePath);
    Ref<GXSSPlayerKemo> button = GXSSPlayerKemo::create("mypage_event_button_common_anime.ssd", 0, &change);
    button->setPosition(kPlace);
    holder->addChild(button);
    if (!button->hasAnimation()) return holder;

    if (!event.infoScheduleType) {
        Ref<Sprite> plate = Sprite::createOrEmpty("bnr_induction.png");
        plate->setPosition(kPlace - Point{20, 35});
        holder->addChild(plate);
    }
    Ref<Node> end = BannerTime::createEndTime(event.endAt);
    end->setPosition(kPlace - (event.infoScheduleType ? Point{50, 47} : Point{28, 42}));
    holder->addChild(end);
    return holder;
}

Ref<Node> HomeEvents::createBingoButton(const BingoInfo& bingo, std::function<void()> tapped)
{
    constexpr Point kPlace{49, 87};
    constexpr float kWayIn = 95;
    constexpr FontDefinition kTime{.font = "TT_NewCezanne-B", .size = 9, .align = Align::Left};

    Ref<MenuItemSpriteButton> button = MenuItemSpriteButton::create(
        bingo.current ? "mypage_bingo_button_on.png" : "mypage_bingo_button_off.png",
        Callback(std::move(tapped)));
    button->setIsRapid(true);
    if (bingo.current) button->setPosition(-1, 0);
    Ref<Node> holder = Node::create();
    holder->addChild(MenuSpriteButtonKemo::create({button}));
    if (bingo.current && bingo.breakCount > 0) {
        const Size size = button->contentSize();
        Ref<CountBadge> badge = CountBadge::create(bingo.breakCount);
        badge->setPosition(button->position() + Point{size.width / 2 - 10, size.height / 2 - 9});
        holder->addChild(badge, 1);
    }
    Ref<KemoLabelTTF> time = KemoLabelTTF::create(
        UtilFunc::convertTimeWeekDay(bingo.current ? bingo.endAt : bingo.rewardReceivableTime), kTime);
    time->setPosition(-3, -25);
    holder->addChild(time, 1);

    holder->setPosition(kPlace);
    if (bingo.current) {
        holder->setPosition(kPlace - Point{kWayIn, 0});
        holder->run(moveTo(0.2f, kPlace));
    }
    return holder;
}
