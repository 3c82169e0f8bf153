#include "quest/rewards/QuestMissionDetailLayer.h"

#include "engine/director/view.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"
#include "quest/rewards/QuestMissions.h"
#include "quest/rewards/StageUtil.h"

using namespace engine;
using namespace QuestMissions;

namespace {

constexpr float kOnlyCardY = 271, kOnlyContentsY = 209;
constexpr float kRewardY = 20;
constexpr float kLineHeight = 24;

} // namespace

QuestMissionDetailLayer::QuestMissionDetailLayer(Size rewardSize) : rewardSize_(rewardSize)
{
    const Tally sum = tally(DungeonData::sharedData().getQuestRewardsData().missions);
    if (sum.masterConditions == 0) {
        if (sum.clearsNeeded > 0) put(this, "qst_bg_numoftime_clearreward.png", {160, 220});
        addCountMission(kOnlyCardY, kOnlyContentsY);
    } else if (sum.clearsNeeded <= 0) {
        addMasterMission(kOnlyCardY, kOnlyContentsY);
    } else {
        addMasterMission(365, sum.masterConditions == 1 ? 280 : sum.masterConditions == 2 ? 292 : 304);
        addCountMission(182, 116);
    }
}

Node* QuestMissionDetailLayer::addHolder(float y)
{
    return put(this, Node::create(), {View::kCentre.x, y});
}

void QuestMissionDetailLayer::addMasterMission(float cardY, float contentsY)
{
    Node* card = addHolder(cardY);
    put(card, "qst_title_master_clearreward.png", {0, 0});
    addCard(card, {.kind = "round", .top = -18, .filled = 118, .bottom = -146});

    const Mission* mission = findMasterMission();
    if (!mission) return;
    Node* contents = addHolder(contentsY);
    StageUtil::showRewardIcon(contents, *mission, rewardSize_, kRewardY, 0, 1);
    float y = -19;
    for (const Condition& condition : mission->conditions) {
        Node* line = addLine(contents, condition.humanReadableCondition, y, Anchor::kCentre, y - 1);
        if (isMet(condition)) markAsMet(line);
        y -= kLineHeight;
    }
}

void QuestMissionDetailLayer::addCountMission(float cardY, float contentsY)
{
    Node* card = addHolder(cardY);
    put(card, "qst_title_numoftime_clearreward.png", {0, 0});
    addCard(card, {.kind = "round", .top = -18, .filled = 70, .bottom = -97});

    const Mission* mission = findCountMission();
    if (!mission) return;
    Node* contents = addHolder(contentsY);
    StageUtil::showRewardIcon(contents, *mission, rewardSize_, kRewardY, 0, 1);
    const Condition& condition = mission->conditions.front();
    Node* line = addLine(contents, describeCount(condition), -18, Anchor::kCentre, -20);
    if (isMet(condition)) markAsMet(line);
}
