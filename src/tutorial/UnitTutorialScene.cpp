/*
 * Walks the player through one scripted fusion of units, page by page. initScene starts it unless
 * Lessons::Unit::sTutorialState names one of three other lessons, which return before the menu of
 * rows is built. The taps lead through the choice of the base, the confirm page, the choice of the
 * material and the confirm page again to a POST, whose answer is shown as the result. fusion_
 * gathers the units on the way. page_ and pointer_ hold what is on show, and each step replaces
 * them with its own.
 */
#include "tutorial/UnitTutorialScene.h"

#include "engine/director/view.h"
#include "game/core/config/VariableSystemFlag.h"
#include "game/core/handover/Lessons.h"
#include "game/core/json/FieldReader.h"
#include "game/core/net/Fresh.h"
#include "game/core/net/HttpDataLogger.h"
#include "game/core/records/GameStruct.h"
#include "game/core/records/TutorialDatabase.h"
#include "game/core/records/UnitCacheController.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/text/fill.h"
#include "game/ui/animation/UIAnimation.h"
#include "game/ui/bar/BottomNavibarLayer.h"
#include "game/ui/bar/GlobalFooter.h"
#include "game/ui/bar/GlobalHeader.h"
#include "game/ui/bar/HeaderData.h"
#include "game/ui/bar/NavibarLayer.h"
#include "game/ui/dialog/Pause.h"
#include "game/ui/layer/MainFrame.h"
#include "game/ui/tutorial/Guide.h"
#include "units/fusion/UnitCompConfirmLayer.h"
#include "units/fusion/UnitCompResultLayer.h"
#include "units/sprite/UnitSpriteCreater.h"

using namespace engine;

static const RegisteredScreen<UnitTutorialScene> registered("UnitTutorialScene");

namespace {

constexpr int64_t kProgress = 70;
// The pointer lies above the popup of the table, so that the finger can point at it.
constexpr int kPopupZ = 14, kPointerZ = 17;
constexpr Point kMessagePlace{160, 70};

constexpr int kFusionRow = 17, kVariableRow = 20;
// The tag is how the code finds a row again: showUnitList leaves out kVariableRow by it, and
// tapRow answers kFusionRow.
struct Row {
    int tag;
    const char* picture;
};
constexpr Row kRows[] = {
    {16, "unit_btn_top_0001.png"}, {kFusionRow, "unit_btn_top_0003.png"},
    {18, "unit_btn_top_0004.png"}, {19, "unit_btn_top_0008.png"},
    {21, "unit_btn_top_0009.png"}, {kVariableRow, "unit_btn_top_0010.png"},
    {0, "unit_btn_top_0006.png"},  {0, "unit_btn_top_0005.png"},
    {0, "unit_btn_top_0007.png"},
};

constexpr const char* kWhatFusionIs =
    "ユニットからユニットへ\n強さを受け継いで\nより強力になっていくんだぜ！";
constexpr const char* kChooseBase = "まずはベースになるユニットを\n選択しなッ！";
constexpr const char* kChooseMaterial = "つぎに、ベースユニットに\n強さを継承するユニットを\n選ぶんだ！";
constexpr const char* kBroughtMaterial = "継承するユニットは\n俺が呼んでおいたぜ！";
const std::vector<std::string> kResultTexts = {
    "おおッ！\nレベルアップだ！",
    "継承元ユニットの強さ！！\nそれが、ベースユニットの経験と\n"
    "なり……レベルアップして\nユニットが強くなるってわけだ！",
    "……だがな！ベースユニット\nに力を継承したユニットは\n無くなっちまうから\n選ぶときは注意するんだぜッ！",
};

/// The player never owns it, so its id is one that no unit has.
UserCardInfo broughtUnit()
{
    UserCardInfo unit;
    // Each call builds the unit with this same id, so the one in the tables, the id that may be
    // chosen and the material of the fusion match without a shared copy. The value doesn't fit in
    // 32 bits.
    unit.userCardId = 1'000'000'000'000;
    unit.cardId = unit.number = 43;
    unit.name = unit.fullName = "くろまめガエル";
    unit.level = unit.rank = 1;
    unit.maxLevel = 40;
    unit.levelUpNeedExp = 11;
    unit.increaseExp = 1500; // as much as the server gives
    unit.limitBreakMaxCount = 2;
    unit.hitPoint = 2290;
    unit.attack = 1490;
    unit.cost = 4;
    unit.rarity = 100;
    unit.mainElement = "black";
    unit.lifePoint = unit.currentLifePoint = 4;
    return unit;
}

/// As in a list that is neither sorted nor filtered.
Ref<Sprite> createSortButton()
{
    return UnitSpriteCreater::createSortTypeOptionButtonImage(0, false);
}

Guide::Message say(const char* text, Guide::Entrance entrance)
{
    // The place is the middle of the box's lower edge, so the messages all stand on the same line.
    return {.text = text, .place = kMessagePlace, .entrance = entrance, .anchor = {0.5f, 0}};
}

} // namespace

