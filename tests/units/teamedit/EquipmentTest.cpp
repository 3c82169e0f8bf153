// Who may serve a team, how a member's slots are filled, and what the server is told of it.

#include "game/core/records/UnitCacheController.h"
#include "units/teamedit/AbilitySlotChoice.h"
#include "units/teamedit/DeckNomination.h"
#include "units/teamedit/MemberAttachments.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using testing::ElementsAre;

namespace {

enum Element { kBlack = 2, kBlue = 4, kRed = 5, kGold = 7 };

/// Its ability costs 2.
UserCardInfo unit(int64_t id, int element = kRed, int32_t cost = 2)
{
    UserCardInfo unit;
    unit.userCardId = id;
    unit.number = static_cast<int32_t>(id);
    unit.mainElementNumber = element;
    unit.attack = id * 100;
    unit.hitPoint = id * 1000;
    unit.supportSkill.skillId = cost > 0 ? 4001001 : 0;
    unit.supportSkill.cost = cost;
    return unit;
}

/// With that many of its ordinary slots open, and a special one that isn't.
UserCardInfo memberWith(int slots)
{
    UserCardInfo member = unit(1);
    member.charm = 10;
    member.limitBreakCount = slots + 1;
    member.specialAbilitySlotStatus = UserCardInfo::kSpecialSlotLocked;
    for (int slot = 1; slot <= sMaxAbilitySlotAmount; ++slot)
        member.abilitySlots[slot] = {.inheritanceRate = 10};
    return member;
}

void attach(UserDeckInfo::Member& member, int slot, const UserCardInfo& supporter)
{
    member.card.abilitySlots[slot].userCardId = supporter.userCardId;
    member.attachments.push_back(supporter);
}

std::vector<int64_t> idsOf(const DeckNomination::Units& units)
{
    std::vector<int64_t> ids;
    for (const UserCardInfo& each : units)
        ids.push_back(each.userCardId);
    return ids;
}

std::string textOf(const RequestFront::Body& body)
{
    return gorvanApp::util::CXJsonValue(body).serialize().value_or("");
}

} // namespace

TEST(DeckNomination, NobodyServesATeamTwice)
{
    DeckNomination::Owned owned;
    for (const UserCardInfo& each :
         {unit(1), unit(2), unit(3), unit(4), unit(5), unit(6, kBlue), unit(7, kRed, 0), unit(8), unit(9)})
        owned[each.userCardId] = each;
    for (const int id : {4, 6, 8})
        owned[id].leaderSkill.isLinkSkill = true;

    UserDeckInfo team;
    team.members[0].card = owned[1];
    team.members[1].card = owned[2];
    attach(team.members[0], 1, owned[3]);
    attach(team.members[1], 1, owned[5]);
    team.members[1].imitateAttachments = {{.userCardId = 9, .skillId = 4001001}};
    team.linkSkillCard = owned[4];
    const DeckNomination nomination(team, &owned);

    EXPECT_THAT(idsOf(nomination.createSupportNomination(1, false)), ElementsAre(3, 8))
        << "the member's own supporter stays; another element, no ability, the link and what is copied don't";
    EXPECT_THAT(idsOf(nomination.createImitateNomination(2, 9)), ElementsAre(9, 8));
    EXPECT_THAT(idsOf(nomination.createLinkNomination()), ElementsAre(4, 8));
    EXPECT_TRUE(DeckNomination(team, nullptr).createLinkNomination().empty());
}

TEST(DeckNomination, AVariableSlotTakesSomeUnitsOfOtherElements)
{
    UnitCacheController& cache = UnitCacheController::getUnitCacheController();
    cache.updateCache(JSON::parse(R"({"variable_ability_white_list": [2, 4]})")->getRoot());
    DeckNomination::Owned owned;
    for (const UserCardInfo& each :
         {unit(1, kGold), unit(2, kRed), unit(3, kRed), unit(4, kBlack), unit(5, kGold)})
        owned[each.userCardId] = each;
    UserDeckInfo team;
    team.members[0].card = owned[1];
    const DeckNomination nomination(team, &owned);
    EXPECT_THAT(idsOf(nomination.createSupportNomination(1, true)), ElementsAre(5)) << "it has no such slot";
    team.members[0].card.isVariableChanged = true;
    EXPECT_THAT(idsOf(nomination.createSupportNomination(1, true)), ElementsAre(2, 5));
    EXPECT_THAT(idsOf(nomination.createSupportNomination(1, false)), ElementsAre(5));
    cache = {};
}

