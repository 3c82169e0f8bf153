#include "engine/sprite/sprite.h"
#include "quest/modes/QuestSoulPokerRewardPopup.h"
#include "quest/modes/RequiemRoadAreaResetPopupLayer.h"
#include "quest/modes/TowerPanel.h"
#include "tests/engine/stage.h"
#include "tests/game/ui/Pictures.h"
#include "tests/game/ui/PlayerFiles.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

TEST(TowerPanels, ShowWhoMayEnterAndTheTop)
{
    using Ids = std::vector<int32_t>;
    const struct {
        const char* name;
        const char* floor;
        bool locked;
        Ids colours, rarities;
        const char* picture;
    } kCases[] = {
        {"plain", "1", false, {}, {}, "qst_stage_towerbattle_bg_0001.png"},
        {"plain, the top, closed", "3", true, {}, {}, "qst_stage_towerbattle_bg_0002_off.png"},
        {"one element", "1", false, {3}, {}, "qst_stage_towerbattle_bg_0001_technical_green.png"},
        {"at the top", "3", false, {8}, {}, "qst_stage_towerbattle_bg_0002_technical_silver.png"},
        {"two", "1", false, {3, 2}, {}, "qst_stage_towerbattle_bg_0001_technical_special.png"},
        {"and a rarity", "1", false, {3}, {4}, "qst_stage_towerbattle_bg_0001_technical_special.png"},
        {"closed", "1", true, {3}, {}, "qst_stage_towerbattle_bg_0001_technical_off.png"},
    };
    for (const auto& c : kCases) {
        StageMapQuestInfo floor;
        floor.positionText = c.floor;
        floor.questCountText = "3";
        floor.locked = c.locked;
        floor.colorRegulationIds = c.colours;
        floor.rarityRegulationIds = c.rarities;
        EXPECT_EQ(TowerPanel::mCreateTowerBaseImage(floor), c.picture) << c.name;
    }
}

TEST(RequiemTower, OffersTheEarlierAreasOfItsInterval)
{
    using Popup = RequiemRoadAreaResetPopupLayer;
    EXPECT_THAT(Popup::areasToReturnTo(25, 10), ElementsAre(20, 10, 1));
    EXPECT_THAT(Popup::areasToReturnTo(20, 10), ElementsAre(10, 1)) << "not the one where the player is";
    EXPECT_THAT(Popup::areasToReturnTo(3, 1), ElementsAre(2, 1));
    EXPECT_THAT(Popup::areasToReturnTo(9, 0), ElementsAre(1)) << "the server named no interval";
    EXPECT_EQ(Popup::areasToReturnTo(100'000'000, 1).size(), 1000u) << "or nonsense";
}

TEST(SoulPokerPage, OffersTheNextBorderOrElseTheLast)
{
    const auto offered = [](int best) {
        StageMapSoulPokerInfo poker;
        poker.bestScore = best;
        for (const int chips : {10, 20, 30})
            poker.totalChipRewards.push_back({.chips = chips, .rewards = {{.text = std::to_string(chips)}}});
        const std::vector<RewardInfo> rewards = QuestSoulPokerRewardPopup::rewardsToShow(poker);
        return rewards.empty() ? "" : rewards.front().text;
    };
    EXPECT_EQ(offered(0), "10");
    EXPECT_EQ(offered(15), "20");
    EXPECT_EQ(offered(30), "") << "on the last border there is nothing to tell";
    EXPECT_EQ(offered(35), "30");
    EXPECT_TRUE(QuestSoulPokerRewardPopup::rewardsToShow({}).empty());
}

class SoulPokerList : public engine::StageTest {
    PlayerFiles files_;
};

TEST_F(SoulPokerList, MarksWhatTheBestScoreHasPaid)
{
    constexpr const char* kReceived = "qst_stamp_soulpoker_settled.png";
    paintPictures({kReceived});
    const auto marks = [&](int best) {
        StageMapSoulPokerInfo poker;
        poker.bestScore = best;
        for (const int chips : {10, 20, 30})
            poker.totalChipRewards.push_back({.chips = chips});
        const engine::Ref<engine::Node> screen = node();
        QuestSoulPokerRewardPopup::show(screen, poker);
        int count = 0;
        visit(screen, [&](engine::Node* part) {
            const auto* sprite = engine::as<engine::Sprite>(part);
            count += sprite && sprite->texture() == engine::Textures::find(kReceived);
        });
        return count;
    };
    EXPECT_EQ(marks(19), 1);
    EXPECT_EQ(marks(20), 2) << "a border pays who stands on it, too";
}
