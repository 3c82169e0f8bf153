// Limit battles, character battles, towers and extra quests.

#include "quest/result/FinalScreen.h"

#include "game/ui/bar/HeaderData.h"
#include "game/ui/dialog/PopupFrame.h"
#include "game/ui/gift/GiftUtil.h"
#include "game/ui/gift/MaterialUtil.h"
#include "game/ui/gift/TicketUtil.h"
#include "quest/map/MapPlace.h"
#include "quest/map/StageMapData.h"
#include "quest/result/ResultMotions.h"
#include "quest/result/ResultTaps.h"

using namespace engine;
using namespace ResultMotions;

namespace {

constexpr int kPanelZ = 18, kRankZ = 100'012;

Ref<Sprite> scaled(const Ref<Sprite>& icon, float scale)
{
    icon->setScale(scale);
    return icon;
}

/// Null for what a limit battle has no picture of.
Ref<Sprite> createCommonReward(const RewardInfo& reward)
{
    constexpr std::pair<std::string_view, const char*> kCurrencies[] = {
        {"GiftItem::FreeDiamond", GiftUtil::kDiammondImage},
        {"GiftItem::FriendPoint", GiftUtil::kFriendImage},
        {"GiftItem::Money", GiftUtil::kGoldImage},
        {"GiftItem::Ring", GiftUtil::kRingImage},
    };
    const std::string& type = reward.contentType;
    if (type == "LimitBreaker" || type == "AntiAreaSkillGrowItem")
        return Sprite::createOrEmpty(MaterialUtil::dropIconName(type, reward.contentId));
    if (type == "QuestTicket") return TicketUtil::createTicketItem(reward.number, reward.ticketType);
    if (type == "Card")
        return scaled(GiftUtil::getGiftImage(
                          {type, reward.contentId, reward.number, reward.rarity, reward.onlySupport}),
                      0.75f);
    for (const auto& [currency, picture] : kCurrencies)
        if (type == currency) return scaled(Sprite::createOrEmpty(picture), 0.4f);
    return nullptr;
}

Ref<Sprite> createBattleReward(const RewardInfo& reward)
{
    if (const Ref<Sprite> icon = createCommonReward(reward)) return icon;
    const bool isBook = reward.contentType == "AbilitySlotAssistNizer";
    return scaled(Sprite::createOrEmpty(isBook ? MaterialUtil::mGetAASIconName(reward.contentId)
                                               : "cmn_treasure_chest.png"),
                  15.0f / 13);
}

Ref<Sprite> createLimitBattleReward(const RewardInfo& reward)
{
    const Ref<Sprite> icon = createCommonReward(reward);
    return icon ? icon : Sprite::createOrEmpty("unit_limitbreak_unknown.jpg");
}

/// `lift` makes room at its foot.
Ref<Node> createBonusPanel(const char* title, const Ref<Sprite>& icon, const std::string& name,
                           float lift = 0)
{
    constexpr float kTop = 302.5f;
    const Ref<Node> panel = PopupFrame::create({kTop, 122, title, "cmn_frame_title02.png"});
    put(panel, icon, {80, kTop - 82 + lift}, Anchor::kFoot);
    const std::string text = fill("クリアボーナス\n%s\nを獲得しました。", {name});
    put(panel, KemoLabelTTF::create(text, {.size = 14, .align = Align::Left}), {130, kTop - 76 + lift},
        Anchor::kLowerLeft)
        ->shortenWidth(12 * 14);
    put(panel, KemoLabelTTF::create("※報酬はメッセージBOXに届けられます", {.size = 12}),
        {160, kTop - 105 + lift}, Anchor::kFoot);
    return panel;
}

/// The road's last floor, reached for the first time.
bool isRoadJustCleared()
{
    const RequiemTowerBattle* road =
        StageMapData::sharedData().getRequiemTowerBattle(MapPlace::sGetLastContentId());
    return road && road->lastFloor == road->currentFloor && road->lastFloor != road->bestFloor;
}

} // namespace

void FinalScreen::showQuibernRankAnnounce(bool first)
{
    const FontDefinition signature{
        .font = "TT_NewCezanne-B", .size = 14, .colour = kYellow, .shadow = kDeepShadow};
    Node* nickname = put(this, KemoLabelTTF::create(HeaderData::getData().getNickname(), signature),
                         {195, 270}, Anchor::kLowerLeft, kRankZ + 1);
    nickname->setRotation(-18);
    fadeInAfter(nickname, 2, 0.2f);

    const auto showBonus = [this, first, nickname] {
        nickname->remove();
        if (const RewardInfo& reward = quest_.limitBattle.reward; first) {
            panel_ = put(this,
                         createBonusPanel("LimitBattle クリアボーナス", createLimitBattleReward(reward),
                                          reward.text, 20),
                         {}, Anchor::kLowerLeft, kPanelZ);
            slideIn(panel_);
        }
        showLimitedBattleActionCount(true);
    };
    GXSSPlayerKemo* herald =
        playOnce(this, {"zyn_system_limtbattle_quibernwin_anime.ssd", {520, 240}, kRankZ});
    herald->setDelayPlay(1.8f, true);
    herald->run(sequence({delay(0.5f), glideTo(0.5f, View::kCentre), delay(4), call(bind(this, showBonus)),
                          glideTo(0.5f, {-320, 240}), removeSelf()}));

    const std::string rank = fill("limit_result_rank_%s.png", {quest_.limitBattle.nextRank});
    playForever(this, {"zyn_system_limitbattle_rankclear_anime.ssd", View::kCentre, kRankZ,
                       replacing({{"limit_rank_dummy.png", rank}})})
        ->setDelayPlay(0.2f);
}

