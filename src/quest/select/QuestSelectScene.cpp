#include "quest/select/QuestSelectScene.h"

#include "engine/action/actions.h"
#include "engine/director/view.h"
#include "framework/animation/GXSSPlayerKemo.h"
#include "framework/core/time/Clock.h"
#include "framework/ui/CXToast.h"
#include "game/core/config/DateLineData.h"
#include "game/core/handover/Lessons.h"
#include "game/core/records/GameStruct.h"
#include "game/core/records/UserDeckData.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/sound/SoundManager.h"
#include "game/core/text/fill.h"
#include "game/core/util/UtilFunc.h"
#include "game/ui/animation/UIAnimation.h"
#include "game/ui/bar/BottomNavibarLayer.h"
#include "game/ui/bar/GlobalFooter.h"
#include "game/ui/bar/HeaderData.h"
#include "game/ui/dialog/KemoDialog.h"
#include "game/ui/dialog/Pause.h"
#include "game/ui/dialog/isCovered.h"
#include "game/ui/layer/MainFrame.h"
#include "game/ui/layer/put.h"
#include "game/ui/tutorial/Guide.h"
#include "quest/map/FreshStageMap.h"
#include "quest/map/MapPlace.h"
#include "quest/map/QuestChoice.h"
#include "quest/map/QuestSupportersData.h"
#include "quest/map/StageListState.h"
#include "quest/map/StageMapData.h"
#include "quest/rewards/CollectionSheet.h"
#include "quest/rewards/QuestDropCompletedDetailLayer.h"
#include "quest/rewards/QuestMissionDropDetailLayer.h"
#include "quest/select/QuestEntry.h"
#include "quest/select/QuestStageIndexLayer.h"

#include <algorithm>

using namespace engine;

namespace {

/// As a stage's id: whichever stage holds the lottery.
constexpr int kRandomStage = 999'999'999;
/// So long the player's numbers are trusted on the way back from the supporters.
constexpr int64_t kUserInfoSeconds = 10;
/// A quest's result and stories end in black, out of which the bars come too.
constexpr float kArrivalSeconds = 0.4f;
constexpr int kDarkZ = 1'000'000, kDarkTag = kDarkZ;
/// The list has come out of the dark by then.
constexpr float kSettleSeconds = 0.5f;

bool isOpen(const MapInfo::StageInfo& stage)
{
    return stage.preceding || (stage.visible && stage.published);
}

std::vector<MapInfo::StageInfo> stagesOfSideMap(int part)
{
    const std::vector<MapInfo> maps = StageMapData::sharedData().duplicateAnimeSPMap();
    if (maps.empty()) return {};
    return maps[part == StagePart::kAnime5 && maps.size() > 1 ? 1 : 0].stages;
}

/// For the screens that lead on to it.
void noteChosenQuest(const StageMapQuestInfo& quest)
{
    QuestChoice::sSetLastQuestId(quest.questId);
    QuestChoice::sFixedTipsId = quest.fixedTipsId;
}

const RegisteredScreen<QuestSelectScene> registered("QuestSelectScene");

} // namespace

void QuestSelectScene::initScene()
{
    MapPlace::forgetLastAnimeQuestId();
    partId_ = MapPlace::sGetLastPartId();
    contentId_ = MapPlace::sGetLastContentId();
    gate_ = QuestGate::create(*this);
    mShowFoot();
    MainFrame::addBars(this, FooterView::kQuests);

    DungeonData& session = DungeonData::sharedData();
    // A complete stage leads back to the map. Who comes from there wants to play it again.
    if (ScreenRegister::runningName() == "StageListScene")
        std::erase_if(session.getResultData().hookCommands, QuestFollowUp::endsStage);
    StageListState::sHookCommands.clear();
    if (partId_ == StagePart::kStory) // only its map shows them
        for (const QuestFollowUp::Hook& hook : session.getResultData().hookCommands)
            StageListState::sHookCommands.push_back(hook.command);

    if (session.skillTutorial || StageMapData::isSoulChipTutorialStage(contentId_)) return mLoadEnd();
    mLoadStart();
    loadStageMap();
}

