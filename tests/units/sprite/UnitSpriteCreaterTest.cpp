#include "units/sprite/UnitSpriteCreater.h"

#include "tests/engine/stage.h"
#include "tests/units/Shown.h"

#include <gtest/gtest.h>

using namespace engine;
using Unit = UnitSpriteCreater;

namespace {

UserCardInfo wolf()
{
    UserCardInfo unit;
    unit.number = 4;
    unit.rarity = 300;
    unit.mainElement = "red";
    unit.level = 12;
    unit.maxLevel = 40;
    unit.hitPoint = 1200;
    unit.attack = 900;
    return unit;
}

struct UnitCoin : testing::Test {
    UnitCoin()
    {
        paintPictures({"coin_s_sr.png", "zyn_piece_4.png", "unit_listicon_sr.png", "unit_listicon_deck.png",
                       "unit_listicon_new.png", "unit_listicon_gray.png", "unit_listicon_rank_number.png"});
    }
};

} // namespace

TEST_F(UnitCoin, TheArtCanComeLater)
{
    const Ref<Sprite> coin = Unit(wolf()).getThumbnail(false);
    EXPECT_EQ(coin->contentSize(), Unit::kCoin);
    auto* art = coin->child(Unit::kCoinTag)->child<Sprite>(Unit::kArtTag);
    ASSERT_TRUE(art);
    EXPECT_FALSE(art->texture());
    EXPECT_TRUE(Unit::appendUnitCharacterImage(coin, wolf()));
    EXPECT_TRUE(art->texture());
    const Ref<Sprite> other = Sprite::create();
    EXPECT_FALSE(Unit::appendUnitCharacterImage(other, wolf()));
}

TEST_F(UnitCoin, MarksFollowTheFlags)
{
    Unit creater(wolf());
    EXPECT_FALSE(creater.getThumbnail()->child(Unit::kPlateTag));
    EXPECT_FALSE(creater.getThumbnail()->child(Unit::kGrayTag)->isVisible());
    creater.displayFlags |= Unit::kNewMark | Unit::kGray;
    EXPECT_TRUE(creater.getThumbnail()->child(Unit::kPlateTag));
    EXPECT_TRUE(creater.getThumbnail()->child(Unit::kGrayTag)->isVisible());
}

TEST_F(UnitCoin, PicturesStayLoadedUntilTheLastMenuHasEnded)
{
    const auto isKept = [] {
        Object::destroyParked();
        Textures::removeUnused();
        return Textures::find("unit_listicon_new.png") != nullptr;
    };
    Unit::beginUseCache();
    EXPECT_TRUE(Unit::createSprite("unit_listicon_new.png"));
    Unit::beginUseCache();
    Unit::endUseCache();
    EXPECT_TRUE(isKept());
    Unit::endUseCache();
    EXPECT_FALSE(isKept());
}

TEST_F(UnitCoin, FileNamesTellTheRarity)
{
    UserCardInfo unit = wolf();
    EXPECT_EQ(Unit(unit).getCoinImageFileName(), "coin_m_sr.png");
    unit.onlySupport = true;
    unit.rarity = 400;
    EXPECT_EQ(Unit(unit).getCoinImageFileName('l'), "ability_coin_l_ssr.png");
}

TEST_F(UnitCoin, HasAStarForEachLimitBreakButTheFifth)
{
    paintPictures({"star_0001.png", "star_0002.png", "star_0003.png"});
    for (const auto& [breaks, stars] : {std::pair(2, 2), {4, 4}, {5, 4}, {99'999'999, 4}})
        EXPECT_EQ(Unit::getLimitBreakCountGauge("star", 1, breaks, false)->children().size(), stars)
            << breaks;
}

TEST_F(UnitCoin, TheRankHasADigitLessAndALeadingMark)
{
    struct Case {
        int32_t rank;
        size_t signs;
    };
    for (const Case& row : {Case{1, 0}, Case{2, 2}, Case{11, 3}, Case{123456, 5}}) {
        UserCardInfo unit = wolf();
        unit.rank = row.rank;
        const Ref<Node> target = Node::create();
        Unit(unit).showRank(target, Unit::kCoin);
        size_t signs = 0;
        for (Node* sign : target->children())
            signs += sign != nullptr;
        EXPECT_EQ(signs, row.signs) << row.rank;
    }
}

TEST_F(UnitCoin, TheValueFollowsTheOrderOfTheList)
{
    const Unit creater(wolf());
    EXPECT_EQ(textsIn(creater.createParamLabel(Unit::changeAttributeToSort(0))), "12 |");
    EXPECT_EQ(textsIn(creater.createParamLabel(Unit::changeAttributeToSort(2))), "12 |1200|");
    EXPECT_EQ(textsIn(creater.createParamLabel(Unit::changeAttributeToSort(12))), "12 | 2100|");
    EXPECT_EQ(textsIn(creater.createParamLabel(Unit::kSupportCost)), "12 |-|");

    UserCardInfo skilled = wolf();
    skilled.cost = 16;
    skilled.tapActionRange = 62;
    skilled.reach = 46;
    skilled.commandSkill.level = 3;
    skilled.supportSkill = {.skillId = 4001001, .level = 4, .cost = 5};
    skilled.abilitySlots = {{1, {.currentLevel = 6}}, {2, {.currentLevel = 1}}};
    const struct {
        int sortType;
        const char* value;
    } cases[] = {{4, "16"},   {5, "5"},   {15, " 3"}, {16, " 62"},
                 {17, " 46"}, {18, " 4"}, {25, " 4"}, {26, " 7"}};
    for (const auto& [sortType, value] : cases)
        EXPECT_EQ(textsIn(Unit(skilled).createParamLabel(Unit::changeAttributeToSort(sortType))),
                  "12 |" + std::string(value) + "|")
            << sortType;

    EXPECT_EQ(textsIn(creater.createParamLabel(Unit::kLevelOfMax)), "12 |/40|");
    UserCardInfo full = wolf();
    full.level = full.maxLevel;
    EXPECT_EQ(textsIn(Unit(full).createParamLabel(Unit::kLevel)), "40 |Max|");
}

TEST_F(StageTest, EachCoinShowsItsValueFirstAndThenItsLevel)
{
    const auto addPlate = [&] {
        const Ref<Sprite> plate = Unit(wolf()).createParamLabel(Unit::kAttack);
        scene->addChild(plate);
        return plate;
    };
    const auto valueOn = [](const Ref<Sprite>& plate) {
        int opacity = -1;
        for (Node* part : plate->children())
            if (as<Label>(part)) opacity = part->opacity();
        return opacity;
    };
    const Ref<Sprite> first = addPlate();
    frames(60);
    const Ref<Sprite> scrolledIn = addPlate();
    frames(75);
    EXPECT_GT(valueOn(first), 0);
    EXPECT_LT(valueOn(first), 255);
    EXPECT_EQ(valueOn(scrolledIn), 255);
    frames(30);
    EXPECT_EQ(valueOn(first), 0);
}
