#include "battle/store/DungeonData.h"
#include "game/core/handover/ExchangeVisit.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/text/TimeTexts.h"
#include "game/ui/help/HelpImageLayer.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/Curtain.h"
#include "game/ui/layer/put.h"
#include "quest/modes/QuestDescriptionScene.h"
#include "quest/modes/QuestTimeAttackRewardPopup.h"
#include "quest/modes/QuestTimeAttackRulePopup.h"
#include "quest/modes/RewardTexts.h"
#include "quest/modes/TimeBorders.h"
#include "quest/rewards/StageUtil.h"

using namespace engine;

namespace {

/// The page of a quest against the clock: the best time so far, and what the next border gives.
class QuestTimeAttackScene : public QuestDescriptionScene {
public:
    QuestTimeAttackScene() : QuestDescriptionScene("time_attack_stage") {}

private:
    void mShow() override
    {
        // A quest without a record of its own has no borders.
        if (!quest_.timeAttack) quest_.timeAttack = std::make_shared<StageMapTimeAttackInfo>();
        StageMapTimeAttackInfo& record = *quest_.timeAttack;
        const int best = quest_.timeAttackBestTime;
        if (best > 0 && (record.bestTime == 0 || record.bestTime > best)) record.bestTime = best;
        DungeonData::sharedData().setTimeAttackInfo(quest_.timeAttack);

        showTitle();
        if (Node* panel = addPanel("qst_stage_timeattack_bg.png", {160, 275})) {
            put(panel, KemoLabelTTF::create(TimeTexts::getBestTimeString(best), "TT_TelopMin-H", 20),
                {70, 150});
            RewardTexts::addAround(panel, TimeBorders::rewardsToShow(record), {20, 83});
            if (TimeBorders::hasReachedAll(record.bestTimeRewards, best))
                put(panel, "qst_get02.png", {140, 90});
            addButtons(panel);
        }
        mFadeInEasily();
    }

    void addButtons(Node* panel)
    {
        addBorderButtons(panel, bind(this, &QuestTimeAttackScene::showRewardListPopup),
                         HelpImageLayer::kTimeAttack);
        addButton(panel, "timeattack_point_btn.png", {135, 33},
                  bind(this, &QuestTimeAttackScene::gotoExchangeScene))
            ->setScale(0.8f);
        addButton(panel, "timeattack_rule_btn.png", {218, 33},
                  bind(this, &QuestTimeAttackScene::showPlayRule))
            ->setScale(0.8f);
    }

    void showRewardListPopup() { QuestTimeAttackRewardPopup::show(this, *quest_.timeAttack); }

    void showPlayRule()
    {
        ask(Method::kGet, fill("/quests/%d/rewards", {quest_.questId}), &QuestTimeAttackScene::showRulePopup);
    }

    void showRulePopup(JSON::Value answer)
    {
        DungeonData::sharedData().setQuestRewardsData(answer);
        QuestTimeAttackRulePopup::show(this, StageUtil::createQuestRegulationExplanation(quest_));
    }

    void gotoExchangeScene()
    {
        Curtain::fall(this, 0.5f, Curtain::kBelowBars,
                      bind(this, [this] { after<&QuestTimeAttackScene::openExchange>(0.3f); }));
    }

    void openExchange()
    {
        ExchangeVisit::sReturnPlace = ExchangeVisit::kTimeAttack;
        ScreenRegister::open("TimeAttackExchangeScene");
    }
};

const RegisteredScreen<QuestTimeAttackScene> registered("QuestTimeAttackScene");

} // namespace
