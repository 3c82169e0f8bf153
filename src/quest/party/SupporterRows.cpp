#include "quest/party/SupporterRows.h"

#include "engine/sprite/progress_bar.h"
#include "game/core/text/fill.h"
#include "game/ui/layer/put.h"
#include "quest/map/QuestSupportersData.h"
#include "units/detail/PlayerPlate.h"
#include "units/sprite/UnitLooks.h"
#include "units/sprite/UnitSpriteCreater.h"

using namespace engine;
using namespace UnitLooks;

namespace {

constexpr uint32_t kCoinFlags = UnitSpriteCreater::kBlendableParam | UnitSpriteCreater::kSpecialAttack;

void addBadge(Node* plate, const char* picture, float x, int32_t count)
{
    if (count <= 0) return;
    put(plate, picture, {x, 18});
    put(plate, KemoLabelTTF::create(std::to_string(count), {.font = kNumberFont, .size = 12, .stroke = 1}),
        {x + 6, 12});
}

void addBonus(Node* plate, const char* picture, float x, float bonus)
{
    put(plate, picture, {x, 17}, Anchor::kLeft);
    const float percent = bonus * 100;
    if (percent > 0)
        put(plate, KemoLabelTTF::create(fill("%.1f%%↑", {percent}), "TT_NewCezanne-M", 9), {x + 42, 22});
}

void addFriendship(Node* plate, const SupporterInfo& supporter)
{
    put(plate, number(std::to_string(int64_t{supporter.fromFellowRank} + supporter.toFellowRank), 13),
        {269, 64});
    put(plate, number(std::to_string(supporter.fromFellowRank), 10), {93, 42});
    put(plate, number(std::to_string(supporter.toFellowRank), 10), {158, 42});
    if (ProgressBar* bar = put(plate, ProgressBar::create("friendbonus_rankup_bar.png"), {226, 51}))
        bar->setPercent(SupporterRows::rankUpPercent(supporter));

    addBadge(plate, "friendbonus_degree_gold.png", 13, supporter.goldBadgeCount);
    addBadge(plate, "friendbonus_degree_silver.png", 38, supporter.silverBadgeCount);
    addBonus(plate, "friendbonus_bonus_exp.png", 75, supporter.expBonus);
    addBonus(plate, "friendbonus_bonus_gold.png", 140, supporter.goldBonus);
    addBonus(plate, "friendbonus_bonus_status.png", 205, supporter.statusBonus);
}

} // namespace

Ref<Node> SupporterRows::mCreateRow(const SupporterInfo& supporter, const Ref<Node>& detailMenu)
{
    const Ref<Sprite> plate = PlayerPlate::createSupporter(supporter, {.coinFlags = kCoinFlags});
    if (supporter.friendly && !QuestSupportersData::sharedData().isEventEnd())
        put(plate, supporter.favorite ? "qst_icon_sadamept_bestfriend.png" : "qst_icon_sadamept.png",
            {297, 52}, Anchor::kLowerRight);
    plate->addChild(detailMenu);
    return PlayerPlate::withHonor(plate, supporter.honor, PlayerPlate::kSupporterOverlap);
}

Ref<Node> SupporterRows::mCreateRowSupporterBonus(const SupporterInfo& supporter)
{
    constexpr float kOverhang = 15;
    const bool isFriend = supporter.friendly || supporter.favorite;
    const Ref<Sprite> plate = blendable(isFriend ? "friendbonus_bg.png" : "friendbonus_bg_guest.png");
    put(plate, KemoLabelTTF::create(supporter.nickname, kBoldFont, 14), {82, 89}, Anchor::kLowerLeft)
        ->shortenWidth(130);
    put(plate, UnitSpriteCreater::createLevelThumbnail(supporter.card, kCoinFlags), {36, 97})->setScale(0.9f);
    put(plate, blendable(PlayerPlate::friendIconOf(supporter.friendly, supporter.favorite)), {218, 85},
        Anchor::kLowerLeft);
    put(plate, fill("heart_gauge_left_%02d.png", {supporter.fromFellowRank}), {111, 39}, Anchor::kLowerLeft);
    put(plate, fill("heart_gauge_right_%02d.png", {supporter.toFellowRank}), {122, 39}, Anchor::kLowerLeft);
    if (isFriend) addFriendship(plate, supporter);

    const Ref<Node> row = Sprite::create();
    put(row, plate, {}, Anchor::kLowerLeft);
    row->setContentSize({plate->contentSize().width, plate->contentSize().height - kOverhang});
    return row;
}

float SupporterRows::rankUpPercent(const SupporterInfo& supporter)
{
    const int64_t span = int64_t{supporter.fellowRankupQuestCount} - supporter.fellowMinQuestCount;
    if (supporter.fellowRankupQuestCount < 1 || span <= 0) return 100;
    const int64_t done = int64_t{supporter.toFellowQuestCount} - supporter.fellowMinQuestCount;
    return 100 * static_cast<float>(done) / static_cast<float>(span);
}
