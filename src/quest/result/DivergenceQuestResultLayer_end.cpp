// After the last drop: the doubles, the final screen and the ways out. Also the results without pages.

#include "quest/result/DivergenceQuestResultLayer.h"

#include "game/core/handover/Lessons.h"
#include "game/core/records/UserDeckData.h"
#include "game/core/sound/SoundManager.h"
#include "game/ui/bar/HeaderData.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/layer/Curtain.h"
#include "quest/map/MapPlace.h"
#include "quest/map/QuestChoice.h"
#include "quest/map/QuestSupportersData.h"
#include "quest/map/StageMapData.h"
#include "quest/result/DropFrame.h"
#include "quest/result/FinalScreen.h"
#include "quest/result/QuestSoulPokerGiveUpLayer.h"
#include "quest/result/ResultMotions.h"
#include "quest/result/ResultTaps.h"
#include "quest/result/ScoreFrames.h"
#include "quest/stages/StageListScene.h"
#include "units/growth/UnitAutoCompManageLayer.h"

using namespace engine;
using namespace ResultMotions;
using Result = DivergenceQuestResultLayer;
using enum Result::kEvent;

namespace {

// Opacity on a scale where 255 is fully black, so the picture below still shows through.
constexpr int kDarkness = 165;
// kDarkSeconds times both the last stretch of the defeat's fade to black and the curtain that
// rises over the list of stages.
constexpr float kGiveUpSeconds = 3, kDarkSeconds = 0.4f;
/// Its first clear opens the missions.
constexpr int kMissionLessonQuest = 1000103;

bool isLessonStage()
{
    const int stage = MapPlace::sGetLastContentId();
    return StageMapData::isSoulChipTutorialStage(stage) || StageMapData::isRoundSkillTutorialStage(stage);
}

// Needs both a selected scenario and the quest's own flag. It decides how the final screen fades
// as well as where the player goes next.
bool hasSceneAfterBoss(const DungeonData::QuestInfo& quest)
{
    return DungeonData::getSelectedQuestScenarioID() > 0 && quest.bossAfterEvent;
}

// True for the other quests on a character battle lesson stage, not for the lesson quest itself,
// which markLessons handles.
bool endsCharaBattleLesson(const DungeonData& session)
{
    return !session.isSupporterFriendly() && session.getEventCharacterBattle() &&
           StageMapData::isCharaBattleTutorialStage(MapPlace::sGetLastContentId()) &&
           !StageMapData::isCharaBattleTutorialQuest(session.getQuestInfo().questId);
}

// Each condition rules a suggestion out: a supporter who is a friend already, the two kinds of
// event battle, a quest that forbids it, or a supporter who is an NPC.
bool suggestsFriend(const DungeonData& session)
{
    return !session.isSupporterFriendly() && !session.getEventCharacterBattle() &&
           !session.getEventTowerBattle() && !session.getQuestInfo().noFriendSuggestion &&
           !QuestSupportersData::sharedData().isSupporterNPC(session.getSupporterInfo(), true);
}

void markLessons(const DungeonData::QuestInfo& quest)
{
    using Lesson = Lessons::QuestStageIndex;
    // A quest that was cleared before leaves the lesson step alone, so playing it again can't set
    // the step back.
    if (quest.cleared) return;
    if (quest.questId == kMissionLessonQuest)
        Lesson::sCurrentTutorialStep = Lesson::kMission;
    else if (StageMapData::isCharaBattleTutorialQuest(quest.questId))
        Lesson::sCurrentTutorialStep = Lesson::kNextRank;
}

/// Header and footer come out of the dark with it, as they do before the list of quests.
void openStageList(const QuestExits& exits)
{
    // The exit comes first because the curtain needs the list it opens. Without an instance there
    // is nothing to raise the curtain over, and the step is skipped.
    exits.stageList();
    if (StageListScene* list = StageListScene::thisInstance())
        Curtain::rise(list, kDarkSeconds, {}, 0, Curtain::kOverAll);
}

/// The next screen asks for stages and supporters anew. Its header shows what the player has now: until here
/// it kept the numbers that the result counts up from. Only a quest that was won has a score.
void closeQuest(bool isWon)
{
    // Shared by victory and defeat. Both discard the loaded stages and supporters and the info of
    // a score quest; the flag only decides whether the best score is updated first.
    const DungeonData::QuestInfo& quest = DungeonData::sharedData().getQuestInfo();
    StageMapData& map = StageMapData::sharedData();
    const int part = MapPlace::sGetLastPartId(), stage = MapPlace::sGetLastContentId();
    map.setStatus(StageMapData::kNotLoaded);
    QuestSupportersData::sharedData().setStatus(QuestSupportersData::kOutdated);
    if (QuestChoice::sUserInfoEnable) HeaderData::getData().initData(QuestChoice::sGetUserInfo());
    if (quest.soulPoker) {
        // The best score is updated before the quest's info is deleted. The time attack below
        // keeps the same order.
        if (isWon) map.updateSoulPokerBestScore(part, stage);
        map.deleteSoulPokerInfo(part, stage);
    }
    if (quest.timeAttack) {
        if (isWon) map.updateTimeAttackBestScore(part, stage);
        map.deleteTimeAttackInfo(part, stage);
    }
}

} // namespace