void UnitTutorialScene::initScene()
{
    MainFrame::build(this, BG_IMAGE::kMenu, FooterView::kUnits);
    MainFrame::footer(this)->setEnableBadge();
    MainFrame::footer(this)->setTouchable(false);
    MainFrame::footer(this)->getView()->setFooterTutorialMask();
    MainFrame::header(this)->pointAddEnable(false);
    // Each case returns, as these lessons load their own data and build their own first page. Any
    // other state goes on to the fusion below.
    switch (Lessons::Unit::sTutorialState) {
    case Lessons::Unit::kTeam: return Fresh::teams(*this, &UnitTutorialScene::startDeckTutorial);
    case Lessons::Unit::kLimitBreak:
        return Fresh::units(*this, &UnitTutorialScene::startLimitUnitSelectTutorial);
    case Lessons::Unit::kAbilitySlot:
        return Fresh::units(*this, &UnitTutorialScene::startAbilitySlotLvUpTutorial);
    }
    MainFrame::showTitle(this, "ユニット");
    showUnitList();
    // The menu is already on show while this runs, and the answer only renews the user's data for
    // the header. A refusal ends the lesson through httpRefusedCallback.
    ask(Method::kPost, "/tutorials/quest_clear_bonus", &UnitTutorialScene::didGetQuestBonus,
        {.mayBeEmpty = true});
    // A fixed point, so it has to be changed along with the layout of the rows in showUnitList.
    point({158, 306});
}

/// The bars are locked, so the screen itself has to lead on: to the lesson that is due, or back to the menu.
void UnitTutorialScene::httpRefusedCallback(const Refusal& refusal)
{
    // A refused fusion comes here too. Its step has been marked as done by then, so a new player
    // goes on to the next lesson instead of repeating this one.
    refusal.tell(this, {}, bind(this, [] {
                     const bool isNewPlayer = TutorialDatabase::getInstance()->isTuteePlayer;
                     ScreenRegister::open(isNewPlayer ? "TutorialScene" : "UnitMenuScene");
                 }));
}

// The menu of the units
// ----------------------------------------------------------------------------------------------------

void UnitTutorialScene::showUnitList()
{
    Ref<GXListView> list = GXListView::create({0, 420}, {320, 370});
    list->setMargin(20, 18, 25, 0);
    for (const Row& row : kRows) {
        // With the flag off 8 of the 9 rows remain, and the places below are worked out from those
        // that do.
        if (row.tag == kVariableRow && !VariableSystemFlag::getEnableFlag(kVariableFlagShowChangeButton))
            continue;
        Ref<Sprite> picture = Sprite::createOrEmpty(row.picture);
        picture->setAnchor(0, 0);
        picture->setTag(row.tag);
        list->addItem(picture);
    }
    list->registerEventHandler(&rows_);
    list->buildListView();
    list->getScrollView()->setDirection(GXScrollView::kFixed);

    const std::vector<Node*> rows = list->getItemList();
    const float height = rows.front()->contentSize().height;
    for (size_t i = 0; i < rows.size(); ++i) {
        // Each row lies one full height below the row before. With 9 rows of height 50 the first
        // is at 9 * 46 = 414, the second at 364 and the last at 14.
        rows[i]->setPosition(27,
                             static_cast<float>(rows.size()) * (height - 4) - height * static_cast<float>(i));
        UIAnimation::slidingInOrder(rows[i], static_cast<int>(i));
    }
    addChild(list);
    page_ = list;
}

