#include "quest/stages/QuestStageListViewLayer.h"

#include "engine/action/actions.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/sound/SoundManager.h"
#include "game/ui/animation/FadeLayer.h"
#include "game/ui/bar/CountBadge.h"
#include "game/ui/bar/HeaderData.h"
#include "game/ui/button/GreyingButton.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/help/HelpImageLayer.h"
#include "game/ui/layer/TouchInterceptLayer.h"
#include "game/ui/layer/put.h"
#include "quest/map/MapPlace.h"
#include "quest/map/StageListState.h"
#include "quest/map/StageMapData.h"
#include "quest/rewards/CollectionSheet.h"
#include "quest/rewards/StageUtil.h"
#include "quest/stages/AnimeQuestUI4.h"
#include "quest/stages/AnimeQuestUI5.h"
#include "quest/stages/StageListScene.h"
#include "quest/stages/StageRowList.h"

using namespace engine;

void QuestStageListViewLayer::show()
{
    addChild(WorldSelector::create(part_,
                                   [this](WorldSelector::Turn turn) {
                                       switchToPart(WorldSelector::partAfter(part_, turn), turn);
                                   }),
             kSelectorZ);
    StageListState::sExtraAnimationOffFlag = false;

    if (part_ == StagePart::kStory) return showStory();
    StageListState::sHookCommands.clear(); // only the story's map shows them
    StagePart::isAnime(part_) ? showSideMap() : mShowStageList();
}

void QuestStageListViewLayer::showPartBar(const std::vector<Ref<MenuItem>>& tabs)
{
    if (partBar_) partBar_->remove();
    partBar_ = put(this, Node::create(), {0, 370}, Anchor::kLowerLeft, kButtonsZ);
    partBar_->setContentSize({320, 30});
    TouchInterceptLayer::create()->sneakInView(partBar_);

    float x = 10;
    for (const Ref<MenuItem>& tab : tabs) {
        tab->setAnchor(0, 1);
        tab->setPosition(x, 29);
        x += tab->contentSize().width + 2;
    }
    put(partBar_, MenuSpriteButtonKemo::create(tabs), {})->setTouchPriority(kButtonsPriority);
}

// --- Lists

void QuestStageListViewLayer::mShowStageList()
{
    if (!StagePart::isScenario(part_)) addHeaderButtons();
    list_ = put(this, StageRowList::create(part_, [this](int stageId) { openStage(stageId); }), {},
                Anchor::kCentre, kBodyZ);
    if (std::exchange(StageListState::sReplacedSceneFromOtherScene, false))
        mFadeInEasily();
    else
        list_->runOnRows(fadeIn(kFadeSeconds));
}

void QuestStageListViewLayer::addHeaderButtons()
{
    addHeaderButton("qst_menu_btn_questguide.png", {6, 393.5f}, {0, 1},
                    bind(this, &QuestStageListViewLayer::showQuestGuide));
    addHeaderButton("qst_menu_btn_schedule.png", {86.5f, 393}, {0, 1},
                    [] { ScreenRegister::open("InformationScene", ScreenChange::Push); });

    constexpr Point kSwitchPlace{312.5f, 394};
    const HeaderData& player = HeaderData::getData();
    if (part_ == StagePart::kTicket) {
        listSwitch_ = addHeaderButton("qst_menu_btn_special.png", kSwitchPlace, {1, 1},
                                      bind(this, [this] { switchToPart(StagePart::kSpecial); }));
    } else if (StageMapData::isFirstStageCompleted() && player.hasQuestTickets()) {
        listSwitch_ = addHeaderButton("qst_menu_btn_ticket.png", kSwitchPlace, {1, 1},
                                      bind(this, &QuestStageListViewLayer::showTicketStages));
        if (const int tickets = player.getUserQuestTicketsCount(); tickets > 0)
            put(listSwitch_, CountBadge::create(tickets), {305, 390});
    }
}