void Result::addQuestResultEndTapButton()
{
    // A tap and the seven-second timer lead to the same method. Whichever comes first cancels the
    // other there, so the result moves on just once.
    taps_->addNextFullScreenTap(bind(this, &Result::updateEventAutoCompInit));
    taps_->showNextResultTab();
    after<&Result::updateEventAutoCompInit>(7);
}

void Result::updateEventAutoCompInit()
{
    stop<&Result::updateEventAutoCompInit>();
    drops_->hideConfetti();
    taps_->deleteNextFullScreenTap();
    taps_->hideNextResultTab();
    // Without automatic enhancements the result goes straight to the final screen. Otherwise
    // questResultEnd runs as the callback of the enhancement layer.
    if (DungeonData::sharedData().getAutoCompositionTimes() > 0)
        setChangeEvent(AutoComp);
    else
        questResultEnd();
}

void Result::updateEventAutoComp()
{
    const Ref<UnitAutoCompManageLayer> enhancement = UnitAutoCompManageLayer::create();
    addChild(enhancement, kAutoCompZ);
    autoComp_ = enhancement.get();
    // The callback comes once for each known unit that fades, and not at all if every unit is new.
    // moveAndRemoveResultLayers ignores the repeats, and questResultEnd calls it again for the
    // case where nobody did.
    drops_->releaseKnownUnits(bind(this, [this] { moveAndRemoveResultLayers(true); }));

    enhancement->setIsShowBackGround(false);
    enhancement->setCallbak(bind(this, &Result::questResultEnd));
    enhancement->setUnitData(DungeonData::sharedData().getResultData().cards);
}

void Result::moveAndRemoveResultLayers(bool oneByOne)
{
    // title_ also serves as the mark that the frames are still there. It is cleared below, so a
    // second call returns here and doesn't slide them out twice.
    if (!title_) return;
    title_->leave();
    title_ = nullptr;
    slideOut(exp_, 0.4f);
    // One by one, the gold follows the experience by 0.2 s and the drops follow by 0.4 s.
    // Otherwise all leave together.
    slideOut(gold_, 0.4f, oneByOne ? 0.2f : 0);
    slideOut(drops_, 0.4f, oneByOne ? 0.4f : 0);
}

void Result::questResultEnd()
{
    // Both are set directly: a difference between them means a pending change, and after
    // stopUpdate nothing should be left waiting for one.
    current_ = requested_ = End;
    stopUpdate();
    setTouchable(false);
    moveAndRemoveResultLayers(false);
    slideOut(autoComp_, 0.4f);

    const Ref<ColorLayer> shade = ColorLayer::create();
    shade->run(fadeTo(0.2f, kDarkness));
    addChild(shade, kBackgroundZ);
    finalScreen_ = put(this, make<FinalScreen>(*taps_, exits_, bind(this, &Result::nextSceneCallBack)), {},
                       Anchor::kLowerLeft, kFrameZ);
    later(this, 0.9f, [] { SoundManager::getAudio()->playJIN(SOUND_JIN::kMissionClear); });
    markLessons(DungeonData::sharedData().getQuestInfo());
}

