#include "units/fusion/Fusion.h"

#include "game/core/json/FieldReader.h"

#include <algorithm>
#include <limits>

namespace {

/// Units that raise the base's rank. Their own experience doesn't count: each is worth whole levels.
std::vector<int32_t> rankUpNumbers()
{
    std::vector<int32_t> numbers;
    if (const std::optional<JSON::Parser> file = JSON::parseFile("unit_frog_info.json"))
        JSON::FieldReader(file->getRoot())("rankup_frog_numbers", numbers);
    return numbers;
}

int bonusLevelsOf(const UserCardInfo& material)
{
    constexpr int kSR = 3, kSSR = 4;
    const int rarity = material.rarity / 100;
    return rarity == kSSR ? 2 : rarity == kSR ? 1 : 0;
}

int64_t getIncreaseExp(const Fusion& fusion, const CardLevels& levels)
{
    const std::vector<int32_t> rankUp = rankUpNumbers();
    int64_t exp = 0;
    int bonusLevels = 0;
    for (const UserCardInfo& material : fusion.materials) {
        if (std::ranges::count(rankUp, material.number) > 0)
            bonusLevels += bonusLevelsOf(material);
        else
            exp += material.increaseExp;
    }
    const int32_t level = levels.getLevelFromExperience(fusion.base, fusion.base.exp + exp);
    for (int i = 0; i < bonusLevels; ++i)
        exp += levels.roundNotExceedGetMaxExp(fusion.base, level + i);
    return exp;
}

int64_t getIncreaseCommandSkillExp(const Fusion& fusion)
{
    int64_t exp = 0;
    for (const UserCardInfo& material : fusion.materials)
        exp += material.increaseCommandSkillExp;
    return exp;
}

} // namespace

bool Fusion::isSkillComplete() const
{
    constexpr int32_t kLastSkillLevel = 20;
    const SkillInfo& skill = base.commandSkill;
    return !skill.isPresent() || skill.level >= kLastSkillLevel ||
           skill.levelUpNeedExp <= skill.currentLevelStartExp;
}

bool Fusion::gainsFrom(const UserCardInfo& material) const
{
    constexpr int32_t kAnyElement = 6;
    if (!material.hasRankUpEffect) return base.level < base.maxLevel || !isSkillComplete();
    return material.rarity / 100 == base.rarity / 100 &&
           (material.mainElementNumber == base.mainElementNumber ||
            material.mainElementNumber == kAnyElement);
}

Fusion::Forecast Fusion::forecast() const
{
    if (base.userCardId == 0) return {};
    const CardLevels levels("card_levels.json");
    const int64_t exp = levels.roundNotExceedMaxExp(base, getIncreaseExp(*this, levels));
    Forecast forecast = {
        .exp = static_cast<int32_t>(std::min<int64_t>(exp, std::numeric_limits<int32_t>::max())),
        .levels =
            std::min(levels.calcIncreaseLevel(base, base.level, base.exp + exp), base.maxLevel - base.level)};
    // The table goes as far as the skill that has most levels.
    if (const SkillInfo& skill = base.commandSkill; !isSkillComplete())
        forecast.commandSkillLevels =
            CardLevels("command_skill_level.json")
                .calcIncreaseLevel(base, skill.level, skill.exp + getIncreaseCommandSkillExp(*this));
    return forecast;
}

// The table of levels
// ----------------------------------------------------------------------------------------------------

CardLevels::CardLevels(const std::string& file)
{
    const std::optional<JSON::Parser> table = JSON::parseFile(file);
    if (!table) return;
    for (const JSON::Value line : table->getRoot().getValues()) {
        CardLevel level{.id = JSON::getInteger32(line, "id")};
        for (const std::string rarity : {"n", "r", "sr", "ssr"})
            level.byRarity.push_back({JSON::getInteger32(line, (rarity + "_min_exp").c_str()),
                                      JSON::getInteger32(line, (rarity + "_max_exp").c_str())});
        levels_.push_back(std::move(level));
    }
}

const CardLevels::Span* CardLevels::spanOf(const CardLevel& level, const UserCardInfo& unit)
{
    const int32_t rarity = std::max(unit.rarity / 100 - 1, 0);
    return rarity < static_cast<int32_t>(level.byRarity.size()) ? &level.byRarity[rarity] : nullptr;
}

const CardLevels::CardLevel* CardLevels::find(int32_t level) const
{
    const auto found = std::ranges::find(levels_, level, &CardLevel::id);
    return found == levels_.end() ? nullptr : &*found;
}

int32_t CardLevels::calcIncreaseLevel(const UserCardInfo& unit, int32_t startLevel, int64_t exp) const
{
    const auto found = std::ranges::find_if(levels_, [&](const CardLevel& level) {
        const Span* span = spanOf(level, unit);
        return span && exp >= span->min && exp <= span->max;
    });
    return (found == levels_.end() ? 0 : found->id) - startLevel;
}

int32_t CardLevels::getLevelFromExperience(const UserCardInfo& unit, int64_t exp) const
{
    const auto found = std::ranges::find_if(levels_, [&](const CardLevel& level) {
        const Span* span = spanOf(level, unit);
        return span && exp < span->max;
    });
    return found == levels_.end() ? 0 : found->id;
}

int64_t CardLevels::roundNotExceedGetMaxExp(const UserCardInfo& unit, int32_t level) const
{
    constexpr int32_t kLastLevel = 100;
    const CardLevel* found = find(std::min(level, kLastLevel));
    const Span* span = found ? spanOf(*found, unit) : nullptr;
    return span ? span->max + 1 - span->min : 0;
}

int64_t CardLevels::roundNotExceedMaxExp(const UserCardInfo& unit, int64_t gain) const
{
    const CardLevel* lastButOne = find(unit.maxLevel - 1);
    if (!lastButOne) return gain;
    const Span* span = spanOf(*lastButOne, unit);
    const int64_t end = (span ? span->max : 0) + 1;
    return std::min(gain, end - unit.exp);
}

float getGaugeRatio(int64_t value, int64_t start, int64_t end)
{
    if (value <= 0) return 0;
    if (value >= end) return 100;
    if (value <= start) return 0;
    return static_cast<float>(value - start) * 100 / static_cast<float>(end - start);
}
