#include "quest/start/QuestStartRequests.h"

#include "battle/resume/BattleResumeDatabase.h"
#include "game/core/records/UserDeckData.h"
#include "quest/map/MapPlace.h"
#include "quest/map/QuestChoice.h"
#include "quest/map/QuestSupportersData.h"
#include "quest/map/StageMapData.h"
#include "quest/start/SoulChipLesson.h"

using gorvanApp::util::CXJsonValue;

namespace QuestStartRequests {
namespace {

bool isSoulPoker()
{
    const auto quest = StageMapData::sharedData().getStageMapQuestInfo(DungeonData::getCurrentQuestID());
    return quest && quest->eventSoulPoker;
}

/// An empty slot keeps its place.
CXJsonValue::Array attachments(const SupporterInfo& supporter)
{
    CXJsonValue::Array ids;
    for (const int64_t id : supporter.attachedUserCardIds)
        ids.push_back(id > 0 ? CXJsonValue(id) : CXJsonValue(nullptr));
    return ids;
}

CXJsonValue::Array bets(const StageMapSoulPokerInfo& poker)
{
    CXJsonValue::Array list;
    for (const BetInfo& bet : poker.bets)
        if (bet.userCardId >= 1 && bet.bet > 0) list.emplace_back(CXJsonValue::Array{bet.cardId, bet.bet});
    return list;
}

} // namespace

Body startBody(const DungeonData& session, const std::string& mtime)
{
    const SupporterInfo& supporter = session.getSupporterInfo();
    const UserCardInfo& card = supporter.card;
    const int part = MapPlace::sGetLastPartId();
    Body body{{"supporter_id", DungeonData::getCurrentSupporterID()},
              {"deck_order", DungeonData::getCurrentDeckIndex()},
              {"mtime", mtime},
              {"supporter_user_card_id", card.userCardId},
              {"supporter_attachment_user_card_ids", attachments(supporter)},
              {"supporter_attack", card.attack},
              {"supporter_hit_point", card.hitPoint},
              {"supporter_charm", card.charm},
              {"supporter_reach", card.reach},
              {"supporter_tap_action_range", card.tapActionRange},
              {"chronicle", part >= 1 && part <= 3}};
    if (supporter.supporterDeckId >= 1) body["supporter_deck_id"] = supporter.supporterDeckId;
    if (card.antiAreaSkillId1 > 0) body["supporter_anti_area_skill_id_1"] = card.antiAreaSkillId1;
    if (card.antiAreaSkillId2 > 0) body["supporter_anti_area_skill_id_2"] = card.antiAreaSkillId2;
    if (QuestSupportersData::sharedData().isFixingFriendFromSupporterID(supporter.supporterId))
        body["fixed_supporter"] = true;
    if (session.randomQuest) body["random_quest_flag"] = true;
    return body;
}

Body executeBody(const DungeonData& session, int64_t challengeId, const std::string& mtime)
{
    Body body{{"mtime", mtime}, {"challenge_id", challengeId}, {"use_ticket", QuestChoice::sUseTicket}};
    const StageMapSoulPokerInfo* poker = session.getQuestInfo().soulPoker.get();
    if (!poker || !isSoulPoker()) return body;
    if (CXJsonValue::Array list = bets(*poker); !list.empty()) body["bet_life_points"] = std::move(list);
    return body;
}

void readStartAnswer(DungeonData& session, JSON::Value answer, const std::string& mtime)
{
    if (const JSON::Value quest = answer.getValue("quest")) {
        if (const JSON::Value aims = quest.getValue("quest_rewards"); aims.getLength() > 0)
            session.setQuestMissionRewards(aims);
        QuestChoice::sInitQuestRewardConditions(session.getQuestRewardsData().missions);
    }

    if (StageMapData::isSoulChipTutorialStage(MapPlace::sGetLastContentId()))
        session.setData(soulChipLesson(answer).getRoot(), true, mtime);
    else
        session.setData(answer, true, mtime);

    const DungeonData::QuestInfo& quest = session.getQuestInfo();
    BattleResumeDatabase& saved = *BattleResumeDatabase::getInstance();
    if (quest.soulPoker && quest.soulPoker->betTotal > 0) saved.saveSoulPokerInitialInfo();
    if (quest.timeAttack) saved.saveTimeAttackInfo();
}

void mUpdateCurrentSoulChipWhenExecute(DungeonData& session, JSON::Value answer)
{
    if (!isSoulPoker()) return;
    const auto team = static_cast<size_t>(DungeonData::getCurrentDeckIndex() - 1);
    const JSON::Value members = answer.getValue("deck_card_life_points");
    for (size_t i = 0; i < std::min(members.getLength(), UserDeckInfo::kMembers); ++i) {
        const int64_t userCardId = JSON::getInteger64(members.getValue(i), "user_card_id");
        const int32_t points = JSON::getInteger32(members.getValue(i), "life_point");
        UserDeckData::sharedUserDeckData().setLifePoint(team, userCardId, points);
        for (DungeonData::UnitData& unit : session.getDeckData().units)
            if (unit.card.userCardId == userCardId) unit.card.currentLifePoint = points;
    }
}

} // namespace QuestStartRequests
