#include "battle/store/DungeonData.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/text/fill.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"
#include "quest/modes/QuestDescriptionScene.h"
#include "quest/modes/QuestLimitBattleRewardPopup.h"

#include <algorithm>

using namespace engine;

namespace {

using Rank = StageMapLimitBattleInfo;

/// The page of a limit battle, which is ranked by how few launches it took. It shows the next rank, and tells
/// the battle of it.
class QuestScoringStageScene : public QuestDescriptionScene {
public:
    QuestScoringStageScene() : QuestDescriptionScene("scoring_stage") {}

private:
    void mShow() override
    {
        showTitle();
        const std::string current = quest_.limitBattleLabel(quest_.limitBattleCurrentLevel);
        const std::string next = quest_.limitBattleLabel(quest_.limitBattleNextLevel);
        const auto rank = std::ranges::find(quest_.limitBattleRanks, next, &Rank::label);
        const bool isKnown = !next.empty() && rank != quest_.limitBattleRanks.end();
        DungeonData::sharedData().setQuestLimitBattleInfo(isKnown ? *rank : Rank(), current, next);

        if (Node* panel = addPanel("qst_stage_limit_bg.png", {160, 252})) {
            if (isKnown) showRank(panel, *rank);
            if (quest_.limitBattleCurrentLevel == quest_.limitBattleNextLevel)
                put(panel, "qst_get.png", {160, 132});
            showBestScore(panel);
            addChallengeButton(panel, {160, 40});
            addButton(panel, "qst_complete_item_popup_dropitem01_hr.png", {44, 40},
                      bind(this, &QuestScoringStageScene::mShowRewardListPopup))
                ->setScale(0.5f);
        }
        mFadeInEasily();
    }

    void showRank(Node* panel, const Rank& rank)
    {
        constexpr FontDefinition kReward{
            .font = "TT_TelopMin-H",
            .size = 13,
            .align = Align::Left,
            .shadow = FontDefinition::Shadow{.colour = {166, 166, 166}, .opacity = 0.55f}};
        put(panel, fill("qst_stage_btn_clear_%s.png", {rank.label}), {86, 162});
        if (rank.border > 9) addDigit(panel, rank.border / 10 % 10, 112);
        addDigit(panel, rank.border % 10, 124);
        put(panel, KemoLabelTTF::create(rank.reward.text, kReward), {16, 132}, Anchor::kLeft)
            ->shortenWidth(13 * kReward.size);
    }

    void addDigit(Node* panel, int digit, float x)
    {
        constexpr Size kDigit{15, 20};
        const Rect place{{static_cast<float>(digit) * kDigit.width, 0}, kDigit};
        put(panel, Sprite::create("qst_stage_limit_math.png", place), {x, 158});
    }

    void showBestScore(Node* panel)
    {
        constexpr FontDefinition kScore{.font = "TT_TelopMin-B",
                                        .size = 14,
                                        .box = {64, 16},
                                        .align = Align::Right,
                                        .colour = {255, 0, 0}};
        const int best = quest_.limitBattleBestScore;
        put(panel, KemoLabelTTF::create(best > 0 ? fill("%d手", {best}) : "----", kScore), {150, 96},
            Anchor::kRight);
    }

    void mShowRewardListPopup() { QuestLimitBattleRewardPopup::show(this, quest_.limitBattleRanks); }
};

const RegisteredScreen<QuestScoringStageScene> registered("QuestScoringStageScene");

} // namespace
