#include "quest/select/QuestStageIndexLayer.h"

#include "framework/animation/GXSSPlayerKemo.h"
#include "game/core/sound/SoundManager.h"
#include "game/ui/animation/UIAnimation.h"
#include "game/ui/button/MenuItemSpriteButton.h"
#include "game/ui/button/UtilButtonAnimationObject.h"
#include "game/ui/layer/Curtain.h"
#include "game/ui/layer/put.h"
#include "quest/map/AnyPurposeQuestDatabase.h"
#include "quest/map/QuestChoice.h"
#include "quest/map/StageMapData.h"
#include "quest/select/QuestDropPanel.h"
#include "quest/select/QuestRows.h"
#include "quest/select/QuestSelectScene.h"

#include <algorithm>

using namespace engine;

namespace {

constexpr float kFadeInSeconds = 0.4f, kFadeOutSeconds = 0.2f;
/// A longer list is there at once.
constexpr size_t kMostSlidingRows = 7;

} // namespace

QuestStageIndexLayer::QuestStageIndexLayer(QuestSelectScene& screen)
    : screen_(screen), partId_(screen.partId())
{
    if (const StageMapSpotInfo* spot = screen.mGetCurrentSpotInfo()) spot_ = *spot;
    setTouchable(true);
}

void QuestStageIndexLayer::mShowStage()
{
    const bool hasStage = screen_.mGetCurrentSpotInfo() != nullptr;
    if (hasStage) DungeonData::sharedData().randomQuest = spot_.isRandomQuest;
    StagePart::isAnime(partId_) ? mShowMapBackGround() : mShowBackGround();
    if (hasStage) {
        mShowStageIndex(true);
        startLessons();
    }
    mFadeInEasily();
}

// --- Fading

void QuestStageIndexLayer::mFadeInEasily()
{
    Curtain::rise(&screen_, kFadeInSeconds, bind(this, &QuestStageIndexLayer::mFadeInCompletedCallback));
}

/// A stall tells its story at the first visit.
void QuestStageIndexLayer::mFadeInCompletedCallback()
{
    const auto& hooks = DungeonData::sharedData().getResultData().hookCommands;
    if (std::ranges::count(hooks, QuestFollowUp::kOpenNextStage, &QuestFollowUp::Hook::command) > 0) return;
    if (partId_ != StagePart::kAnime4 || QuestChoice::sIsLimitBattleTutorial || spot_.stageId == 0) return;
    const std::string stage = std::to_string(spot_.stageId);
    if (AnyPurposeQuestDatabase::isDisplayedStageList(stage)) return;
    AnyPurposeQuestDatabase::add_displayedStageList(stage);
    mShowStageDetailLayer();
}

void QuestStageIndexLayer::mFadeOutEasily(const Callback& faded)
{
    Curtain::fall(&screen_, kFadeOutSeconds, Curtain::kBelowBars, faded);
}

// --- The list

void QuestStageIndexLayer::mShowStageIndex(bool slidesIn)
{
    if (listLayer_) listLayer_->remove();
    listLayer_ = put(this, Layer::create(), {0, 0}, Anchor::kCentre, kListZ);

    const Ref<GXListView> list = createList();
    list_ = list.get();
    addRows(slidesIn);
    Ref<Sprite> spacer = Sprite::create();
    spacer->setContentSize({300, 80});
    list->addItem(spacer);
    list->registerEventHandler(this);
    list->buildListView();
    listLayer_->addChild(list);

    if (QuestDropPanel::isShownFor(spot_))
        put(listLayer_,
            QuestDropPanel::create(spot_, bind(&screen_, &QuestSelectScene::showDropCompletedDetail)),
            {292, 422});
}

Ref<GXListView> QuestStageIndexLayer::createList() const
{
    const bool isSideMap = StagePart::isAnime(partId_);
    Ref<GXListView> list =
        isSideMap ? GXListView::create({2, 280}, {320, 200}) : GXListView::create({2, 396}, {320, 330});
    isSideMap ? list->setMargin(40, 16, 16, 6) : list->setMargin(15, 16, 16, 0);
    list->setItemIntervalV(8);
    list->setWillMove(!spot_.isRandomQuest);
    return list;
}