void QuestSelectScene::mShowFoot()
{
    if (!StageMapData::isSoulChipTutorialStage(contentId_)) {
        MainFrame::showFoot(this, "common", "quest_select",
                            bind(this, &QuestSelectScene::mMapToggleButtonCallback));
        return;
    }
    // That lesson has no way back.
    removeChild(MainFrame::kFootTag);
    Ref<BottomNavibarLayer> foot = BottomNavibarLayer::create();
    foot->showBackGround();
    UIAnimation::grow(foot);
    addChild(foot, MainFrame::kNavibarZ, MainFrame::kFootTag);
}

void QuestSelectScene::playMusic() const
{
    SoundManager::getAudio()->playBGM(StagePart::isScenario(partId_)   ? SOUND_BGM::kQuestSelectScenario
                                      : StagePart::isAnime(partId_)    ? SOUND_BGM::kZnfPage
                                      : partId_ == StagePart::kSpecial ? SOUND_BGM::kQuestSelectSpecial
                                                                       : SOUND_BGM::kQuestSelectMain);
}

const StageMapSpotInfo* QuestSelectScene::mGetStageMapSpotInfoByContentId(int contentId) const
{
    const auto found = std::ranges::find_if(chapter_.spots, [contentId](const StageMapSpotInfo& spot) {
        return spot.stageId == contentId || (contentId == kRandomStage && spot.isRandomQuest);
    });
    return found != chapter_.spots.end() ? &*found : nullptr;
}

// --- Arriving

void QuestSelectScene::mLoadStart()
{
    if (std::exchange(QuestChoice::sIsFromSupporter, false)) {
        const int64_t now = gorvanBase::Clock::seconds();
        if (now - std::exchange(QuestChoice::sLastReturnStamp, now) <= kUserInfoSeconds) return;
    }
    ask(Method::kGet, "/users/info", &QuestSelectScene::takeUserInfo, {.quiet = true, .mayBeEmpty = true});
}

void QuestSelectScene::takeUserInfo(JSON::Value answer)
{
    if (!answer) return;
    DateLineData::sharedData().setForceReturnTime(answer);
    if (HeaderData::takeCurrentUser(answer)) QuestChoice::sSetUserInfo(GameStruct::sCurrentUserReservdword);
    QuestChoice::sRankingEventKind = JSON::getInteger32(answer, "current_ranking_event_kind");
    if (JSON::getBool(answer, "reacquire"))
        ask(Method::kGet, "/users/home", &QuestSelectScene::takeUserInfo,
            {.quiet = true, .mayBeEmpty = true});
    // An answer that comes after the follow-ups may tell what they couldn't know.
    if (partId_ == StagePart::kTicket && mGetCurrentSpotInfo() && !settling_ && !isLeaving_ &&
        !isCovered(this))
        checkTicket();
}

void QuestSelectScene::loadStageMap()
{
    const bool isAfterQuest = StageMapData::sharedData().getStatus() == StageMapData::kNotLoaded;
    if (isAfterQuest) playMusic();
    // A tower that was begun anew isn't loaded either, but its page leaves the bars light.
    if (isAfterQuest && ScreenRegister::runningName() != "QuestTowerBattleScene") {
        const Ref<ColorLayer> dark = ColorLayer::create();
        dark->run(sequence({engine::fadeOut(kArrivalSeconds), removeSelf()}));
        addChild(dark, kDarkZ, kDarkTag);
    }

    if (StageMapData::sGetReloadFlag(partId_)) {
        if (partId_ == StagePart::kSpecial && !DungeonData::sharedData().randomQuest)
            return Fresh::requestSpecialStage(*this, contentId_, &QuestSelectScene::didFinishRequestStageMap);
        return Fresh::requestStageMap(*this, partId_, &QuestSelectScene::didReloadPart);
    }
    if (isAfterQuest ? StageMapData::sGetReloadRandomFlag() : QuestChoice::sRequestRandomQuestInfo)
        return Fresh::requestRandomQuestInfo(*this, &QuestSelectScene::didReloadRandomQuest);
    didFinishRequestStageMap();
}

