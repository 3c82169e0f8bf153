#include "tutorial/QuestSupporterSelectTutorialLayer.h"

#include "battle/store/DungeonData.h"
#include "engine/director/view.h"
#include "game/core/records/GameStruct.h"
#include "game/ui/animation/UIAnimation.h"
#include "game/ui/bar/BottomNavibarLayer.h"
#include "game/ui/bar/GlobalFooter.h"
#include "game/ui/bar/NavibarLayer.h"
#include "game/ui/layer/MainFrame.h"
#include "game/ui/layer/put.h"
#include "game/ui/tutorial/Guide.h"
#include "quest/map/QuestSupportersData.h"
#include "quest/select/QuestSelectScene.h"
#include "tutorial/LessonPlate.h"
#include "units/detail/PlayerPlate.h"
#include "units/sprite/UnitSpriteCreater.h"

using namespace engine;

namespace {

constexpr int kTag = 200001;
constexpr Point kMessagePlace = View::kCentre - Point{0, 168};

constexpr const char* kBuiltInGuest = R"({
    "nickname": "ハルヴォース", "level": 1, "add_point": 5, "supporter_id": 4, "user_id": 4,
    "card": {
        "user_card_id": 16, "card_id": 10077, "number": 77, "name": "ハルヴォース", "full_name": "ハルヴォース",
        "level": 1, "max_level": 15, "rank": 1, "level_up_need_exp": 334, "limit_break_max_count": 3,
        "hit_point": 3580, "attack": 4040, "defense": 4, "reach": 32, "tap_action_range": 62, "charm": 3,
        "cost": 14, "max_support_limit": 2, "rarity": 300, "life_point": 5,
        "available_day": 1393321752, "updated_day": 1393321752,
        "leader_skill": {"skill_id": 8001001},
        "command_skill": {"skill_id": 1018001, "icon_number": 4},
        "support_skill": {"skill_id": 5022001},
        "skill_info": {"command_skill_level": 1, "command_skill_level_up_need_exp": 13},
        "main_element": "red", "main_element_number": 5,
        "character": {"chapter": 3, "character_id": 77, "label": "03mirek"}
    }
})";

/// The list of quests doesn't know the tutorial, which uses it.
const bool isTaught = [] {
    QuestSelectScene::sShowSupporterLesson = &QuestSupporterSelectTutorialLayer::show;
    return true;
}();

} // namespace

SupporterInfo QuestSupporterSelectTutorialLayer::builtInGuest()
{
    SupporterInfo guest;
    if (const auto record = JSON::parse(kBuiltInGuest))
        GameStruct::createSupporterInfo(record->getRoot(), guest);
    return guest;
}

void QuestSupporterSelectTutorialLayer::show(QuestSelectScene& host)
{
    Ref<QuestSupporterSelectTutorialLayer> lesson = make<QuestSupporterSelectTutorialLayer>(host);
    lesson->takeInput(&host);
    MainFrame::footer(&host)->getView()->setFooterTutorialMask();
    host.addChild(lesson, MainFrame::kNavibarZ, kTag);
    lesson->mShow();
}

void QuestSupporterSelectTutorialLayer::mShow()
{
    addChild(BackgroundLayer::create(BG_IMAGE::kMenu));
    const Ref<NavibarLayer> title = NavibarLayer::create();
    title->showTitle("助っ人選択");
    UIAnimation::rollDown(title);
    addChild(title);
    const Ref<BottomNavibarLayer> foot = BottomNavibarLayer::create();
    foot->showBackGround();
    foot->showBackButton({});
    UIAnimation::grow(foot);
    addChild(foot);
    addLessonPlate(this);

    QuestSupportersData& supporters = QuestSupportersData::sharedData();
    const bool isNamed = !supporters.getTutorialData().empty();
    if (!isNamed) supporters.resetTutorialData(builtInGuest());
    const SupporterInfo guest = supporters.getTutorialData().front();
    DungeonData::sharedData().setSupporterInfo(guest);
    mCreateRow(guest, isNamed ? 315 : 332);
    after<&QuestSupporterSelectTutorialLayer::mShowMessage>(0.5f);
}

void QuestSupporterSelectTutorialLayer::mCreateRow(const SupporterInfo& guest, float y)
{
    const Ref<Sprite> plate =
        PlayerPlate::createSupporter(guest, {.pointsX = 252, .coinFlags = UnitSpriteCreater::kSpecialAttack});
    put(plate, "friend_detail_btn.png", {93, 19});
    const Ref<MenuItemSpriteButton> row = MenuItemSpriteButton::create(
        PlayerPlate::withHonor(plate, guest.honor, PlayerPlate::kSupporterOverlap),
        bind(&host_, &QuestSelectScene::mGotoNextTutorialScene));
    row->setPosition(View::kCentre.x, y);
    row->setAnimKind(MenuItemSpriteButton::AnimKind::WhiteFlash);
    addChild(MenuSpriteButtonKemo::create({row}));
}

void QuestSupporterSelectTutorialLayer::mShowMessage()
{
    Guide::show(&host_,
                {{{.text = "それじゃあここからは\nバトルのテクニックに\nついて教えてやるぜ！",
                   .place = kMessagePlace,
                   .entrance = Guide::Entrance::Slide}},
                 {{.text = "クエストのバトルには助っ人を、\n1人連れて行く事ができるッ！",
                   .place = kMessagePlace,
                   .entrance = Guide::Entrance::None}}},
                bind(this, &QuestSupporterSelectTutorialLayer::pointAtGuest));
}

void QuestSupporterSelectTutorialLayer::pointAtGuest()
{
    addChild(Guide::createFinger({150, 324}), 1);
    host_.addChild(Guide::createBox({.text = "今回はコイツを\n助っ人にしてみようか！",
                                     .place = kMessagePlace,
                                     .entrance = Guide::Entrance::None}),
                   Guide::kZ);
}