void FinalScreen::showLimitedBattleActionCount(bool cleared)
{
    const int32_t count = DungeonData::sharedData().getLimitBattlePlayerActionCount();
    actionCount_ = put(this, "rst_score.png", {160, 170}, Anchor::kFoot, kRankZ - 1);
    const FontDefinition looks{
        .font = "TT_NewCezanne-B", .size = 19, .colour = {255, 0, 0}, .shadow = kDeepShadow};
    put(actionCount_, KemoLabelTTF::create(fill("%d手", {count}), looks),
        {50 + middleOf(actionCount_).x, 7.5f}, Anchor::kFoot);
    slideIn(actionCount_);
    if (!cleared) {
        loser_ = put(this, "quibern_lose.png", {0, 0}, Anchor::kLowerLeft, 45);
        slideIn(loser_);
    }

    const bool isBest = count < quest_.limitBattleBestScore || quest_.limitBattleBestScore == 0;
    if (isBest) {
        bestMark_ = playForever(this, {"quest_limitbattle_bestscore_anime.ssd", {160, 90}, kRankZ + 6});
        fadeInAfter(bestMark_, 0.8f);
    }
    if (isBest || hasStageClearReward())
        waitForTap(2, &FinalScreen::closeLimitedBattleClearBonus);
    else
        endSlowly();
}

void FinalScreen::closeLimitedBattleClearBonus()
{
    endSlowly();
    slideOut(bestMark_, 0.2f);
    if (!hasStageClearReward()) return;
    for (Node* part : std::initializer_list<Node*>{panel_, actionCount_, loser_})
        slideOut(part, 0.2f);
    mAnimateStageClearReward();
}

void FinalScreen::showCharacterBattleResult(bool first)
{
    const std::string rank = fill("charabattle_rank_%s.png", {quest_.characterBattleRank});
    playForever(this, {"zyn_system_charabattle_rankclear_anime.ssd",
                       {160, first ? 240.0f : 120.0f},
                       kRankZ,
                       replacing({{"charabattle_rank_dummy.png", rank}})})
        ->setDelayPlay(0.2f);
    if (!first) return endSlowly();

    for (const RewardInfo& reward : quest_.characterClearRewards)
        bonuses_.push_back({"CharacterBattle クリアボーナス", reward});
    nextRewardCallBack();
}

void FinalScreen::showExtraQuestResultClearBonus()
{
    for (const RewardInfo& reward : quest_.extraQuestClearRewards)
        bonuses_.push_back(
            {bonuses_.empty() ? "エクストラクエスト クリアボーナス" : "エクストラクエストクリアボーナス",
             reward});
    nextRewardCallBack();
}

void FinalScreen::nextRewardCallBack()
{
    showNextBonus();
    if (!bonuses_.empty())
        waitForTap(0.5f, &FinalScreen::nextRewardCallBack);
    else if (hasStageClearReward())
        waitForTap(2, &FinalScreen::closeBattleClearBonus);
    else
        endSlowly();
}

void FinalScreen::closeBattleClearBonus()
{
    endSlowly();
    slideOut(panel_, 0.3f);
    mAnimateStageClearReward();
}

void FinalScreen::showTowerBattleResult(bool first)
{
    showTowerBattleClearEffect();
    if (first)
        for (const RewardInfo& reward : quest_.towerClearRewards)
            bonuses_.push_back({quest_.requiem ? "ロードクリア報酬" : "タワー初回クリア報酬", reward});
    showNextBonus(1.5f);
    bonuses_.empty() ? endSlowly() : waitForTap(2, &FinalScreen::nextTowerBattleRewardCallBack);
}

void FinalScreen::showTowerBattleClearEffect()
{
    if (!quest_.requiem)
        showClearText(View::kCentre, quest_.towerFloor == quest_.towerFloorMax ? "rst_clear_txttower.png"
                                                                               : "rst_clear_txtfloor.png");
    else if (!result_.lastFloor)
        showClearText(View::kCentre, "rst_areaclear_txtqst.png");
    else if (result_.clearEffect)
        fadeInAfter(playForever(this, {"rtower_result_clear_0001_anime.ssd", View::kCentre, 3}), 0.7f);
}

void FinalScreen::nextTowerBattleRewardCallBack()
{
    // The road's second reward is the one for its end.
    if (quest_.requiem) bonuses_.resize(isRoadJustCleared() ? 1 : 0);
    showNextBonus();
    bonuses_.empty() ? endSlowly() : waitForTap(0.5f, &FinalScreen::nextTowerBattleRewardCallBack);
}

void FinalScreen::showNextBonus(float wait)
{
    slideOut(panel_, 0.3f);
    panel_ = nullptr;
    if (bonuses_.empty()) return;

    const Bonus& bonus = bonuses_.front();
    panel_ = put(this, createBonusPanel(bonus.title, createBattleReward(bonus.reward), bonus.reward.text), {},
                 Anchor::kLowerLeft, kPanelZ);
    slideIn(panel_, wait);
    bonuses_.pop_front();
}
