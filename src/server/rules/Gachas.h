#pragma once

#include "server/rules/Account.h"

#include <cstdint>
#include <optional>
#include <string>
#include <utility>
#include <vector>

// The draws that the gacha offers, as the table "gachas" has them: what one costs, what may come of it, and
// why a player can't have it.

namespace server {

/// One of the gacha's buttons: a line of the table.
struct Gacha {
    static constexpr int64_t kNever = 0;

    int64_t id = 0;
    std::string listed; ///< the key under which the top of the gacha finds it
    std::string name;
    Reward price;
    int units = 1;         ///< that one draw gives
    int64_t most = 0;      ///< how often a player may draw it; 0: as often as they like
    bool isWeekly = false; ///< each week counts by itself
    bool isFromBox = false;
    int64_t end = kNever; ///< when it's over, or has other units
    ValueMediator line;

    bool isOver() const;
};

/// Packs are counted in rounds of so many.
constexpr int64_t kGachaRound = 5;

/// What the last of a pack's units is for certain.
enum class Promise { None, PickUp, SSR, Favourite };

/// Nothing when there is none, or when its campaign doesn't run.
std::optional<Gacha> findGacha(const Tables& tables, int64_t id);
/// Those of one key, in the order of the table.
std::vector<Gacha> gachasListedAs(const Tables& tables, std::string_view key);

/// The units of a rarity that fight for whoever draws them; of one element, or of all.
std::vector<const UnitKind*> gachaUnits(const Tables& tables, int rarity, const std::string& element = "");

/// What one unit of a draw may be. Details show these chances, and draws are made by them.
class Chances {
public:
    struct Chance {
        const UnitKind* unit = nullptr;
        int64_t weight = 0; ///< its part of the total
    };

    /// Shares so much of the whole equally among the units.
    void share(int64_t weight, const std::vector<const UnitKind*>& units);

    const std::vector<Chance>& all() const& { return all_; }
    std::vector<Chance> all() && { return std::move(all_); }
    double percentOf(const Chance& chance) const;
    /// One of the units, by chance; null when there are none.
    const UnitKind* draw() const;

private:
    std::vector<Chance> all_;
    int64_t total_ = 0;
};

/// What the unit at this place of the player's next draw may be; places count from 0. The last of ten is an
/// SR or better. What comes from the box changes with each that is taken out.
Chances chancesOf(Account& account, const Gacha& gacha, int place = 0);
/// What comes more often this week: one SSR, which stands first, and some SR.
std::vector<const UnitKind*> pickedUpUnits(const Tables& tables);
/// The ones of which a pack promises one now and then.
std::vector<const UnitKind*> favouritesOf(const Tables& tables, const Gacha& gacha);
/// Of the player's next draw.
Promise promiseOf(Account& account, const Gacha& gacha);
/// The very first draw of a new player isn't left to chance. Null for all others.
const UnitKind* guidesChoice(Account& account, const Gacha& gacha);

/// How often the player has drawn it; of a weekly one, in this week.
int64_t countDraws(Account& account, const Gacha& gacha);
void setDraws(Account& account, const Gacha& gacha, int64_t times);
/// The first of each round is cheaper in some packs.
bool isDiscounted(Account& account, const Gacha& gacha);
/// What the next draw costs the player. Some are free.
Reward priceOf(Account& account, const Gacha& gacha);
/// Why the player can't draw it now, as they are told; empty when they can.
std::string whyNotDrawn(Account& account, const Gacha& gacha);

/// Offers a draw at today's price and returns the number by which it can be had, once.
int64_t offerDraw(Account& account, const Gacha& gacha);
/// Takes the price that was offered, and counts the draw. Draws for friend points need no offer. False, and
/// nothing is taken, when there is no such offer, other units have come since, or the player has too little. Ask
/// whyNotDrawn() first.
[[nodiscard]] bool payDraw(Account& account, const Gacha& gacha, int64_t offer);

} // namespace server
