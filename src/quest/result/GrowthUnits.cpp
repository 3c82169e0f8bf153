#include "quest/result/GrowthUnits.h"

#include "game/core/text/fill.h"
#include "game/core/util/UtilFunc.h"

#include <algorithm>

namespace GrowthUnits {

std::vector<Unit> setGrowthUnitsData(DungeonData& session)
{
    const std::vector<Unit>& reported = session.getResultData().units;
    std::vector<Unit> units;
    for (const DungeonData::UnitData& member : session.getDeckData().units) {
        const QuestCardInfo& card = member.card;
        const auto found = std::ranges::find(reported, card.userCardId, &Unit::userCardId);
        if (found == reported.end()) continue;

        Unit& unit = units.emplace_back(*found);
        unit.mainElement = card.mainElement;
        unit.serifs = serifsOf(card.characterId);
        unit.characterId = card.characterId;
        unit.rarity = card.rarity;
        unit.limitBreakCount = card.limitBreakCount;
        unit.maxLevel = card.maxLevel;
        unit.supportSkill = card.supportSkill;
        unit.limitBreakBonus = card.limitBreakBonus;
        unit.wasAtMax = unit.currentLevelStartExp.before == unit.levelUpNeedExp.before;
        unit.isAtMax = unit.currentLevelStartExp.after == unit.levelUpNeedExp.after;
    }
    return units;
}

std::vector<std::string> serifsOf(int32_t characterId, const char* kind)
{
    std::vector<std::string> lines;
    if (characterId > 0)
        if (const auto file = JSON::parseFile(fill("character_serif_%06d.json", {characterId})))
            for (JSON::Value line : file->getRoot().getValue(kind))
                lines.push_back(JSON::getString(line));
    if (lines.empty()) lines.emplace_back();
    return lines;
}

const std::string& anyOf(const std::vector<std::string>& serifs)
{
    return serifs[static_cast<size_t>(UtilFunc::getRandamInt(0, static_cast<int>(serifs.size()) - 1))];
}

} // namespace GrowthUnits