TEST(DeckNomination, CopiedAbilitiesThatFitComeFirst)
{
    UserCardInfo rare = unit(3);
    rare.rarity = 300;
    EXPECT_THAT(idsOf(DeckNomination::sortUnitTableForAbilityImitateUnit(
                    {unit(1, kRed, 1), unit(2, kRed, 9), rare, unit(4), unit(5, kRed, 8)}, 2, 5)),
                ElementsAre(5, 3, 4, 1, 2));
}

TEST(AbilitySlotChoice, UnitsGoIntoTheCurrentSlotAndThenTheNextEmptyOne)
{
    UserDeckInfo::Member member{.card = memberWith(3)};
    attach(member, 2, unit(2));
    AbilitySlotChoice choice(member, 3);
    EXPECT_THAT(choice.userCardIds(), ElementsAre(0, 2, 0, -1));
    EXPECT_EQ(choice.remainingCost(), 6);

    choice.addSupportUnit(unit(3));
    EXPECT_EQ(choice.current(), 1) << "all around, over the closed slot";
    choice.addSupportUnit(unit(3));
    EXPECT_THAT(choice.userCardIds(), ElementsAre(0, 2, 3, -1)) << "nobody is in two slots";
    choice.addSupportUnit(unit(4));
    EXPECT_EQ(choice.current(), 2) << "all are taken";
    EXPECT_EQ(choice.attack(), 100 + 20 + 30 + 40);
    EXPECT_EQ(choice.remainingCost(), 2);

    EXPECT_TRUE(choice.canAfford(unit(5, kRed, 4))) << "the one that it replaces gives its cost back";
    EXPECT_FALSE(choice.canAfford(unit(5, kRed, 5)));
    choice.removeSupporterUnit(3);
    choice.setCurrentSlotNumber(4);
    EXPECT_EQ(choice.current(), 2) << "the fourth is closed";
    choice.resetAbility();
    EXPECT_THAT(choice.userCardIds(), ElementsAre(0, 0, 0, -1));
    EXPECT_EQ(choice.hitPoint(), 1000);
}

TEST(AbilitySlotChoice, TheSpecialSlotMayBeTheOnlyOpenOne)
{
    UserDeckInfo::Member member{.card = memberWith(0)};
    member.card.specialAbilitySlotStatus = UserCardInfo::kSpecialSlotOpen;
    AbilitySlotChoice choice(member, 1);
    EXPECT_EQ(choice.current(), 4);
    choice.addSupportUnit(unit(2));
    EXPECT_THAT(choice.userCardIds(), ElementsAre(-1, -1, -1, 2));

    member.card.specialAbilitySlotStatus = UserCardInfo::kSpecialSlotLocked;
    AbilitySlotChoice closed(member, 1);
    closed.addSupportUnit(unit(2));
    EXPECT_THAT(closed.userCardIds(), ElementsAre(-1, -1, -1, -1));
}

TEST(MemberAttachments, ACopiedAbilityGoesWithTheUnitOfItsSlot)
{
    UserDeckInfo::Member member{.card = memberWith(2)};
    attach(member, 1, unit(2));
    attach(member, 2, unit(3));
    member.imitateAttachments = {{.userCardId = 8, .skillId = 1}, {.userCardId = 9, .skillId = 1}, {}, {}};
    MemberAttachments attachments(member);
    attachments.setSupporters({2, 4, -1, -1});
    EXPECT_EQ(
        textOf(attachments.body()),
        R"({"attachments":[2,4],"imitate_attachments":[8,0,null,null],"imitate_own_support_skill_id":null})")
        << "closed slots count for the copies only";

    attachments.setSupporters({0, 0, -1, -1});
    EXPECT_TRUE(attachments.isEmpty());
    EXPECT_EQ(textOf(attachments.body()),
              R"({"attachments":[],"imitate_attachments":[],"imitate_own_support_skill_id":null})");
    attachments.setImitation(0, 9);
    EXPECT_EQ(
        textOf(attachments.body()),
        R"({"attachments":[null,null],"imitate_attachments":[0,0,null,null],"imitate_own_support_skill_id":9})");
}
