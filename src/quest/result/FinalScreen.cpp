#include "quest/result/FinalScreen.h"

#include "game/core/sound/SoundManager.h"
#include "quest/result/EventFrames.h"
#include "quest/result/ResultMotions.h"
#include "quest/result/ResultTaps.h"

#include <utility>

using namespace engine;
using namespace ResultMotions;

namespace {

/// Of the word "clear", when something stands below it.
constexpr Point kRaised{160, 365};
constexpr float kPageSlides = 0.3f;
constexpr int kDiamondZ = 100'010, kEventsZ = 100'021;

} // namespace

FinalScreen::FinalScreen(ResultTaps& taps, const QuestExits& exits, Callback left)
    : taps_(taps), left_(std::move(left)), quest_(DungeonData::sharedData().getQuestInfo()),
      result_(DungeonData::sharedData().getResultData())
{
    const bool isLimitBattle = quest_.limitBattleBossPlace >= 1 && quest_.limitBattleEnemyCount >= 1;
    if (isLimitBattle && result_.limitBattleCleared) {
        showQuibernRankAnnounce(quest_.limitBattle.currentRank != quest_.limitBattle.nextRank);
    } else if (isLimitBattle) {
        showLimitedBattleActionCount(false);
        showClearText(kRaised);
    } else if (quest_.eventCharacterBattle) {
        showCharacterBattleResult(!quest_.cleared);
    } else if (quest_.eventTowerBattle) {
        showTowerBattleResult(!quest_.cleared);
    } else if (quest_.eventExtraQuest && !quest_.cleared) {
        showClearText(kRaised, "rst_clear_txtst.png");
        showExtraQuestResultClearBonus();
    } else if (quest_.eventSoulPoker && quest_.soulPoker) {
        showSoulPokerResult(*quest_.soulPoker);
    } else if (quest_.eventTimeAttack && quest_.timeAttack) {
        showTimeAttackResult(*quest_.timeAttack);
    } else {
        showPlainClear();
    }
    const bool showsMoreThanClear =
        panel_ || scorePage_ || hasStageClearReward() || result_.limitBattleCleared;
    const auto create = [&](float wait) {
        return EventFrames::createPages(DungeonData::sharedData(), exits, wait);
    };
    events_ = create(kPageSlides);
    // Two panels would cover the word "clear".
    if (!showsMoreThanClear && events_.size() == 1 && events_.front()->children().size() == 1) {
        addChild(create(0.75f).front(), kEventsZ);
        events_.clear();
    }
}

void FinalScreen::showPlainClear()
{
    if (hasStageClearReward()) {
        mAnimateStageClearReward();
        showClearText(kRaised, "rst_clear_txtst.png");
    } else {
        showClearText(View::kCentre);
    }
    showTobeContinued(0.75f);
    after<&FinalScreen::questResultEndTapWait>(0.75f);
}

void FinalScreen::showClearText(Point place, const char* word)
{
    Film text{"rst_14_clear_txt.ssd", place, 3};
    if (word) text.change.mAdd("rst_clear_txtqst.png", word);
    fadeInAfter(playForever(this, text), 0.7f);
}

void FinalScreen::mAnimateStageClearReward()
{
    for (const char* light : {"rst_14_daiya_backeffect_back.ssd", "rst_14_daiya_fronteffect_front.ssd"})
        playForever(this, {light, View::kCentre, kDiamondZ})->setDelayPlay(0.7f);

    Sprite* diamond = put(this, "qst_dropitem_diammond.png", {160, 254}, Anchor::kCentre, kDiamondZ);
    diamond->setScale(0.5f);
    fadeInAfter(diamond, 1, 0.3f);

    mShowStageClearRewardPopup();
    SoundManager::getAudio()->playJIN(SOUND_JIN::kStageClearGet);
}

void FinalScreen::mShowStageClearRewardPopup()
{
    constexpr float kSeam = 255;
    const StageClearRewardInfo& reward = result_.stageClearReward;
    Node* popup = put(this, Node::create(), {0, -20}, Anchor::kLowerLeft, 100'003);
    put(popup, "rst_clear_dialog_dialogmid.png", {160, kSeam}, Anchor::kTop)->setScaleY(60);
    put(popup, "rst_clear_dialog_under.png", {160, kSeam - 60}, Anchor::kTop);
    put(popup, "rst_clear_dialog_top.png", {160, kSeam}, Anchor::kFoot);
    put(popup, "rst_clear_diaget.png", {80, kSeam - 20}, Anchor::kFoot);
    Sprite* count = put(popup, "rst_clear_dialog_countbox.png", {240, kSeam - 10}, Anchor::kFoot);
    put(count, KemoLabelTTF::create(std::to_string(reward.quantity), kNumberFont, 16), {55, 20});
    put(popup,
        KemoLabelTTF::create("ステージ初回クリアボーナスを\n獲得しました。", {.colour = {255, 255, 200}}),
        {165, kSeam - 32});
    if (reward.presentBox)
        put(popup, KemoLabelTTF::create("※報酬はメッセージBOXに届けられます。", {.size = 10}),
            {160, kSeam - 55});
    slideIn(popup);
}

void FinalScreen::showTobeContinued(float wait)
{
    fadeInAfter(playForever(this, {"rst_14_tobe_continued.ssd", {160, 100}, 45}), wait);
}

void FinalScreen::questResultEndTapWait()
{
    taps_.addNextFullScreenTap(events_.empty() ? left_ : bind(this, &FinalScreen::showEvents));
}

void FinalScreen::showEvents()
{
    for (Node* part : children())
        slideOut(part, kPageSlides);
    addChild(events_.front(), kEventsZ);
    events_.erase(events_.begin());
    showTobeContinued(kPageSlides);
    after<&FinalScreen::questResultEndTapWait>(0.75f);
}

void FinalScreen::endSlowly()
{
    taps_.hideNextResultTab();
    showTobeContinued(1.5f);
    after<&FinalScreen::questResultEndTapWait>(2);
}

void FinalScreen::waitForTap(float seconds, Step next)
{
    later(this, seconds, bind(this, [this, next] {
              taps_.showNextResultTab();
              taps_.addNextFullScreenTap(bind(this, next));
          }));
}
