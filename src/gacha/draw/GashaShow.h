#pragma once

#include "battle/store/QuestFinishRecords.h"
#include "game/core/handover/GashaDraw.h"
#include "game/core/json/JSON.h"
#include "units/limitbreak/LimitBreakRecords.h"

#include <optional>
#include <string>
#include <vector>

/// What a draw has brought, and the order in which the player sees it.
///
/// The server names the animations. They come in sets: first the drawn units, then, where a draw has such
/// bonuses, a unit that rises rank by rank, and more units on top. Packs show their units one by one, and all
/// of them together at the end; only then they tell which have grown. Other draws show all at once.
class GashaShow {
public:
    using GrownUnit = QuestFinishRecords::ResultCardData;
    struct Presentation {
        std::vector<std::string> animations; ///< one after the other
        std::vector<std::string> pictures;   ///< in the places of the animations' own
    };
    static constexpr int sMaxRankupBonusCount = 4;

    GashaShow() = default;
    GashaShow(GashaDraw::Kind kind, JSON::Value answer);

    /// Goes on to the next presentation. False after the last one.
    bool next();
    const Presentation& presentation() const { return set().presentations[static_cast<size_t>(index_)]; }

    /// The next new unit whose details are to be shown after this presentation; each comes once.
    const UserCardInfo* takeNewUnit();
    /// The units that took in others of their kind, once it's time to tell of them.
    std::vector<GrownUnit> takeGrownUnits();
    std::optional<LimitBreakResult> takeLimitBreak();

    GashaDraw::Kind kind() const { return kind_; }
    const std::vector<UserCardInfo>& drawnUnits() const { return sets_.front().units; }

    // The presentation at hand.

    /// The units that it shows, each by its place among the pictures of the animations.
    std::vector<const UserCardInfo*> units() const;
    bool isNew(const UserCardInfo& unit) const;
    bool isRankUp() const { return set().kind == Set::Kind::RankUp; }
    /// It shows one unit of a pack.
    bool isGashaRarePackResultOnce() const;
    /// Whether the first tap has to wait until it has ended.
    bool holdsTouchesBack() const;
    /// Between which of its animations a tap may skip: the numbers of the next one, from 0.
    struct SkipRange {
        int first, last;
    };
    SkipRange skipRange() const;

private:
    struct Set {
        enum class Kind { Draw, RankUp, Bonus };
        Kind kind = Kind::Draw;
        std::vector<int32_t> cardIds; ///< one for each presentation of a pack
        std::vector<UserCardInfo> units;
        std::vector<int32_t> newIds;
        std::vector<Presentation> presentations;
        std::vector<GrownUnit> grown;
        std::vector<LimitBreakResult> limitBreaks;
    };

    static Set readDraw(JSON::Value answer);
    static Set readRankUp(JSON::Value bonus);
    static Set readBonus(JSON::Value bonuses);
    static void readUnits(JSON::Value units, int32_t maxRankUps, Set& set);
    static void readPresentations(JSON::Value json, Set& set);

    const Set& set() const { return sets_[set_]; }
    void beginSet();
    const UserCardInfo* unitOf(int32_t cardId) const;
    bool isGashaRarePack() const;
    /// The units of a pack together.
    bool isGashaRarePackDisableTouch() const;
    // The last step of a rise, and the steps before it.
    bool isMaxRankupBonusCountDisableTouch() const;
    bool isEnableSkipRankupBonusEffects() const;
    // No presentation of this set comes after this one, or none at all.
    bool isSetOver() const;
    bool isOver() const;
    bool isBonusAhead() const;

    GashaDraw::Kind kind_ = GashaDraw::kNone;
    std::vector<Set> sets_{1};
    size_t set_ = 0;
    int index_ = -1;                  ///< of the presentation in its set
    std::vector<int32_t> introduced_; ///< of this set
    std::vector<GrownUnit> grown_;
    std::vector<LimitBreakResult> limitBreaks_;
};
