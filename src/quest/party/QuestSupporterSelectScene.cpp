/*
 * Runs the screen on which the player picks a supporter, from loading the list to leaving for the
 * choice of the team. `initScene` either asks the server for the quest's own supporters or resets
 * the data already held, and both ways meet in `show`, which builds the list, the bars and the
 * buttons. Taps in the list come back through the `Listener` methods; a choice is stored by
 * `choose` before the screen changes. Leaving by a button or a choice goes through
 * `mFadeOutEasily`, which runs the next step as its callback.
 */
#include "quest/party/QuestSupporterSelectScene.h"

#include "battle/store/DungeonData.h"
#include "engine/action/actions.h"
#include "engine/director/director.h"
#include "game/core/screen/RedirectScene.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/screen/StillPicture.h"
#include "game/core/text/fill.h"
#include "game/ui/animation/UIAnimation.h"
#include "game/ui/bar/BottomNavibarLayer.h"
#include "game/ui/button/MenuItemSpriteButton.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/layer/Curtain.h"
#include "game/ui/layer/MainFrame.h"
#include "game/ui/layer/put.h"
#include "game/ui/tutorial/Guide.h"
#include "quest/map/QuestChoice.h"
#include "quest/map/StageMapData.h"
#include "quest/party/CharacterBattleLesson.h"
#include "quest/party/PartyFrame.h"
#include "quest/party/QuestDeckSelectScene.h"
#include "quest/party/QuestSupporterSelectConfirmLayer.h"
#include "quest/party/QuestSupporterSortMenuLayer.h"
#include "quest/party/SupporterDetail.h"
#include "units/detail/UnitInfoLayer.h"

using namespace engine;

namespace {

const RegisteredScreen<QuestSupporterSelectScene> registered("QuestSupporterSelectScene");

constexpr std::string_view kQuestList = "QuestSelectScene";
constexpr int kOverBarsZ = MainFrame::kBarsZ + 1;

QuestSupportersData& supporters()
{
    return QuestSupportersData::sharedData();
}

/// The quest, if it brings supporters of its own.
std::optional<int32_t> questWithOwnSupporters()
{
    const DungeonData::QuestInfo& quest = DungeonData::sharedData().getQuestInfo();
    // One of the three flags is enough. An empty result means that the usual list is offered, and
    // `SupporterDetail::requestBody` is told the same.
    if (!quest.eventTowerBattle && !quest.eventCharacterBattle && !quest.noFriendSuggestion)
        return std::nullopt;
    return DungeonData::getCurrentQuestID();
}

SupporterIndexInfo supportersToOffer()
{
    // The lesson comes first, so its prepared list is used whatever the quest's flags are.
    if (PartyFrame::isSoulChipLesson()) return supporters().getSoulChipTutorialData();
    const SupporterIndexInfo& offered = supporters().getData();
    if (!questWithOwnSupporters()) supporters().addFixingFriendForSuppoters(); // at the end of the sorted list
    return offered;
}

void choose(const SupporterInfo& supporter)
{
    // The choice is kept in two stores, `QuestSupportersData` and `DungeonData`. Keep them in
    // step: a change to one alone would leave the other with the supporter chosen before.
    QuestSupportersData::sSetSupporterInfo(supporter);
    DungeonData::setCurrentSupporterID(supporter.supporterId);
    DungeonData::setCurrentSupporterDeckID(supporter.supporterDeckId);
    DungeonData::sharedData().setSupporterInfo(supporter);
}

const char* viewButtonPicture(QuestSupporterIndexLayer::ViewType view)
{
    // While the bonus view is closed its picture wins over the view type; `mOpenUpperRightButtons`
    // disables the button by the same condition.
    if (!supporters().isOpenFriendBonus()) return "friendbonus_btn_comingsoon.png";
    return view == QuestSupporterIndexLayer::kNormalView ? "friendbonus_btn_change.png"
                                                         : "friendbonus_btn_change_off.png";
}

/// The node with all that lies on it.
void fadeAll(Node* node, Ref<Action> (*fade)(float), float seconds)
{
    // `fade` is a function that makes the action, not a finished action, so each node in the tree
    // runs one of its own.
    node->run(fade(seconds));
    for (Node* part : node->children())
        fadeAll(part, fade, seconds);
}

void goBack()
{
    // Without a last quest a default record goes through the same choice of screen. The flag is
    // set only on the way to the list of quests, not to the page of a mode.
    const StageMapQuestInfo quest = QuestChoice::lastQuest().value_or(StageMapQuestInfo());
    const std::string_view screen =
        QuestSupporterSelectScene::screenBefore(quest, StageMapData::isScoringJSONFileExist(quest.questId));
    if (screen == kQuestList) QuestChoice::sIsFromSupporter = true;
    ScreenRegister::open(screen);
}

} // namespace