void QuestStageIndexLayer::addRows(bool slidesIn)
{
    std::vector<Ref<Sprite>> rows;
    listed_.clear();
    size_t walked = 0;
    for (; walked < spot_.quests.size(); ++walked) {
        const StageMapQuestInfo& quest = spot_.quests[walked];
        if (!QuestRows::isListed(spot_, quest)) continue;
        const Callback showRewards = bind(this, [this, id = quest.questId](Node* button) {
            if (isInEnableArea(button)) screen_.requestMissionDropDetail(id);
        });
        rows.push_back(QuestRows::createQuest(partId_, spot_, walked,
                                              enableShowDropDetailIcon() ? showRewards : nullptr));
        listed_.push_back(walked);
        if (QuestRows::isUndrawn(quest)) break;
    }
    if (spot_.isRandomQuest)
        rows.push_back(QuestRows::mCreateRandomQuestFrame(
            spot_.remainingLotteryTimes, rows.empty() ? 0 : rows.back()->contentSize().height - 59,
            bind(this, &QuestStageIndexLayer::mQuestChangeButtonCallBack)));

    const float secondsEach = 0.05f + 0.005f * static_cast<float>(walked);
    for (int i = 0; i < std::ssize(rows); ++i) {
        list_->addItem(rows[i]);
        if (slidesIn && walked <= kMostSlidingRows)
            UIAnimation::slidingInOrder(rows[i]->child(QuestRows::kFaceTag), i, secondsEach);
    }
}

bool QuestStageIndexLayer::enableShowDropDetailIcon() const
{
    const auto paysByScore = [](const StageMapQuestInfo& quest) {
        return quest.eventLimitBattle || quest.eventSoulPoker;
    };
    return StageMapData::sharedData().isTutorialCompleted() && !QuestChoice::sIsLimitBattleTutorial &&
           !StageMapData::isTutorialStage(spot_.stageId) && std::ranges::none_of(spot_.quests, paysByScore);
}

bool QuestStageIndexLayer::isEnableArea(int part, float y)
{
    if (StagePart::isAnime(part)) return y >= 80 && y <= 240;
    if (part == StagePart::kStory || part == StagePart::kSpecial || part == StagePart::kTicket)
        return y >= 80 && y <= 395;
    return true;
}

bool QuestStageIndexLayer::isInEnableArea(const Node* button) const
{
    return isEnableArea(partId_, button->parent()->toWorld(button->position()).y);
}

void QuestStageIndexLayer::itemTouchBegan(GXListView*, GXListViewEventArgs* args)
{
    if (isEnableArea(partId_, args->touch->location().y))
        UtilButtonAnimationObject::mRunWhiteInOutButtonAnimation(args->item);
}

void QuestStageIndexLayer::itemTouchSelected(GXListView*, GXListViewEventArgs* args)
{
    if (!isEnableArea(partId_, args->touch->location().y) || args->index >= listed_.size()) return;
    if (MenuItemSpriteButton::isAnyAnswering()) return;
    const StageMapQuestInfo& quest = spot_.quests[listed_[args->index]];
    if (QuestRows::isUndrawn(quest)) return;
    SoundManager::getAudio()->playSE(SOUND_SE::kDecide);
    if (!isBarredByLesson(quest)) screen_.pickQuest(quest);
}

// --- The lottery

void QuestStageIndexLayer::mQuestChangeButtonCallBack(Node* button)
{
    if (!isInEnableArea(button)) return;
    const Node* firstRow = list_->getItemAtIndex(0);
    put(this, GXSSPlayerKemo::create("cmn_questflame_light_0001_anime.ssd", 1),
        {160, firstRow->toWorld({0, 0}).y + 22}, Anchor::kLowerLeft, kLightZ)
        ->setCallbackForEndOfAnimation(
            bind(this, &QuestStageIndexLayer::mQuestChangeButtonEffectEndCallBack));
    screen_.beginInteractionExclusiveControl(true, QuestSelectScene::kNobody, &screen_);
}

void QuestStageIndexLayer::mQuestChangeButtonEffectEndCallBack(Node* light)
{
    light->remove();
    screen_.endInteractionExclusiveControl();
    screen_.requestRandomQuestData();
}