void QuestSelectScene::didReloadPart()
{
    if (StagePart::isAnime(partId_))
        return Fresh::requestAnimeMaps(*this, &QuestSelectScene::didFinishRequestStageMap);
    if (partId_ == StagePart::kSpecial) return didReloadRandomQuest(); // it came with the list
    didFinishRequestStageMap();
}

void QuestSelectScene::didReloadRandomQuest()
{
    QuestChoice::sRequestRandomQuestInfo = false;
    didFinishRequestStageMap();
}

void QuestSelectScene::didFinishRequestStageMap()
{
    Fresh::supporters(*this, &QuestSelectScene::mLoadEnd);
}

/// Without its quests the screen has nothing to offer.
void QuestSelectScene::httpRefusedCallback(const Refusal& refusal)
{
    refusal.tell(this, {}, bind(this, [this] {
                     if (!index_) mMapToggleButtonCallback();
                 }));
}

void QuestSelectScene::mLoadEnd()
{
    StageMapData& map = StageMapData::sharedData();
    chapter_ = map.duplicateAll(partId_);
    if (const StageMapSpotInfo* listed = mGetCurrentSpotInfo()) {
        map.initializeSoulPokerInfo(partId_, listed->stageId);
        map.initializeTimeAttackInfo(partId_, listed->stageId);
        if (!map.SMI_readQuestInfosFromJSON(partId_, listed->stageId))
            return after<&QuestSelectScene::mShowJsonReadError>(kSettleSeconds);
        chapter_ = map.duplicateAll(partId_); // now with what the files say
    }
    map.setStatus(StageMapData::kLoaded);
    QuestSupportersData::sharedData().setStatus(QuestSupportersData::kLoaded);

    const StageMapSpotInfo* spot = mGetCurrentSpotInfo();
    if (spot && spot->isRequiemTower && spot->quests.size() == 1) {
        noteChosenQuest(spot->quests.front());
        QuestEntry::setDungeonDataQuestInfo(spot->quests.front(), true);
        return after<&QuestSelectScene::skipToQuestTowerBattle>(0);
    }

    mCheckNewQuest();
    if (index_) index_->remove();
    Ref<QuestStageIndexLayer> index = make<QuestStageIndexLayer>(*this);
    addChild(index);
    index_ = index.get();
    index_->mShowStage();
    // Who left sooner would never hear what the last quest has brought.
    if (!settling_) settling_ = Pause::begin(this);
    after<&QuestSelectScene::didSettle>(kSettleSeconds);
}

void QuestSelectScene::didSettle()
{
    std::exchange(settling_, nullptr)->remove();
    if (MainFrame::footer(this)->startsAnew()) return; // only its message is to be seen
    QuestChoice::sIsLimitBattleTutorial ? mShowLimitBattleTutorial() : mExecuteHookCommands();
}

void QuestSelectScene::mShowJsonReadError()
{
    Ref<KemoDialog> dialog =
        KemoDialog::createDialogOK("クエスト情報取得に失敗しました。\nタイトルへ移動します。");
    dialog->mSetTarget(this, &QuestSelectScene::mGotoStartScene);
    dialog->mShowDialog(this);
}

void QuestSelectScene::mShowLimitBattleTutorial()
{
    constexpr const char* kBlueWalls =
        "強敵が呼ばれる可能性のある\n青色の壁も存在するッ！\nそれを忘れてはならぬ！！";
    QuestChoice::sIsLimitBattleTutorial = false;
    Guide::show(this, {{{.text = kBlueWalls, .place = View::kCentre, .entrance = Guide::Entrance::Slide}}},
                bind(this, &QuestSelectScene::mExecuteHookCommands))
        ->ignoreTapsFor(0.5f);
}

