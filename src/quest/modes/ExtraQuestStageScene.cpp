/*
 * Shows the page of an extra quest on top of QuestDescriptionScene, which has read the quest into
 * quest_ by the time it calls mShow. mShow hands the clear rewards to the shared DungeonData and
 * then puts up the title, the reward panel and the challenge button. Other screens open the page
 * by its registered name.
 */
#include "battle/store/DungeonData.h"
#include "engine/director/view.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/text/fill.h"
#include "game/ui/layer/put.h"
#include "quest/modes/QuestDescriptionScene.h"
#include "quest/modes/RewardTexts.h"

using namespace engine;

namespace {

/// The page of an extra quest: a harder one that a cleared stage has opened, with rewards for its first
/// clear.
class ExtraQuestStageScene : public QuestDescriptionScene {
public:
    ExtraQuestStageScene() : QuestDescriptionScene("extra_quest") {}

private:
    void mShow() override
    {
        DungeonData::sharedData().setExtraQuestClearRewards(quest_.extraQuestRewards);
        Node* ground = put(this, "qst_4extra_bg.png", View::kCentre);
        put(ground, fill("qst_4select_ttl_%d.png", {quest_.descriptionBgId}), {4, 435}, Anchor::kUpperLeft);

        // Without a panel the rewards and the mark for a cleared quest are left out, but the
        // challenge button still comes.
        if (Node* panel = addPanel(fill("qst_4extra_%d_bg.png", {quest_.descriptionBgId}), {160, 265})) {
            RewardTexts::addColumn(panel, quest_.extraQuestRewards, {20, 80});
            if (quest_.cleared) put(panel, "qst_get02.png", {130, 90});
        }
        addChallengeButton(this, {160, 110});
        mFadeInEasily();
    }
};

const RegisteredScreen<ExtraQuestStageScene> registered("ExtraQuestStageScene");

} // namespace
