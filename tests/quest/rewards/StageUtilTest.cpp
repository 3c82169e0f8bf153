#include "quest/rewards/StageUtil.h"

#include "quest/rewards/QuestRewardFileNameCreater.h"
#include "tests/game/ui/PlayerFiles.h"

#include <gmock/gmock.h>

namespace {

class Regulations : public testing::Test {
    PlayerFiles files_;
    MemoryAssets assets_{{{"attribute_00001.json", R"({"ripple": true})"},
                          {"attribute_00002.json", "{}"},
                          {"literals_character_groups.json", R"({"ripple": "水べ"})"}}};

protected:
    struct Ids {
        std::vector<int32_t> elements{}, rarities{}, attributes{};
    };
    static StageMapQuestInfo questWith(const Ids& ids)
    {
        return {.colorRegulationIds = ids.elements,
                .rarityRegulationIds = ids.rarities,
                .attributeRegulationIds = ids.attributes};
    }
    static UserCardInfo unit(const char* element, int rarity, int character = 0, int chapter = 0)
    {
        return {.userCardId = 1, .rarity = rarity, .mainElement = element, .character = {chapter, character}};
    }
};

} // namespace

TEST_F(Regulations, WhoMayEnter)
{
    const struct {
        const char* name;
        Ids ids;
        UserCardInfo unit;
        bool enters;
    } cases[] = {
        {"listed rarity", {.rarities = {2, 3}}, unit("red", 330), true},
        {"other rarity", {.rarities = {2, 3}}, unit("red", 400), false},
        {"above the least", {.rarities = {12}}, unit("red", 400), true},
        {"below the least", {.rarities = {12}}, unit("red", 200), false},
        {"listed element", {.elements = {1, 8}}, unit("silver", 100), true},
        {"other element", {.elements = {1, 8}}, unit("white", 100), false},
        {"unknown element", {.elements = {6}}, unit("pink", 100), false},
        {"by its part", {.attributes = {3, 12}}, unit("red", 100, 2, 3), true},
        {"by its group", {.attributes = {3, 12}}, unit("red", 100, 1, 1), true},
        {"by neither", {.attributes = {3, 12}}, unit("red", 100, 2, 1), false},
        {"without a file", {.attributes = {3}}, unit("red", 100, 9, 1), true},
    };
    for (const auto& one : cases)
        EXPECT_EQ(StageUtil::isValidDeckBattleTypeRegulation({}, one.unit, questWith(one.ids)).isValid(),
                  one.enters)
            << one.name;

    UserDeckInfo team;
    team.members[0].card = unit("blue", 400);
    team.members[3].card = unit("red", 100);
    const auto result = StageUtil::isValidDeckBattleTypeRegulation(team, {}, questWith({{1}, {13}}));
    EXPECT_TRUE(result.failsElement && result.failsRarity && !result.failsAttribute);
}

TEST_F(Regulations, AreToldTheShorterWay)
{
    const std::pair<Ids, std::string> cases[] = {
        {{.rarities = {2, 3}}, "レアリティがＲ,ＳＲの"},
        {{.rarities = {1, 2, 3}}, "レアリティがＳＳＲ以外の"},
        {{.rarities = {1, 2, 3, 4}}, "全レアリティの"},
        {{.elements = {1}, .rarities = {13}}, "レアリティがＳＳＲ以上の赤属性"},
        {{.elements = {1, 2, 3, 4, 5, 8}}, "金属性以外"},
        {{.elements = {2, 3, 1}, .attributes = {12, 1}}, "赤,緑,青属性かつ、1部,水べ"},
    };
    for (const auto& [ids, who] : cases)
        EXPECT_EQ(StageUtil::createQuestRegulationExplanation(questWith(ids)),
                  "このクエストは" + who + "ユニットが突入可能ッ！");
    EXPECT_EQ(StageUtil::createQuestRegulationExplanation({}), "");
}

TEST(TreasurePictures, OnlyWhatHasAPictureIsShownOpening)
{
    const struct {
        ItemBase item;
        const char* picture; // null: not shown
    } cases[] = {
        {{3, "LimitBreaker"}, "item_limitbreak_03_l.png"},
        {{0, "LimitBreaker"}, nullptr},
        {{305, "AntiAreaSkillGrowItem"}, "item_break_05_l.png"},
        {{300, "AntiAreaSkillGrowItem"}, "unit_limitbreak_unknown.jpg"},
        {{41234, "GiftItem::Wildcard"}, "complete_reward_412.png"},
        {{1, "GiftItem::StageKey"}, "qst_dropitem_daiya.png"},
        {{1, "GashaTicket"}, nullptr},
        {{1, "Card", 300}, "frame_non_sr_red.png"},
        {{1, "Card", 250}, nullptr},
    };
    for (const auto& [item, picture] : cases) {
        DropCompStageInfo treasure;
        static_cast<ItemBase&>(treasure) = item;
        treasure.rank = 2;
        const auto change = QuestRewardFileNameCreater::getTreasureAnimationChange(treasure);
        ASSERT_EQ(change.has_value(), picture != nullptr) << item.contentType << item.contentId;
        if (!change) continue;
        EXPECT_EQ(change->getChangeFileNameList().front(), "quest_drop_comp_treasure_box_r_0001.png");
        EXPECT_EQ(change->getChangeFileNameList().back(), picture);
    }
}