/// Gives a holder as large as the screen, which fades with all that is on it.
Node* QuestStageListViewLayer::addHeaderButton(const char* picture, Point place, Point anchor,
                                               const Callback& tapped)
{
    const Ref<MenuItem> button = createGreyingButton(picture, tapped);
    button->setAnchor(anchor);
    button->setPosition(place);
    Node* holder = put(this, Sprite::create(), {}, Anchor::kCentre, kButtonsZ);
    holder->setDimsChildren(true);
    holder->addChild(MenuSpriteButtonKemo::create({button}));
    return holder;
}

void QuestStageListViewLayer::showQuestGuide()
{
    HelpImageLayer::create("qst_popup_bg_questguide.png")->showHelp(&screen_, StageUtil::createHelpView());
}

void QuestStageListViewLayer::showTicketStages()
{
    MapPlace::sSetPrevPartId(MapPlace::sGetLastPartId());
    switchToPart(StagePart::kTicket);
}

void QuestStageListViewLayer::mFadeInEasily()
{
    lock();
    addDark(0.4f)->start(bind(this, [this](Node* dark) {
        dark->remove();
        endInteractionExclusiveControl();
    }));
}

// --- Side maps

void QuestStageListViewLayer::showSideMap()
{
    const auto chosen = [this](int stageId) { openStage(stageId); };
    if (part_ == StagePart::kAnime4)
        sideMap_ = put(this, AnimeQuestUI4::create(screen_, chosen), {}, Anchor::kCentre, kBodyZ);
    else
        addChild(AnimeQuestUI5::create(chosen), kBodyZ);
    showSideMapButtons();
    MapPlace::sSetLastAnimeQuestId(part_);
}

void QuestStageListViewLayer::showSideMapButtons()
{
    const auto leadsTo = [this](int part) { return bind(this, [this, part] { switchToPart(part); }); };
    if (part_ == StagePart::kAnime5)
        return showPartBar(
            {createGreyingButton("anime_select_icon_qst04_normal.png", leadsTo(StagePart::kAnime4)),
             createGreyingButton("anime_select_icon_qst05_on.png")});

    const bool hasSecond = StageMapData::isPart5Started(StageMapData::sharedData().duplicateAnimeSPMap());
    showPartBar({createGreyingButton("anime_select_icon_qst04_on.png"),
                 hasSecond
                     ? createGreyingButton("anime_select_icon_qst05_normal.png", leadsTo(StagePart::kAnime5))
                     : createGreyingButton("anime_select_icon_qst05_soon.png")});
}

void QuestStageListViewLayer::mShowCollectionSheet()
{
    CollectionSheet::create()->show(this);
}

void QuestStageListViewLayer::resetAnimeSPEventBudge(int frogs)
{
    if (sideMap_) sideMap_->resetAnimeSPEventBudge(frogs);
}

// --- Leaving

void QuestStageListViewLayer::switchToPart(int part, int turn)
{
    lock();
    screen_.fadeGroundOut(turn);
    if (list_) list_->runOnRows(fadeOut(kFadeSeconds));
    if (listSwitch_) listSwitch_->run(fadeOut(kFadeSeconds));
    StageListState::sExtraAnimationOffFlag = true;
    StageListState::sReplacedSceneFromOtherScene = false; // the map and the side maps don't ask for it
    run(call(bind(this, [this, part] { screen_.mGotoWarp(part); })));
}

void QuestStageListViewLayer::openStage(int stageId)
{
    SoundManager::getAudio()->playSE(SOUND_SE::kDecide);
    lock();
    addDark(0.2f)->end(bind(this, [this, stageId](Node*) { screen_.gotoQuestSelectScene(stageId); }));
}

FadeLayer* QuestStageListViewLayer::addDark(float seconds)
{
    FadeLayer* dark = put(this, FadeLayer::create(kBlack), {}, Anchor::kCentre, kDarkZ);
    dark->setFadeTime(seconds);
    return dark;
}
