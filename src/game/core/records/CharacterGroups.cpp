/*
 * Reads a character's group flags from its JSON file and looks up the groups' names, both through
 * one table of keys.
 */
#include "game/core/records/CharacterGroups.h"

#include "game/core/config/LiteralReader.h"
#include "game/core/text/fill.h"

namespace {

// In the order of the Group enum, since the index is the bit: "harrowgate" at 3 sets Harrowgate. A
// key out of place would set another group's flag.
constexpr const char* kKeys[] = {"vampire",     "ripple", "lumen_user",   "harrowgate",   "bellamont",
                                 "obelith_men", "gang",   "dunmoor_team", "hushwing_team"};

} // namespace

std::optional<CharacterGroups> CharacterGroups::ofCharacter(int32_t characterId)
{
    const auto file = JSON::parseFile(fill("attribute_%05d.json", {characterId}));
    if (!file) return std::nullopt;
    CharacterGroups groups;
    groups.read(file->getRoot());
    return groups;
}

void CharacterGroups::read(JSON::Value json)
{
    for (size_t i = 0; i < size(); ++i)
        set(i, JSON::getBool(json, kKeys[i]));
}

std::string CharacterGroups::nameOf(size_t group)
{
    return group < std::size(kKeys) ? LiteralReader::create("character_groups").getString(kKeys[group]) : "";
}
