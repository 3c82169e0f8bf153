#include "quest/rewards/QuestMissions.h"

#include "game/core/text/fill.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"

#include <algorithm>

using namespace engine;

namespace QuestMissions {

namespace {

enum Z { kCardZ = -2, kPlateZ = -1, kTextZ = 1, kBadgeZ };

const Mission* findFirst(bool (*isOfKind)(const Mission&))
{
    for (const Mission& mission : DungeonData::sharedData().getQuestRewardsData().missions)
        if (mission.id > 0 && isOfKind(mission)) return &mission;
    return nullptr;
}

} // namespace

bool isCountMission(const Mission& mission)
{
    return mission.conditions.size() == 1 &&
           mission.conditions.front().conditionType == DungeonData::kClearQuest;
}

bool isMasterMission(const Mission& mission)
{
    return !mission.conditions.empty() && !isCountMission(mission);
}

const Mission* findCountMission()
{
    return findFirst(isCountMission);
}

const Mission* findMasterMission()
{
    return findFirst(isMasterMission);
}

Tally tally(const std::vector<Mission>& missions)
{
    Tally sum;
    for (const Mission& mission : missions) {
        if (isCountMission(mission)) {
            sum.clears = mission.conditions.front().currentCount;
            sum.clearsNeeded = mission.conditions.front().targetCount;
        } else {
            sum.masterConditions += static_cast<int>(mission.conditions.size());
            sum.metMasterConditions += static_cast<int>(std::ranges::count_if(mission.conditions, isMet));
        }
    }
    return sum;
}

void addCard(Node* parent, const Card& card)
{
    constexpr float kHalfAnEnd = 5;
    const auto add = [&](const char* piece, float y, Point anchor) {
        return put(parent, fill("qst_frame_%s_%s_clearreward.png", {card.kind, piece}), {0, y}, anchor,
                   kCardZ);
    };
    add("top", card.top, Anchor::kCentre);
    Sprite* middle = add("middle", card.top - kHalfAnEnd, Anchor::kTop);
    if (const float height = middle->contentSize().height; height > 0)
        middle->setScaleY(card.filled / height);
    add("bottom", card.bottom, Anchor::kCentre);
}

std::string describeCount(const Condition& condition)
{
    return fill("%s(現在 %02d/%02d回)",
                {condition.humanReadableCondition, condition.currentCount, condition.targetCount});
}

KemoLabelTTF* addLine(Node* parent, const std::string& text, float y, Point anchor, float plateY)
{
    put(parent, "qst_bg_text_clearreward.png", {0, plateY}, Anchor::kCentre, kPlateZ);
    KemoLabelTTF* line = put(parent, KemoLabelTTF::create(text, {.size = 12}), {0, y}, anchor, kTextZ);
    line->shortenWidth(240);
    return line;
}

Sprite* addBadge(Node* line)
{
    Sprite* badge =
        put(line->parent(), "msn_badge_achieve.png", {90, line->position().y}, Anchor::kCentre, kBadgeZ);
    badge->setScale(kBadgeScale);
    return badge;
}

void markAsMet(Node* line)
{
    line->setColour(kMetColour);
    addBadge(line);
}

} // namespace QuestMissions
