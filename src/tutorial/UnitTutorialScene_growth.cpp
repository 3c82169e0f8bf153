// The lessons on the limit break and on ability slots, which come before the player's first visit to their
// screens. A unit can be chosen, and nothing happens to it. Who has no such unit goes on to the screen at
// once, and is taught another time.

#include "tutorial/UnitTutorialScene.h"

#include "engine/action/actions.h"
#include "engine/director/view.h"
#include "game/core/config/LiteralReader.h"
#include "game/core/net/Fresh.h"
#include "game/core/records/PersonalDatabase.h"
#include "game/core/records/UnitCacheController.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/text/fill.h"
#include "game/ui/layer/MainFrame.h"
#include "game/ui/layer/put.h"
#include "game/ui/tutorial/Guide.h"
#include "game/ui/tutorial/PointerSquare.h"
#include "units/items/UnitLimitBreakItemPopup.h"
#include "units/limitbreak/UnitLimitMenuLayer.h"
#include "units/limitbreak/UnitLimitSimpleMenuLayer.h"
#include "units/list/UnitTableRowModes.h"
#include "units/slots/AbilitySlotLvUpConfirmLayer.h"
#include "units/slots/AbilitySlotLvUpScene.h"

using namespace engine;

namespace {

constexpr Point kUsualPlace{View::kCentre.x, 70};

/// Where a frame stands, and its factors.
struct Square {
    Point place;
    float width = 0, height = 0;
};

Guide::Step explain(const char* text, const Square& frame = {}, Point place = kUsualPlace)
{
    return {{.text = text, .place = place, .entrance = Guide::Entrance::None, .anchor = Anchor::kFoot},
            [frame](Node* page) {
                if (frame.width > 0) put(page, PointerSquare::create(frame.width, frame.height), frame.place);
            }};
}

Guide::Step begin(const char* text, const Square& frame = {})
{
    Guide::Step step = explain(text, frame);
    step.message.entrance = Guide::Entrance::Grow;
    return step;
}

/// The finger at something that a tap does. Nothing else can be touched.
class OnlyHere : public ModalLayer {
public:
    static void show(Node* screen, Point place, Size area, const Callback& tapped)
    {
        const Ref<OnlyHere> layer = make<OnlyHere>();
        layer->takeInput(screen);
        screen->addChild(layer, Guide::kZ);
        layer->addChild(Guide::createSmallFinger(place));
        layer->addChild(Guide::createTapArea(
            bind(layer.get(),
                 [layer = layer.get(), tapped] {
                     layer->giveTouchesBack();
                     layer->giveBackKeyBack();
                     layer->remove();
                     tapped();
                 }),
            {place.x - area.width / 2, place.y - area.height / 2, area.width, area.height}));
    }
    OnlyHere() : ModalLayer({}) {}
};

bool canBreakLimit(const UserCardInfo& unit)
{
    return unit.limitBreakCount < unit.limitBreakMaxCount;
}

bool hasSlots(const UserCardInfo& unit)
{
    return unit.limitBreakMaxCount > 0 &&
           unit.limitBreakCount >= AbilitySlotLvUpScene::kOpenAbilitySlotLimitBreakCount;
}

} // namespace

/// Null when there are no such units.
UnitTableLayer* UnitTutorialScene::showCandidates(const char* title, std::vector<UserCardInfo> units,
                                                  UnitTableLayer::Context context,
                                                  const Ref<UnitTableMode>& mode)
{
    if (units.empty()) return nullptr;
    showBars(title);
    const Ref<UnitTableLayer> table = UnitTableLayer::create(this, context);
    table->setTableMode(mode);
    table->setDirectCallbackMode(true);
    addChild(table);
    page_ = table;
    table->setUnits(std::move(units));
    table->sortByStoredSortType();
    return table;
}

/// Not at once, as the screen may still be opening.
void UnitTutorialScene::leaveFor(const char* screen)
{
    run(call(bind(this, [screen] { ScreenRegister::open(screen); })));
}

void UnitTutorialScene::endVisitLesson(bool UserAction::*isFirst, const char* screen)
{
    PersonalDatabase::getInstance()->update(isFirst, false);
    ScreenRegister::open(screen);
}

// The limit break
// ----------------------------------------------------------------------------------------------------

void UnitTutorialScene::startLimitUnitSelectTutorial()
{
    UnitTableLayer* table = showCandidates(
        "限界突破ユニット選択", UnitCacheController::getUnitCacheController().select(canBreakLimit),
        UnitTableFilter::kLimitBreak, UnitTableLimitBreakAbilityListMode::create());
    if (!table) return leaveFor("UnitLimitScene");
    modeButton_ =
        put(this, "unit_btn_change_button.png", {View::kDesign.width - 30, View::kDesign.height - 63},
            Anchor::kCentre, MainFrame::kNavibarZ);
    const Ref<BalloonList> balloons =
        BalloonList::create(table, BalloonList::kRows, [this](const UserCardInfo& unit) {
            unit_ = unit;
            ask(Method::kGet, fill("/composition_limit_breaks/?master_user_card_id=%d", {unit.userCardId}),
                &UnitTutorialScene::showLimitBreakNeeds);
        });
    addChild(balloons, BalloonList::kZ);
    balloons_ = balloons;
    Guide::show(this,
                {begin("こいつは限界突破ってヤツだ！\nアビリティを覚えたり、\nLvの上限を上げたり\n"
                       "さらにユニットを\n強力に出来るッ！"),
                 explain("このアビリティを覚える事が\nできるってわけだ！",
                         {{View::kCentre.x + 5, 348}, 2.5f, 0.55f})},
                bind(this, [this] {
                    point({20, 363}, "限界突破させたいユニットを\n選んでみてくれ");
                }));
}