void UnitTutorialScene::didGetQuestBonus(JSON::Value answer)
{
    HeaderData::takeCurrentUser(answer);
}

/// Only the fusion leads on.
void UnitTutorialScene::tapRow(Node& row)
{
    // The teams are loaded first because the next step reads the player's first team from
    // UserDeckData.
    if (row.tag() == kFusionRow) Fresh::teams(*this, &UnitTutorialScene::startCompBaseSelectTutorial);
}

// The fusion
// ----------------------------------------------------------------------------------------------------

void UnitTutorialScene::startCompBaseSelectTutorial()
{
    const UserDeckInfo* team = UserDeckData::sharedUserDeckData().getDecksDataByIndex(0);
    if (!team || team->members[0].card.userCardId == 0) {
        // Nobody can learn here. Unless that counts as done, this lesson would follow itself for ever.
        TutorialDatabase::getInstance()->finishTutee(TutorialDatabase::kUnit);
        return stepPresentTutorial();
    }
    fusion_.base = team->members[0].card;
    fusion_.money = HeaderData::getData().getMoney();

    pointer_->remove();
    showBars("ベースユニット選択", createSortButton());
    std::vector<UserCardInfo> units;
    // Only the first three places count, and empty ones are skipped. A team with its first and
    // third place filled gives 3 units together with the one that the guide brings. The base is
    // among them, as its place was checked above.
    for (size_t place = 0; place < 3; ++place)
        if (team->members[place].card.userCardId > 0) units.push_back(team->members[place].card);
    units.push_back(broughtUnit());
    showUnitCount(units.size());
    showTable(units, fusion_.base.userCardId, bind(this, &UnitTutorialScene::startCompConfirmTutorial));
    Guide::show(this,
                {{say(kWhatFusionIs, Guide::Entrance::Grow)}, {say(kChooseBase, Guide::Entrance::None)}},
                bind(this, [this] {
                    // The finger appears only after both messages. The second is passed again as
                    // its text, so the words stay on show beside it.
                    point({39, 353}, kChooseBase);
                }));
}

void UnitTutorialScene::startCompConfirmTutorial()
{
    showBars("強化");
    // The confirm page is shown twice. Here only the material leads on, and in
    // startCompExecuteTutorial only the execution does.
    showConfirm(bind(this, &UnitTutorialScene::startSlavesSelectTutorial), {});
    point({35, 230}, kChooseMaterial);
}

void UnitTutorialScene::startSlavesSelectTutorial()
{
    showBars("素材ユニット選択", createSortButton());
    const UserCardInfo brought = broughtUnit();
    std::vector<UserCardInfo> units;
    const UserDeckInfo* team = UserDeckData::sharedUserDeckData().getDecksDataByIndex(0);
    // Starts at 1 because place 0 holds the base, which can't be its own material. Without a team
    // the loop doesn't run, and only the brought unit is listed.
    for (size_t place = 1; team && place < 3; ++place)
        if (team->members[place].card.userCardId > 0) units.push_back(team->members[place].card);
    units.push_back(brought);
    // Keeps the number the same as on the page of the base. A team of three gave 3 + 1 = 4 there,
    // and here 2 + 1 are listed and 1 is added.
    showUnitCount(units.size() + 1); // with the one that was chosen
    showTable(units, brought.userCardId, bind(this, &UnitTutorialScene::startCompExecuteTutorial));
    point({195, 360}, kBroughtMaterial);
}

void UnitTutorialScene::startCompExecuteTutorial()
{
    showBars("強化");
    // The callback of the table doesn't say which unit was tapped, so the only one that could be
    // chosen is built again.
    fusion_.materials = {broughtUnit()};
    showConfirm({}, bind(this, &UnitTutorialScene::requestTutorialCompositionExecute));
    point({160, 116});
}

/// The step counts as done from here on: the server does it once, whatever becomes of its answer.
void UnitTutorialScene::requestTutorialCompositionExecute()
{
    TutorialDatabase::getInstance()->finishTutee(TutorialDatabase::kUnit);
    HttpDataLogger::tutorial(kProgress);
    // The request carries no ids, so fusion_ decides only what the pages and the result show.
    ask(Method::kPost, "/tutorials/composition_execute", &UnitTutorialScene::showResult);
}

