#include "game/core/records/CharacterGroups.h"

void CharacterGroups::read(JSON::Value json)
{
    constexpr const char* kKeys[] = {"vampire",     "ripple", "lumen_user",   "harrowgate",   "bellamont",
                                     "obelith_men", "gang",   "dunmoor_team", "hushwing_team"};
    for (size_t i = 0; i < size(); ++i)
        set(i, JSON::getBool(json, kKeys[i]));
}