void UnitTutorialScene::showLimitBreakNeeds(JSON::Value answer)
{
    needs_ = LimitBreakNeeds::read(answer);
    if (pointer_) pointer_->remove();
    const Ref<GrowthBalloon> balloon =
        UnitLimitSimpleMenuLayer::create(unit_, needs_, balloons_->tailX(), {});
    const float lower = balloon->calcMessageOffsetY();
    balloons_->show(balloon, lower);
    Guide::show(
        this,
        {explain("ただし！\n限界突破には条件が必要でよ！"),
         explain("このアイテムが\n必要となるんだッ！", {{View::kCentre.x + 30, 342 - lower}, 1.9f, 0.6f})},
        bind(this, [this, lower] {
            const Callback next = bind(this, [this, lower] { pointAtDetail(lower); });
            if (needs_.materials.empty()) return next();
            OnlyHere::show(this, {105, 344 - lower}, {44, 50},
                           bind(this, [this, next] { showLimitBreakItem(next); }));
        }));
}

void UnitTutorialScene::showLimitBreakItem(const Callback& closed)
{
    UnitLimitBreakItemPopup* popup =
        UnitLimitBreakItemPopup::createUI(*this, needs_.materials.front().item, closed);
    Guide::show(this,
                {explain("特にレア度の高いアイテムは、\nスペシャルの曜日クエストで\n手に入るぜ！\n"
                         "たくさん集めるんだなッ！")},
                bind(popup, [popup] {
                    popup->addChild(Guide::createSmallFinger({View::kCentre.x, 92}), Guide::kZ);
                }));
}

void UnitTutorialScene::pointAtDetail(float lower)
{
    OnlyHere::show(this, {View::kCentre.x, View::kCentre.y + 34 - lower}, {150, 44},
                   bind(this, &UnitTutorialScene::startLimitUnitReviewTutorial));
}

void UnitTutorialScene::startLimitUnitReviewTutorial()
{
    balloons_->remove();
    modeButton_->remove();
    page_->remove();
    showBars("限界突破");
    const Ref<UnitLimitMenuLayer> page = UnitLimitMenuLayer::create(unit_, needs_, {});
    addChild(page);
    page_ = page;
    Guide::show(this,
                {begin("そしてLvもMAXに\nなってなきゃいけねえ！", {{37, 366}, 0.5f, 0.2f}),
                 explain("限界突破すると\nLvの上限もあがるぜッ！")},
                bind(this, [this] { endVisitLesson(&UserAction::isFirstUnitLimitVisit, "UnitLimitScene"); }));
}

// Ability slots
// ----------------------------------------------------------------------------------------------------

void UnitTutorialScene::startAbilitySlotLvUpTutorial()
{
    UnitTableLayer* table = showCandidates(
        LiteralReader::create("ability_slot_strengthen").getString("ability_slot_lv_up_select_title").c_str(),
        UnitCacheController::getUnitCacheController().select(hasSlots), UnitTableFilter::kUnits,
        UnitTableLimitBreakGridMode::create());
    if (!table) return leaveFor("AbilitySlotLvUpScene");
    table->setUnitTapCallback([this](const UserCardInfo& unit) {
        unit_ = unit;
        ask(Method::kGet, fill("/user_cards/%lld/ability_slots", {unit.userCardId}),
            &UnitTutorialScene::showAbilitySlots);
    });
    Guide::show(this, {begin("ここではユニットの\n「アビリティスロット」を\n強化することができる！")},
                bind(this, [this] {
                    point({45, 350}, "ユニットを選択してみてくれ");
                }));
}

void UnitTutorialScene::showAbilitySlots(JSON::Value answer)
{
    if (pointer_) pointer_->remove();
    page_->remove();
    const Ref<AbilitySlotLvUpConfirmLayer> page =
        AbilitySlotLvUpConfirmLayer::create(AbilitySlotLvUpData::read(answer, unit_), {});
    addChild(page);
    page_ = page;
    constexpr Square kRate{{View::kCentre.x - 54, 326}, 0.5f, 0.2f}, kCost{{37.5f, 312.5f}, 0.5f, 0.14f},
        kPrice{{View::kCentre.x, 170}, 2.6f, 0.77f};
    Guide::show(
        this,
        {explain("強化すると継承率が上昇するんだ", kRate),
         explain("スロットに装備したユニットの\nHPとATKが、このユニットに\n加算されるってわけだ！", kRate),
         explain("強化するとユニット自身の\nコストが上昇するから\n気を付けなッ！", kCost),
         explain("強化にはGoldと\n専用アイテムが必要だ\n限定クエストで\n手に入るかもしれないぜッ！", kPrice,
                 View::kCentre - Point{0, 15})},
        bind(this, [this] { endVisitLesson(&UserAction::isFirstAbilitySlotLvUp, "AbilitySlotLvUpScene"); }));
}