std::string_view QuestSupporterSelectScene::screenBefore(const StageMapQuestInfo& quest, bool hasScoringFile)
{
    // The first flag that is set wins, so the order of these lines matters. A quest with both
    // `eventLimitBattle` and `eventTimeAttack` goes to the scoring page if it has a scoring file
    // and otherwise straight to the list; the later flag is not looked at.
    if (quest.eventLimitBattle) return hasScoringFile ? "QuestScoringStageScene" : kQuestList;
    if (quest.eventRoundSkill) return hasScoringFile ? "QuestRoundSkillStageScene" : kQuestList;
    if (quest.eventGimmick) return "QuestGimmickStageScene";
    if (quest.isTowerBattle) return "QuestTowerBattleScene";
    if (quest.isCharacterBattle) return "QuestCharacterBattleScene";
    if (quest.eventTimeAttack) return "QuestTimeAttackScene";
    if (quest.continueLimitEnabled) return "QuestContinueLimitStageScene";
    if (quest.eventSoulPoker) return "QuestSoulPokerScene";
    return kQuestList;
}

// --- Building

void QuestSupporterSelectScene::initScene()
{
    // Here the list has yet to come from the server, so a still picture of the running screen
    // stands in until `callbackSetBattleSupportersData` clears it away.
    if (const std::optional<int32_t> quest = questWithOwnSupporters()) {
        showStillPicture(this, Director::get().running());
        return ask(Method::kGet, fill("/supporters/quest?quest_id=%d", {*quest}),
                   &QuestSupporterSelectScene::callbackSetBattleSupportersData);
    }
    supporters().resetByRawData();
    show();
}

void QuestSupporterSelectScene::callbackSetBattleSupportersData(JSON::Value answer)
{
    removeAllChildren(); // the picture of the screen before
    supporters().setHttpResponseBattle(answer);
    show();
}

/// Without a list there is no back button yet.
void QuestSupporterSelectScene::httpRefusedCallback(const Refusal& refusal)
{
    // This serves the first request and the one for a detail alike. If the first is refused,
    // `list_` is still null and the player is led back after the message; if a detail is refused,
    // the list stays as it is.
    refusal.tell(this, {}, list_ ? Callback() : bind(this, [] { goBack(); }));
}

void QuestSupporterSelectScene::show()
{
    PartyFrame::addGround(this);
    // The list must exist before `mShowFrame`, because the button for the view asks `list_` for
    // its view type. The cast is written out because `Listener` is a private base.
    const auto list = make<QuestSupporterIndexLayer>(static_cast<Listener&>(*this));
    addChild(list);
    list_ = list;
    mShowFrame();
    showSupporters(supportersToOffer());
}

void QuestSupporterSelectScene::mShowFrame()
{
    MainFrame::addBars(this, FooterView::kNone);
    MainFrame::showTitle(this, "助っ人選択");
    questTitle_ = PartyFrame::addQuestTitle(this, kOverBarsZ);
    BottomNavibarLayer* foot = MainFrame::showBareFoot(this);
    // The lesson ends here, with no way back, no sorting, no marquee and no upper buttons. So
    // `upperRight_` and `viewButton_` stay null in it.
    if (PartyFrame::isSoulChipLesson()) return;
    foot->showBackButton(bind(this, &QuestSupporterSelectScene::mReturnToQuestSelectScene));
    updateSortButton();
    foot->showMarquee("common", "supporter_select");
    mOpenUpperRightButtons();
}

void QuestSupporterSelectScene::updateSortButton()
{
    // Called again after each sorting, because the picture on the button names the current order.
    MainFrame::foot(this)->showOptionButton(
        QuestSupporterSortMenuLayer::footPictureOf(QuestSupportersData::sGetSortCondition()),
        bind(this, &QuestSupporterSelectScene::mOpenSortMenuButton));
}

void QuestSupporterSelectScene::mOpenUpperRightButtons()
{
    // An empty sprite holds the background and the menu, so that `fadeAll` can fade them in and
    // out as one group.
    upperRight_ = put(this, Sprite::create(), {}, Anchor::kLowerLeft, kOverBarsZ);
    put(upperRight_, "friend_btn_change_bg.png", {298, 394});

    const Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create();
    put(menu,
        MenuItemSpriteButton::create("supporter_btn_reload.png",
                                     bind(this, &QuestSupporterSelectScene::mSelectedReloadButton)),
        {305, 377});
    viewButton_ = put(menu,
                      MenuItemSpriteButton::create(
                          viewButtonPicture(list_->getSupporterViewType()),
                          bind(this, &QuestSupporterSelectScene::mSelectedSupporterViewChangeButton)),
                      {301, 412});
    viewButton_->setEnabled(supporters().isOpenFriendBonus());
    upperRight_->addChild(menu);
    fadeAll(
        upperRight_, [](float seconds) -> Ref<Action> { return fadeIn(seconds); }, 0.2f);
}

void QuestSupporterSelectScene::showSupporters(SupporterIndexInfo offered)
{
    list_->mShowSupporterIndex(std::move(offered));
    // Sorting comes through here too, so `mFadeInCompletedCallback` runs after each new showing of
    // the list, not just after the first.
    Curtain::rise(this, 0.4f, bind(this, &QuestSupporterSelectScene::mFadeInCompletedCallback));
}