// --- What the player asks for

void QuestSelectScene::requestMissionDropDetail(int questId)
{
    ask(Method::kGet, fill("/quests/%d/rewards", {questId}),
        &QuestSelectScene::callbackShowMissionDropDetail);
}

void QuestSelectScene::callbackShowMissionDropDetail(JSON::Value answer)
{
    DungeonData::sharedData().setQuestRewardsData(answer);
    QuestMissionDropDetailLayer::create()->show(this);
}

void QuestSelectScene::showDropCompletedDetail()
{
    QuestDropCompletedDetailLayer::create(*mGetCurrentSpotInfo(),
                                          bind(index_, &QuestStageIndexLayer::refreshList))
        ->show(this);
}

void QuestSelectScene::requestCollectionSheetData()
{
    ask(Method::kGet, "/collection_sheets", &QuestSelectScene::didLoadCollectionSheets);
}

void QuestSelectScene::didLoadCollectionSheets(JSON::Value answer)
{
    DungeonData::sharedData().setCollectionSheets(answer);
    showCollectionSheet({});
}

/// The sheet has a way back of its own, in the place of the foot bar.
void QuestSelectScene::showCollectionSheet(const Callback& closed)
{
    if (!index_) return;
    MainFrame::foot(this)->setVisible(false);
    Ref<CollectionSheet> sheet = CollectionSheet::create();
    sheet->setCloseButtonCallBack(bind(this, [this, closed] {
        MainFrame::foot(this)->setVisible(true);
        closed();
    }));
    sheet->show(index_);
}

void QuestSelectScene::requestRandomQuestData()
{
    if (isLeaving_) return;
    QuestChoice::sRequestRandomQuestInfo =
        true; // should the answer get lost, the next visit asks what was drawn
    // With a key: sent again after a lost answer, it doesn't draw again.
    ask(Method::kGet, "/stage_maps/random?request_key=" + UtilFunc::getGuid(),
        &QuestSelectScene::didDrawRandomQuest);
}

void QuestSelectScene::didDrawRandomQuest(JSON::Value answer)
{
    DateLineData::sharedData().setForceReturnTime(answer);
    StageMapData::sharedData().setHttpResponseRandom(answer);
    QuestChoice::sRequestRandomQuestInfo = false;
    mLoadEnd();
}

void QuestSelectScene::executeFindGlitter(int stageId)
{
    StageListState::sAddArchivedStages(stageId);
    ask(Method::kPost, fill("/map_events/%d/achievement", {StageListState::sGlitterEventId}),
        {{"event_data", fill(R"({"stage_id": %d})", {stageId})}}, &QuestSelectScene::didFindGlitter);
}

void QuestSelectScene::didFindGlitter(JSON::Value answer)
{
    if (JSON::getString(answer, "status") != "ok")
        return KemoDialog::createDialogOK("通信エラーが発生しました。")->mShowDialog(this);
    beginInteractionExclusiveControl(true, kNobody, this);
    put(this, GXSSPlayerKemo::create("qst_4_select_dialogue_stamp_draft_anime.ssd", 1), View::kCentre,
        Anchor::kLowerLeft, QuestPopup::kZ)
        ->setCallbackForEndOfAnimation(bind(this, &QuestSelectScene::delayToShowFindGlitterDialog));
}

void QuestSelectScene::delayToShowFindGlitterDialog(Node* animation)
{
    animation->remove();
    gorvanApp::ui::CXToast::showMessage("ブルースタンプを1枚入手しました！");
    endInteractionExclusiveControl();
}

bool QuestSelectScene::mDrawArrowJudge() const
{
    return std::ranges::count_if(stagesOfSideMap(partId_), isOpen) >= 2;
}

