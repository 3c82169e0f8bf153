// Soul poker and time attack: the score, and then a list for each kind of reward that it has won.

#include "quest/result/FinalScreen.h"

#include "game/core/records/UserDeckData.h"
#include "game/core/text/TimeTexts.h"
#include "quest/result/ResultMotions.h"
#include "quest/result/ResultTaps.h"
#include "quest/result/RewardViews.h"

using namespace engine;
using namespace ResultMotions;

namespace {

constexpr int kScoreZ = 100'015, kListZ = 100'022;
constexpr float kFadeWait = 0.8f;

Node* addPlate(Node* page, const char* picture, float y)
{
    Node* plate = put(page, picture, {160, y}, Anchor::kCentre, 1);
    fadeInAfter(plate, kFadeWait);
    return plate;
}

/// `place` counts from the middle of the plate's foot.
void write(Node* plate, const Ref<KemoLabelTTF>& label, Point place)
{
    fadeInAfter(put(plate, label, place + Point{middleOf(plate).x, 0}, Anchor::kFoot), kFadeWait);
}

Ref<KemoLabelTTF> timeLabel(const std::string& time, float size)
{
    return KemoLabelTTF::create(time, "TT_TelopMin-H", size);
}

} // namespace

void FinalScreen::showSoulPokerResult(const StageMapSoulPokerInfo& poker)
{
    UserDeckData::sharedUserDeckData().setUpdateNeeded(true); // the bet is paid in the team's chips
    const bool isBest = poker.isBestScore();
    Node* page =
        showScorePage(fill("zyn_system_soulpoker_result_dealer_%04d_loop_anime.ssd", {isBest ? 2 : 1}),
                      isBest ? "quest_limitbattle_bestscore_anime.ssd" : nullptr);
    write(addPlate(page, "rst_score.png", 170),
          KemoLabelTTF::create(std::to_string(poker.score), kNumberFont, 25), {50, 7.5f});

    using namespace RewardViews;
    if (!poker.wonTotalChipRewards.empty())
        rewardViews_.push_back(createRewardView(SoulPoker::TotalChips, poker.wonTotalChipRewards));
    if (!poker.wonChipRewards.empty())
        rewardViews_.push_back(createRewardView(SoulPoker::Chips, poker.wonChipRewards));
}

void FinalScreen::showTimeAttackResult(const StageMapTimeAttackInfo& run)
{
    const bool isBest = run.isBestScore();
    Node* page =
        showScorePage(fill("zyn_system_timeattack_result_runner_%04d_loop_anime.ssd", {isBest ? 1 : 2}),
                      isBest ? "quest_limitbattle_bestrecord_anime.ssd" : nullptr);
    const std::string time = TimeTexts::getTimeDecimalString(run.newTime);
    const std::string best = TimeTexts::getBestTimeString(run.bestTime);
    if (isBest) {
        Node* plate = addPlate(page, "rst_record_2.png", 170);
        write(plate, timeLabel(time, 20), {46, 34});
        write(plate, timeLabel(best, 16), {48, 8});
    } else {
        write(addPlate(page, "rst_record.png", 170), timeLabel(time, 20), {48, 10});
        write(addPlate(page, "rst_best_record.png", 132), timeLabel(best, 20), {48, 10});
    }

    using namespace RewardViews;
    for (const auto& [kind, borders] : {std::pair{TimeAttack::BestTime, &run.bestTimeRewards},
                                        {TimeAttack::Time, &run.timeRewards},
                                        {TimeAttack::Points, &run.missionRewards}})
        if (!borders->empty()) rewardViews_.push_back(createRewardView(kind, *borders));
}

Node* FinalScreen::showScorePage(const std::string& presenter, const char* bestMark)
{
    scorePage_ = put(this, Node::create(), {}, Anchor::kLowerLeft, kScoreZ);
    GXSSPlayerKemo* figure = playForever(scorePage_, {presenter, {520, 240}});
    figure->setDelayPlay(1.8f, true);
    figure->run(sequence({delay(0.5f), glideTo(0.5f, View::kCentre)}));
    if (bestMark) fadeInAfter(playForever(scorePage_, {bestMark, {160, 90}, 2}), kFadeWait);
    after<&FinalScreen::questNextScoreTapWait>(2);
    return scorePage_;
}

void FinalScreen::questNextScoreTapWait()
{
    const Callback next = bind(this, &FinalScreen::nextScoreRewardCallBack);
    taps_.showNextResultTab();
    showsList_ ? taps_.addNextHalfScreenTap(next) : taps_.addNextFullScreenTap(next);
}

void FinalScreen::nextScoreRewardCallBack()
{
    taps_.hideNextResultTab();
    slideOut(scorePage_, 0.5f);
    later(this, 1, bind(this, [this] {
              if (rewardViews_.empty()) {
                  showTobeContinued(0);
                  return questResultEndTapWait();
              }
              showsList_ = true;
              scorePage_ = put(this, rewardViews_.front(), kOneScreen * 2, Anchor::kLowerLeft, kListZ);
              rewardViews_.pop_front();
              scorePage_->run(glideTo(0.5f, {0, 0}));
              after<&FinalScreen::questNextScoreTapWait>(0.5f);
          }));
}