void QuestSupporterSelectScene::mFadeInCompletedCallback()
{
    if (PartyFrame::isSoulChipLesson()) addChild(Guide::createFinger({150, 300}));
    CharacterBattleLesson::explainSupporters(this);
}

// --- The list

void QuestSupporterSelectScene::tapSupporter(const SupporterInfo& supporter)
{
    // A tap on the row itself takes the supporter at once, without the request and the popup of
    // `tapDetail`.
    choose(supporter);
    mGotoQuestDeckSelectScene();
}

void QuestSupporterSelectScene::tapDetail(size_t row)
{
    const SupporterInfo& supporter = list_->supporterAt(row);
    // In the lesson the detail button works like a tap on the row, and nothing is asked of the
    // server.
    if (PartyFrame::isSoulChipLesson()) return tapSupporter(supporter);
    choose(supporter);
    ask(Method::kPost, SupporterDetail::kPath,
        SupporterDetail::requestBody(supporter, questWithOwnSupporters()),
        [row](QuestSupporterSelectScene& screen, JSON::Value answer) {
            screen.showDetail(row, answer.getValue("user"));
        });
}

void QuestSupporterSelectScene::showDetail(size_t row, JSON::Value user)
{
    // An answer without a card is told as a refusal before anything is changed, so the row and the
    // stored data keep their old values.
    if (!user.getValue("card")) return Refusal().tell(this);
    // The copy is brought up to date first and then handed to the row, the shared data and the
    // stored choice, so that all of them agree with the popup. Since the choice is already stored,
    // the popup's OK button only has to change the screen. Closing the popup leaves the choice
    // stored until the next one replaces it.
    SupporterInfo supporter = list_->supporterAt(row);
    SupporterDetail::update(supporter, user);
    list_->mUpdateSelectedSupporterSprite(row, supporter);
    supporters().updateSelectedSupporter(supporter);
    choose(supporter);
    QuestSupporterSelectConfirmLayer::show(this, supporter,
                                           bind(this, &QuestSupporterSelectScene::mGotoQuestDeckSelectScene));
}

void QuestSupporterSelectScene::pressUnit(const UserCardInfo& unit)
{
    UnitInfoLayer::open(this, unit);
}

// --- The buttons

void QuestSupporterSelectScene::mOpenSortMenuButton()
{
    const Ref<CommonPopupLayer> popup = CommonPopupLayer::create();
    popup->setTitle("表示順変更");
    popup->setLayer(
        make<QuestSupporterSortMenuLayer>([this](int condition) { mSelectedSortButton(condition); }), 220,
        {35, 90});
    popup->showPopup(this);
    // The popup belongs to the screen's tree; this weak reference is only for closing it from
    // `mSelectedSortButton`.
    sortPopup_ = popup;
}

void QuestSupporterSelectScene::mSelectedSortButton(int condition)
{
    // Sorting comes before the rest, because the foot button then reads the sort condition and the
    // list takes the data in its new order.
    supporters().sortBy(condition);
    sortPopup_->scaleClose();
    updateSortButton();
    showSupporters(supporters().getData());
}

void QuestSupporterSelectScene::mSelectedSupporterViewChangeButton()
{
    // The view changes first, since the new picture is picked by the view type that results.
    list_->mChangeView();
    viewButton_->mSetImage(Sprite::createOrEmpty(viewButtonPicture(list_->getSupporterViewType())));
}

/// The screen is built anew, and draws anew.
void QuestSupporterSelectScene::mSelectedReloadButton()
{
    mFadeOutEasily(bind(this, [] {
        // Both values are set before the scene is replaced, because `RedirectScene` is given no
        // arguments here.
        QuestChoice::sIsFromSupporter = true;
        RedirectScene::setRedirectSceneID(Redirect::QuestSupporterSelect);
        replaceScene<RedirectScene>();
    }));
}

void QuestSupporterSelectScene::mReturnToQuestSelectScene()
{
    mFadeOutEasily(bind(this, [] { goBack(); }));
}

void QuestSupporterSelectScene::mGotoQuestDeckSelectScene()
{
    // Reached from a tap on a row and from the popup's OK button; on both ways `choose` has run
    // before.
    mFadeOutEasily(bind(this, [] { replaceScene<QuestDeckSelectScene>(); }));
}

void QuestSupporterSelectScene::mFadeOutEasily(const Callback& next)
{
    // The curtain falls below the bars, while the title and the upper buttons lie at `kOverBarsZ`,
    // one above them. It can't cover those, so they are faded on their own and the bars are moved
    // out.
    Curtain::fall(this, 0.2f, Curtain::kBelowBars, next);
    for (Node* part : {questTitle_, upperRight_})
        if (part)
            fadeAll(
                part, [](float seconds) -> Ref<Action> { return fadeOut(seconds); }, 0.4f);
    PartyFrame::moveBarsOut(this);
}