void QuestSelectScene::stepToStage(int direction)
{
    if (isLeaving_ || !mDrawArrowJudge()) return;
    std::vector<MapInfo::StageInfo> stages = stagesOfSideMap(partId_);
    if (direction < 0) std::ranges::reverse(stages);
    const auto current = std::ranges::find(stages, contentId_, &MapInfo::StageInfo::id);
    if (current == stages.end()) return;
    std::ranges::rotate(stages, current + 1); // the current one comes last, after another that is open

    isLeaving_ = true;
    MapPlace::sSetLastContentId(static_cast<int>(std::ranges::find_if(stages, isOpen)->id));
    QuestChoice::sInitDropTarget();
    replaceScene<QuestSelectScene>();
}

// --- Leaving

void QuestSelectScene::pickQuest(const StageMapQuestInfo& quest)
{
    if (isLeaving_) return;
    noteChosenQuest(quest);
    if (!StageMapData::sharedData().isTutorialCompleted() && sShowSupporterLesson)
        return mGotoSupporterSelectTutorialScene();
    if (QuestEntry::belongsToMode(quest) || gate_->admits(quest))
        fadeOut(bind(this, [this, quest] { mGotoQuestScene(quest); }));
}

void QuestSelectScene::fadeOut(const Callback& faded)
{
    if (std::exchange(isLeaving_, true)) return;
    UIAnimation::shrink(MainFrame::foot(this));
    index_ ? index_->mFadeOutEasily(faded) : faded();
}

void QuestSelectScene::mMapToggleButtonCallback()
{
    if (isLeaving_) return;
    StageListState::sReplacedSceneFromOtherScene = true;
    fadeOut(bind(this, [] { ScreenRegister::open("StageListScene"); }));
}

void QuestSelectScene::mGotoQuestScene(const StageMapQuestInfo& quest)
{
    QuestEntry::setDungeonDataQuestInfo(quest);
    QuestEntry::noteProgress(*mGetCurrentSpotInfo());
    ScreenRegister::open(QuestEntry::nextScreen(quest, StageMapData::isScoringJSONFileExist(quest.questId)));
}

/// After a quest it's the tower's page whose bars come out of the dark.
void QuestSelectScene::skipToQuestTowerBattle()
{
    const Ref<Node> dark = child(kDarkTag);
    ScreenRegister::open("QuestTowerBattleScene");
    if (!dark) return;
    dark->remove(false);
    gorvanBase::GXSceneBaseScene::topLayer()->addChild(dark, kDarkZ);
}

void QuestSelectScene::mGotoSupporterSelectTutorialScene()
{
    // The lesson always plays the stage's first quest, as one that was never cleared.
    StageMapQuestInfo first = mGetCurrentSpotInfo()->quests.back();
    first.cleared = first.isRandomQuest = false;
    QuestEntry::setDungeonDataQuestInfo(first);
    DungeonData::sharedData().getQuestInfo().questId = DungeonData::QuestInfo().questId;
    sShowSupporterLesson(*this);
}

void QuestSelectScene::mGotoNextTutorialScene()
{
    const SupporterIndexInfo& guests = QuestSupportersData::sharedData().getTutorialData();
    if (!guests.empty()) Lessons::QuestDeckSelect::sSetSupporterId(guests.front().supporterId);
    ScreenRegister::open("QuestDeckSelectTutorialScene");
}

void QuestSelectScene::mFadeoutEasilyToPresentScene()
{
    fadeOut(bind(this, &QuestSelectScene::mGotoPresentScene));
}

/// Below the gift box waits a new list, which goes on with what is still to be told.
void QuestSelectScene::mGotoPresentScene()
{
    DungeonData::sharedData().getResultData().completeReward.presentBox = false;
    replaceScene<QuestSelectScene>();
    ScreenRegister::open("PresentScene", ScreenChange::Push);
}

void QuestSelectScene::mGotoStartScene()
{
    UserDeckData::sharedUserDeckData().setUpdateNeeded(true);
    ScreenRegister::open("StartScene");
}