// An ordinary quest only waits 0.7 s for the final screen to slide out. A boss scene, a friend as
// supporter or a character battle goes to black first, which takes 0.8 + 0.3 = 1.1 s before the
// next scene opens.
void Result::nextSceneCallBack()
{
    slideOut(finalScreen_, 0.3f);
    const DungeonData& session = DungeonData::sharedData();
    if (!hasSceneAfterBoss(session.getQuestInfo()) && !session.isSupporterFriendly() &&
        !session.getEventCharacterBattle())
        return after<&Result::nextStageMapScene>(0.7f);

    const Ref<ColorLayer> black = ColorLayer::create();
    black->run(sequence(
        {eased(fadeTo(0.8f, 255), expoIn), delay(0.3f), call(bind(this, &Result::nextStageMapScene))}));
    addChild(black, kShadeZ + 1);
}

// The first exit that applies wins: story, lesson stage, end of the character battle lesson,
// friend suggestion, and last the choice of quests. Only that last way stops the music here, so
// the order matters.
void Result::nextStageMapScene()
{
    const DungeonData& session = DungeonData::sharedData();
    const bool suggests = suggestsFriend(session); // by what the player was in the quest
    closeQuest(true);
    // With scenario skip enabled, the player falls through to the exits below as if the quest had
    // no scene.
    if (hasSceneAfterBoss(session.getQuestInfo()) && !StageMapData::getEnabledScenarioSkip())
        return exits_.story();
    if (isLessonStage()) return openStageList(exits_);
    if (endsCharaBattleLesson(session)) {
        UserDeckData::sharedUserDeckData().setUpdateNeeded(true);
        return openStageList(exits_);
    }
    if (suggests) return exits_.friendSuggestion();
    SoundManager::getAudio()->stopBGM();
    exits_.questSelect();
}

void Result::startQuestGiveUp()
{
    SoundManager::getAudio()->stopBGM();
    SoundManager::getAudio()->goOnWithJIN(SOUND_JIN::kDefeat);
    // The soul poker layer decides when to go on and calls back itself, so the animation and the
    // timer below aren't started for it.
    if (DungeonData::sharedData().getQuestInfo().eventSoulPoker)
        return addChild(make<QuestSoulPokerGiveUpLayer>(bind(this, &Result::resultGiveUpNextSecene)),
                        kGiveUpZ);

    darken(this, kDarkness, kShadeZ);
    playOnce(this, {"quest_result_giveup_parts_anime_1.ssd", View::kCentre, kGiveUpZ});
    const Ref<ColorLayer> black = ColorLayer::create(); // the next screen begins in it
    // Waits 3 - 0.4 = 2.6 s, then darkens for 0.4 s. The screen is fully black at 3 s, just when
    // the timer below opens the next one.
    black->run(sequence({delay(kGiveUpSeconds - kDarkSeconds), fadeTo(kDarkSeconds, 255)}));
    addChild(black, kGiveUpZ + 1);
    after<&Result::resultGiveUpNextSecene>(kGiveUpSeconds);
}

void Result::resultGiveUpNextSecene()
{
    closeQuest(false);
    isLessonStage() ? openStageList(exits_) : exits_.questSelect();
}

// The picture waits one screen away for 1 s, then slides in within 0.3 s. The close button follows
// at 3 s, so the player has the picture in view for 1.7 s before it can be closed.
void Result::showSpecialStageTutorial(const char* picture)
{
    showBackgroundImage();
    lessonShade_ = darken(this, kDarkness, kShadeZ);
    lessonPicture_ = put(this, picture, kOneScreen, Anchor::kLowerLeft, kPopupZ);
    lessonPicture_->run(sequence({delay(1), moveTo(0.3f, {0, 0})}));
    after<&Result::waitSpecialStageTutorial>(3);
}

void Result::waitSpecialStageTutorial()
{
    const Ref<MenuItemSpriteButton> close =
        MenuItemSpriteButton::create("cmn_close_btn.png", bind(this, &Result::closeSpecialStageTutorial));
    close->setPosition(160, 40);
    fadeInAfter(close, 0, 0.3f);
    lessonPicture_->addChild(MenuSpriteButtonKemo::create({close}));
}

void Result::closeSpecialStageTutorial()
{
    fadeAway(lessonShade_, 0.5f);
    // Takes the close button away at once, so a second tap can't start the sequence again while
    // the picture slides out.
    lessonPicture_->removeAllChildren();
    lessonPicture_->run(
        sequence({moveTo(0.4f, -kOneScreen), call(bind(this, &Result::questResultEnd)), removeSelf()}));
}
