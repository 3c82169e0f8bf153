#include "units/team/TeamNames.h"

#include "game/core/text/KeywordToText.h"
#include "game/core/text/fill.h"

std::string TeamNames::nameOf(const UserDeckInfo& team, int number)
{
    if (!team.deckName.empty()) return team.deckName;
    return fill(commonText("default_deck_name"), {number});
}

std::string TeamNames::convertCharacterBattleDeckName(std::string rank)
{
    for (char& letter : rank)
        if (letter >= 'a' && letter <= 'z') letter = static_cast<char>(letter - 'a' + 'A');
    return "キャラクターバトル専用チーム　Rank " + rank;
}
