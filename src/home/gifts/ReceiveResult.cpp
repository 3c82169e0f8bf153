/*
 * Turns a JSON answer into a tagReceiveResultInfo: plain fields are read by their names, while the
 * units are filtered and copied one by one, each skill with its change of level.
 */
#include "home/gifts/ReceiveResult.h"

#include "game/core/json/FieldReader.h"

namespace {

tChangedUnitParam::Skill readSkill(JSON::Value unit, const char* skill, const char* levels)
{
    // The levels are a pair with the old one first: [3, 5] gives before 3 and after 5.
    const JSON::Value change = unit.getValue(levels);
    return {.name = JSON::getString(unit.getValue(skill), "name"),
            .before = JSON::getInteger32(change.getValue(0)),
            .after = JSON::getInteger32(change.getValue(1))};
}

} // namespace

tagReceiveResultInfo tagReceiveResultInfo::read(JSON::Value answer)
{
    tagReceiveResultInfo result;
    const JSON::FieldReader read(answer);
    read("received_count", result.receivedCount);
    read("status", result.status);
    read("received_gifts", result.receivedGifts);
    for (JSON::Value unit : answer.getValue("user_get_cards")) {
        // A unit that has neither skill as an object is left out, so changedUnits can be shorter
        // than the list in the answer.
        if (!unit.getValue("support_skill").isObject() && !unit.getValue("link_skill").isObject()) continue;
        // The reference is good only until the next emplace_back, which may move the entries, so
        // it mustn't outlive this turn of the loop.
        tChangedUnitParam& changed = result.changedUnits.emplace_back();
        changed.name = JSON::getString(unit, "name");
        changed.ability = readSkill(unit, "support_skill", "change_support_skill_level");
        changed.linkSkill = readSkill(unit, "link_skill", "change_link_skill_level");
        changed.unit = {.contentType = "Card",
                        .number = JSON::getInteger32(unit, "number"),
                        .rarity = JSON::getInteger32(unit, "rarity"),
                        .onlySupport = JSON::getBool(unit, "only_support")};
    }
    return result;
}
