// What the last quest has brought: met aims, a drop target, a new stage. And whether the stage is still open.

#include "game/core/text/fill.h"
#include "game/ui/bar/HeaderData.h"
#include "game/ui/dialog/KemoDialog.h"
#include "quest/map/AnyPurposeQuestDatabase.h"
#include "quest/map/MapPlace.h"
#include "quest/map/QuestChoice.h"
#include "quest/map/StageListState.h"
#include "quest/map/StageMapData.h"
#include "quest/rewards/QuestDropCompletedDetailLayer.h"
#include "quest/select/QuestMissionCompleteAnimeLayer.h"
#include "quest/select/QuestSelectScene.h"
#include "quest/select/QuestStageIndexLayer.h"

#include <cstdlib>

using namespace engine;
using namespace QuestFollowUp;

namespace {

constexpr const char* kNewStage = "新ステージ\n「%s」\nが開放されたッ！";
constexpr const char* kNewSideStage = "%s\nが開放されたッ！";
constexpr const char* kNewExtraQuest = "高難易度のエクストラクエストが登場ッ！\n初クリアまでは何度挑戦しても"
                                       "\n消費行動力0のチャレンジクエストだッ!";
constexpr const char* kExtraQuestTips = "※アビリティを駆使してクエストクリア&SRユニットのドロップを狙おう！";
constexpr const char* kFloorReward =
    "チャレンジ報酬\n%s\nを獲得しました。\n※報酬はメッセージBOXに届けられます。";
constexpr const char* kStageClosed = "「%s」\nは現在開放されていません。";
constexpr const char* kNoTicketForStage =
    "「%s」\nのチケットを持っていないので、チケットクエストに戻ります。";
constexpr const char* kNoTickets = "チケットを持っていないので、スペシャルに戻ります";

constexpr float kReturnDelay = 0.1f;

DungeonData::ResultData& result()
{
    return DungeonData::sharedData().getResultData();
}

} // namespace

/// Gives the quest that has opened its mark, before the list is drawn.
void QuestSelectScene::mCheckNewQuest()
{
    if (result().hookCommands.empty()) return;
    const Hook& hook = result().hookCommands.front();
    if (hook.command == kOpenNextQuest || hook.command == kOpenExtraQuest) {
        AnyPurposeQuestDatabase::add(hook.argument);
    } else if (hook.command == kOpenNextStage && mGetCurrentSpotInfo()) {
        const StageMapSpotInfo* next = mGetNextSpotInfo(chapter_, *mGetCurrentSpotInfo());
        if (next && !next->quests.empty())
            AnyPurposeQuestDatabase::add(std::to_string(next->quests.back().questId));
    }
}

void QuestSelectScene::mExecuteHookCommands()
{
    if (const StageMapSpotInfo* spot = mGetCurrentSpotInfo()) {
        if (showMetConditions() || showNewDropTarget(*spot)) return;
        if (spot->isTowerBattle && mShowFloorChallengeDialog(spot->stageId)) return;
    }
    if (result().collectionSheetCompleteNow)
        return showCollectionSheet(bind(this, &QuestSelectScene::mExecuteHookCommands));

    if (const auto advice = takeAdvice(result().hookCommands)) StageListState::sZNFAdvice = *advice;
    if (const auto hook = takeFirstHook(result().hookCommands); hook && mHookCommandsBranch(*hook)) return;

    if (partId_ == StagePart::kSpecial) checkSpecialStageIsOpen();
    else if (!mGetCurrentSpotInfo()) mMapToggleButtonCallback(); // an empty list is no place to be
    else if (partId_ == StagePart::kTicket) checkTicket();
}

bool QuestSelectScene::showMetConditions()
{
    const std::vector<int32_t> met = takeMetConditions(DungeonData::sharedData().getQuestRewardsData());
    if (met.empty()) return false;
    QuestMissionCompleteAnimeLayer::create(met, bind(this, &QuestSelectScene::mExecuteHookCommands))
        ->animateConditionArchieved(this);
    StageMapData::sSetReloadFlag(true, partId_); // for the chest on the stage's button
    return true;
}

