// Fusion: units are fed to another one, which grows by them.

#include "framework/core/util/Random.h"
#include "server/api/Route.h"
#include "server/rules/Campaigns.h"
#include "server/rules/Deeds.h"
#include "server/rules/Rewards.h"
#include "server/rules/Visits.h"

#include <algorithm>

namespace server {

namespace {

constexpr int64_t kCoinsPerMaterial = 100;
constexpr size_t kMostMaterials = 10;

enum Refused { kNoBase = 16001, kCannotBeFed, kDoesNotFit, kTooLittleMoney };

/// What each of the player's other units would give to the chosen one.
Answer materials(Call& call)
{
    const int64_t base = call.body.getValue("master_user_card_id").asInteger();
    if (!loadUnit(call, base)) return fail(kNoBase, "ユニットが 見つかりません。");
    Array materials;
    for (const Unit& unit : loadUnits(call))
        if (unit.id != base)
            materials.push_back(Object{{"user_card_id", unit.id},
                                       {"increase_exp", unit.foodExp()},
                                       {"increase_command_skill_exp", unit.kind->foodCommandExp},
                                       {"increase_support_skill_exp", 0}});
    return Object{{"slave_infos", std::move(materials)},
                  {"unit_cost", kCoinsPerMaterial},
                  {"current_user", currentUser(call)}};
}

/// A promotion raises only its own kind.
bool fits(const Unit& material, const Unit& base)
{
    return material.kind->foodRanks == 0 || material.kind->promotes(*base.kind);
}

/// Each promotion is worth whole levels, from wherever in its level the unit is. The game counts the last
/// point of a level to the next one when it foretells them.
void gainLevels(Unit& unit, int levels)
{
    using UnitRules::expOfLevel;
    int level = 1;
    while (expOfLevel(level + 1) <= unit.exp + 1)
        ++level;
    unit.gainExp(expOfLevel(level + levels) - expOfLevel(level));
}

/// What comes of the materials' ranks: they raise the unit, and beyond the highest rank each is a ring.
int64_t promote(Unit& unit, const std::vector<Unit>& materials)
{
    int levels = 0, ranks = 0;
    for (const Unit& material : materials) {
        if (material.kind->foodRanks == 0) continue;
        ranks += material.kind->foodRanks;
        levels += material.kind->rarity == UnitKind::kSSR  ? 2
                  : material.kind->rarity == UnitKind::kSR ? 1
                                                           : 0;
    }
    gainLevels(unit, levels);
    const int risen = std::min(ranks, UnitRules::kHighestRank - unit.rank);
    unit.rank += risen;
    return ranks - risen;
}

/// While its campaign runs, every second fusion feeds half as much again.
bool isFeast(const Tables& tables)
{
    return runsCampaign(tables, "great_fusion") && gorvanBase::Random::between(1, 2) == 2;
}

Answer fuse(Call& call)
{
    enum Success { kGood = 1, kGreat = 2 };
    constexpr int kGreatRise = 5;

    std::vector<int64_t> ids;
    for (const ValueMediator id : call.body.getValue("slave_user_card_ids"))
        ids.push_back(id.asInteger());
    if (ids.empty() || ids.size() > kMostMaterials) return badRequest();

    const std::optional<Unit> before = loadUnit(call, call.body.getValue("master_user_card_id").asInteger());
    if (!before) return fail(kNoBase, "ユニットが 見つかりません。");
    const int64_t price = kCoinsPerMaterial * static_cast<int64_t>(ids.size());
    if (!take(call, {ContentType::kMoney, 0, price})) return fail(kTooLittleMoney, "ゴールドが たりません。");
    const std::optional<std::vector<Unit>> materials = spendUnits(call, ids);
    if (!materials || std::ranges::count(ids, before->id) > 0)
        return fail(kCannotBeFed, "つかっている ユニットと かりている ユニットは\n素材に できません。");
    if (!std::ranges::all_of(*materials, [&](const Unit& material) { return fits(material, *before); }))
        return fail(kDoesNotFit, "この素材は このユニットに つかえません。");

    const bool isFeasting = isFeast(call.tables);
    Unit fed = *before;
    int64_t rings = 0;
    for (const Unit& material : *materials) {
        rings += material.kind->saleRings;
        fed.gainCommandExp(material.kind->foodCommandExp);
        if (material.kind->foodRanks == 0) fed.gainExp(material.foodExp() * (isFeasting ? 3 : 2) / 2);
    }
    Unit promoted = fed;
    rings += promote(promoted, *materials);
    // The game offers promotions also to a unit that has reached everything.
    if (promoted.exp == before->exp && promoted.commandExp == before->commandExp &&
        promoted.rank == before->rank)
        return fail(kDoesNotFit, "この素材では もう そだちません。");
    saveUnit(call, promoted);
    noteDeed(call, Deed::Fuse);
    noteDeed(call, Deed::FeedUnit, std::ssize(*materials));
    give(call, {ContentType::kRing, 0, rings});

    // A feast of which the unit has nothing isn't a great success.
    const bool isGreat = (isFeasting && fed.exp > before->exp) || fed.level() - before->level() >= kGreatRise;
    const bool hasRisen = promoted.rank > fed.rank;
    const bool isPromotion =
        std::ranges::all_of(*materials, [](const Unit& material) { return material.kind->foodRanks > 0; });
    Object answer = {{"used_money", price},
                     {"success_rank", int{isGreat ? kGreat : kGood}},
                     {"got_ring_quantity", rings},
                     {"all_has_rank_up_effect", isPromotion},
                     {"before_user_card", describe(*before)},
                     {"after_user_card", describe(hasRisen ? fed : promoted)}};
    if (hasRisen) answer["rank_up_composition_user_card"] = describe(promoted);
    return answer;
}

const Routes routes = {
    {"POST", "/compositions/slave_user_cards", materials},
    {"POST", "/compositions/execute", fuse},
};

} // namespace

} // namespace server
