#include "battle/store/DungeonData.h"
#include "engine/director/view.h"
#include "game/core/screen/RedirectScene.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/ui/help/HelpImageLayer.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"
#include "quest/map/QuestChoice.h"
#include "quest/modes/QuestDescriptionScene.h"
#include "quest/modes/QuestSoulPokerRewardPopup.h"
#include "quest/modes/RewardTexts.h"

using namespace engine;

namespace {

/// The page of a soul poker: the best score so far, and what the next border gives. The chips are bet later,
/// where the team is chosen.
class QuestSoulPokerScene : public QuestDescriptionScene {
public:
    QuestSoulPokerScene() : QuestDescriptionScene("soul_poker_stage") {}

private:
    void mShow() override
    {
        // A quest without a record of its own has no borders.
        if (!quest_.soulPoker) quest_.soulPoker = std::make_shared<StageMapSoulPokerInfo>();
        StageMapSoulPokerInfo& poker = *quest_.soulPoker;
        const int best = quest_.soulPokerBestScore;
        poker.bestScore = std::max(poker.bestScore, best);
        DungeonData::sharedData().setSoulPokerInfo(quest_.soulPoker);

        showTitle();
        if (Node* panel = addPanel("qst_stage_soulpoker_bg.png", View::kCentre + Point{0, 35})) {
            put(panel,
                KemoLabelTTF::create(best > 0 ? std::to_string(best) : "----", "Formal436BT-Regular", 20),
                {60, 150});
            RewardTexts::addAround(panel, QuestSoulPokerRewardPopup::rewardsToShow(poker), {20, 83});
            if (!poker.totalChipRewards.empty() && best > poker.totalChipRewards.back().chips)
                put(panel, "qst_get02.png", {140, 90});
            addButtons(panel);
        }
        mFadeInEasily();
    }

    void addButtons(Node* panel)
    {
        addBorderButtons(panel, bind(this, &QuestSoulPokerScene::showRewardListPopup),
                         HelpImageLayer::kSoulPoker);
        constexpr int kPokerRanking = 3;
        if (QuestChoice::sRankingEventKind == kPokerRanking)
            addButton(panel, "qst_stage_soulpoker_ranking_btn.png", {250, 40},
                      bind(this, &QuestSoulPokerScene::goToRankingScene));
    }

    void showRewardListPopup() { QuestSoulPokerRewardPopup::show(this, *quest_.soulPoker); }
    void goToRankingScene() { RedirectScene::go(Redirect::RankingEvent); }
};

const RegisteredScreen<QuestSoulPokerScene> registered("QuestSoulPokerScene");

} // namespace