bool QuestSelectScene::showNewDropTarget(const StageMapSpotInfo& spot)
{
    const std::optional<int> number = takeNewDropTarget(spot);
    if (!number) return false;
    QuestDropCompletedDetailLayer::create(spot, bind(index_, &QuestStageIndexLayer::refreshList))
        ->animateDropItem(this, *number,
                          {.next = bind(this, &QuestSelectScene::mExecuteHookCommands),
                           .giftBox = bind(this, &QuestSelectScene::mFadeoutEasilyToPresentScene)});
    return true;
}

bool QuestSelectScene::mShowFloorChallengeDialog(int stageId)
{
    const std::optional<RewardInfo> reward = std::exchange(QuestChoice::sTowerBattleChallenge, std::nullopt);
    if (!reward || reward->number != stageId) return false;
    Ref<KemoDialog> dialog =
        KemoDialog::createDialogOKWithTitle(fill(kFloorReward, {reward->text}), "フロア初回チャレンジ報酬");
    dialog->mSetTarget(bind(this, &QuestSelectScene::mExecuteHookCommands));
    dialog->mShowDialog(this);
    return true;
}

bool QuestSelectScene::mHookCommandsBranch(const Hook& hook)
{
    if (hook.command == kOpenNextStage) {
        if (const StageMapSpotInfo* opened =
                mGetStageMapSpotInfoByContentId(std::atoi(hook.argument.c_str())))
            announce(KemoDialog::createDialogOK(
                fill(StagePart::isAnime(partId_) ? kNewSideStage : kNewStage, {opened->title})));
    } else if (hook.command == kOpenExtraQuest) {
        announce(KemoDialog::createDialogOKWithTips(kNewExtraQuest, kExtraQuestTips, kWhite));
    } else if (endsStage(hook)) {
        mMapToggleButtonCallback();
    } else {
        return false;
    }
    return true;
}

void QuestSelectScene::announce(const Ref<KemoDialog>& dialog)
{
    dialog->mSetTarget(this, &QuestSelectScene::mOpenStageOKButtonCallback);
    dialog->mShowDialog(this);
}

/// But for the side maps, the stage list shows what has opened.
void QuestSelectScene::mOpenStageOKButtonCallback()
{
    StagePart::isAnime(partId_) ? mExecuteHookCommands() : mReturnToStageListOKButtonCallback();
}

void QuestSelectScene::checkSpecialStageIsOpen()
{
    const StageMapSpotInfo* spot = mGetCurrentSpotInfo();
    const std::string title = spot ? spot->title : DungeonData::getSelectedQuestTitle();
    if (!spot && title.empty()) return mMapToggleButtonCallback();
    if (spot && !mIsCurrentStageExpired(*spot)) return;
    if (spot ? spot->isRandomQuest : DungeonData::sharedData().randomQuest)
        StageMapData::sSetReloadRandomFlag(true);
    mCreateReturnToStageListPopup(fill(kStageClosed, {title}));
}

void QuestSelectScene::checkTicket()
{
    const StageMapSpotInfo* spot = mGetCurrentSpotInfo();
    if (QuestChoice::hasUsableTicket(spot->stageId)) return;
    const bool hasOthers = HeaderData::getData().hasQuestTickets();
    MapPlace::sSetLastPartId(hasOthers ? StagePart::kTicket : StagePart::kSpecial);
    mCreateReturnToStageListPopup(hasOthers ? fill(kNoTicketForStage, {spot->title}) : kNoTickets);
}

void QuestSelectScene::mCreateReturnToStageListPopup(const std::string& text)
{
    Ref<KemoDialog> dialog = KemoDialog::createDialogOK(text);
    dialog->mSetTarget(this, &QuestSelectScene::mReturnToStageListOKButtonCallback);
    dialog->mShowDialog(this);
}

void QuestSelectScene::mReturnToStageListOKButtonCallback()
{
    after<&QuestSelectScene::mMapToggleButtonCallback>(kReturnDelay);
}
