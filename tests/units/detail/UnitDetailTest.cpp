#include "units/detail/UnitInfoLayer.h"

#include "engine/input/back_key.h"
#include "tests/engine/hand.h"
#include "tests/engine/stage.h"
#include "tests/game/ui/PlayerFiles.h"
#include "tests/units/Shown.h"
#include "units/detail/UnitSkillAbilityPopupLayer.h"

using namespace engine;
using SkillPopup = UnitSkillAbilityPopupLayer;

namespace {

constexpr int kOpening = 36; // frames

class UnitDetail : public StageTest, protected SkillPopup::Owner {
protected:
    UnitDetail()
    {
        list->setTouchable(true);
        screen->addChild(list);
        scene->addChild(screen);
        frames(1);
        unit.rarity = 300;
        unit.limitBreakMaxCount = 4;
        unit.character.characterId = 7;
    }

    bool getIsOwn() const override { return isOwn; }
    void setDeckPosition(int) override {}
    void abilitySelectButtonCallBack() override { ++choices; }
    void abilityImitateButtonCallBack() override {}

    /// Of a unit whose slots are open.
    Ref<SkillPopup> openSlots()
    {
        paintPictures({"unit_list_ability_base.png"}, 320, 66);
        unit.limitBreakCount = 4;
        const Ref<SkillPopup> popup = SkillPopup::create({.member = {.card = unit}, .owner = this});
        popup->setPosition(160, 240);
        screen->addChild(popup);
        return popup;
    }
    void tapSecondSlot()
    {
        frames(30);
        Hand::tap({100, 105});
        frames(30);
    }

    PlayerFiles files;
    Ref<Layer> screen = Layer::create(), list = Layer::create();
    UserCardInfo unit;
    bool isOwn = true;
    int choices = 0;
};

} // namespace

TEST_F(UnitDetail, ClosesOnceAndNotBeforeItIsOpen)
{
    int closed = 0;
    UnitInfoLayer::open(screen, unit, [&] { closed += list->isTouchable() ? 1 : 100; });
    frames(1);
    pressBackKey();
    frames(kOpening);
    EXPECT_FALSE(list->isTouchable());
    pressBackKey();
    pressBackKey();
    frames(1);
    EXPECT_EQ(closed, 1);
    EXPECT_FALSE(screen->child(UnitInfoLayer::kPlace));
}

TEST_F(UnitDetail, HasTheTabsThatTheUnitFills)
{
    const Pictures pictures({"unit_tab_skill_on_3.png", "unit_tab_stand_off_4.png",
                             "unit_tab_antiareaskill_off_5.png", "unit_tab_0011_on.png"});
    const auto shown = [&](const UnitInfoLayer::Options& options = {}) {
        return pictures.in(UnitInfoLayer::open(screen, unit, {}, options));
    };
    EXPECT_TRUE(shown().starts_with("unit_tab_skill_on_3.png"));
    const MemoryAssets profile(
        MemoryAssets::Files{{"character_profile_8.json", R"({"stand_description": "…"})"}});
    unit.character.characterId = 8;
    EXPECT_TRUE(shown().starts_with("unit_tab_stand_off_4.png"));
    EXPECT_TRUE(
        shown({.custom = {.customAntiAreaSkillId2 = 1001}}).starts_with("unit_tab_antiareaskill_off_5.png"));
    unit.onlySupport = true;
    EXPECT_TRUE(shown().starts_with("unit_tab_0011_on.png"));
}

TEST_F(UnitDetail, ThePopupListsTheSlotsThatTheUnitCanHave)
{
    const MemoryAssets words(MemoryAssets::Files{{"dictionary_common.json", R"({
        "deck_empty_ability_name": "empty", "deck_locked_addon_ability_name": "locked",
        "deck_ability_2_condition": "two", "deck_ability_3_condition": "three"})"}});
    const auto slots = [&] {
        const std::string all = textsIn(SkillPopup::create({.member = {.card = unit}, .owner = this}));
        return all.substr(std::min(all.find("empty"), all.find("locked")));
    };
    unit.limitBreakMaxCount = 3;
    EXPECT_EQ(slots(), "locked|two|locked|three|");
    isOwn = false;
    EXPECT_EQ(slots(), "locked||locked||");
    unit.limitBreakCount = 2;
    unit.abilitySlots = {{1, {7, 25}}, {2, {3, 10}}};
    EXPECT_EQ(slots(), "empty|7/10|25%|locked||-/10|-|");
    unit.rarity = 200;
    EXPECT_EQ(slots(), "empty|7/10|25%|");
    unit.limitBreakCount = 3;
    EXPECT_EQ(slots(), "empty|7/10|25%|empty|3/10|10%|");
}

TEST_F(UnitDetail, AChosenSlotIsToldWithWhatIsEquippedUnlessTheTeamIsLocked)
{
    unit.abilitySlots = {{1, {.userCardId = 11}}, {2, {}}, {3, {.userCardId = 13}}, {4, {.userCardId = -5}}};
    const Ref<SkillPopup> popup = openSlots();
    tapSecondSlot();
    EXPECT_EQ(choices, 1);
    EXPECT_EQ(SkillPopup::sSelectedSlot, 2);
    EXPECT_EQ(SkillPopup::sEquipedCardNo, (std::array<int64_t, 4>{11, -1, 13, -1}));

    popup->mShowLockIcon();
    tapSecondSlot();
    EXPECT_EQ(choices, 1);
}

TEST_F(UnitDetail, OnlyTheirOwnTeamsSlotsCanThePlayerFill)
{
    const auto offers = [](const Ref<SkillPopup>& popup) {
        return textsIn(popup).find("アビリティ装備する") != std::string::npos;
    };
    EXPECT_TRUE(offers(openSlots()));
    screen->removeAllChildren();
    isOwn = false;
    EXPECT_FALSE(offers(openSlots()));
    tapSecondSlot();
    EXPECT_EQ(choices, 0);
}