void UnitTutorialScene::showResult(JSON::Value answer)
{
    // The fusion has changed the player's units, so what the cache and the teams hold of them is
    // out of date.
    UnitCacheController::getUnitCacheController().resetCache();
    UserDeckData::sharedUserDeckData().setUpdateNeeded(true);
    FusionResult result;
    // The material is taken from fusion_, as the answer is read only for the base before and
    // after.
    result.slaveCards = fusion_.materials;
    const JSON::FieldReader read(answer);
    read("before_user_card", result.beforeCard, GameStruct::createUserCardInfo);
    read("after_user_card", result.afterCard, GameStruct::createUserCardInfo);
    if (pointer_) pointer_->remove();
    page_->remove();
    const Ref<UnitCompResultLayer> effect = make<UnitCompResultLayer>(result, kResultTexts);
    // The end of the effect is the end of the lesson: the callback opens another scene.
    effect->setCallbak(bind(this, &UnitTutorialScene::stepPresentTutorial));
    Pause::begin(this)->addChild(effect);
}

void UnitTutorialScene::stepPresentTutorial()
{
    ScreenRegister::open("TutorialScene");
}

// What all steps are made of
// ----------------------------------------------------------------------------------------------------

void UnitTutorialScene::showBars(const char* title, const Ref<Sprite>& option)
{
    MainFrame::showTitle(this, title);
    showFoot(option);
}

void UnitTutorialScene::showFoot(const Ref<Sprite>& option)
{
    BottomNavibarLayer* foot = MainFrame::showBareFoot(this);
    foot->downMarquee();
    foot->showBackButton({});
    if (option) foot->showOptionButton(option, {}, {});
}

void UnitTutorialScene::showUnitCount(size_t count)
{
    // The callers work out the count, because it includes the brought unit, which the player
    // doesn't own.
    MainFrame::title(this)->showSubtext(
        fill("所持ユニット数: %d/%d", {count, HeaderData::getData().getCardCapacity()}));
}

void UnitTutorialScene::showTable(std::vector<UserCardInfo> units, int64_t validId, const Callback& chosen)
{
    // Needs a page to be there already. showUnitList sets the first, and each later step replaces
    // the one before.
    page_->remove();
    const Ref<UnitTableLayer> table = UnitTableLayer::create(this, UnitTableFilter::kUnits);
    table->setPopupParent(this);
    table->setPopupZOrder(kPopupZ);
    table->setPopupBtnEnable(false);
    table->setValidUserCardId(validId);
    // Once the popup is open the finger leaves the list for it, after 0.2 seconds and without
    // words.
    table->setUnitTableLayerPopedUpCallback(bind(this, [this] { point({160, 238}, nullptr, 0.2f); }));
    // The table keeps this callback, so it captures a plain pointer: with a Ref the table would
    // own itself and never be freed. The popup is closed first because its parent is the scene, so
    // it wouldn't go away with the table that chosen() replaces.
    table->setUnitTapCallback([table = table.get(), chosen](const UserCardInfo&) {
        table->removeTableLayerPopup();
        chosen();
    });
    addChild(table);
    page_ = table;
    table->setUnits(std::move(units));
    table->showUnits();
}

void UnitTutorialScene::showConfirm(const Callback& material, const Callback& execute)
{
    page_->remove();
    // On the first visit fusion_ holds only the base, on the second the material as well.
    const Ref<UnitCompConfirmLayer> confirm =
        UnitCompConfirmLayer::create(fusion_, {.material = material, .execute = execute});
    addChild(confirm);
    page_ = confirm;
}

void UnitTutorialScene::point(Point finger, const char* text, float delaySeconds)
{
    if (pointer_) pointer_->remove();
    // The box and the finger share this parent, so a single remove() takes both away.
    const Ref<Node> pointer = Node::create();
    if (text) pointer->addChild(Guide::createBox(say(text, Guide::Entrance::None)));
    pointer->addChild(Guide::createSmallFinger(finger, delaySeconds));
    addChild(pointer, kPointerZ);
    pointer_ = pointer.get();
}
