#pragma once

#include "framework/core/net/WebRequest.h"
#include "game/core/json/JSON.h"
#include "game/core/records/UserCardInfo.h"

#include <cstdint>
#include <functional>
#include <map>
#include <set>
#include <string>
#include <vector>

/// The player's units, kept between screens. A screen asks the server only for those that have changed, and
/// only when something has changed them:
///
///     Fresh::units(*this, &UnitListScene::showUnits);
class UnitCacheController {
public:
    using Units = std::map<int64_t, UserCardInfo>; ///< by userCardId
    using Ids = std::set<int64_t>;
    struct Request {
        std::string path;
        gorvanBase::Net::WebRequest::tagMETHOD method;
    };

    static UnitCacheController& getUnitCacheController();

    /// After a draw, a quest, a fusion: whatever changes units.
    bool getNeedsUpdate() const { return needsUpdate_; }
    void setNeedsUpdate(bool needs) { needsUpdate_ = needs; }
    /// The path has a query already: append with "&".
    Request getCacheUpdateRequest() const;

    /// Takes in what has changed. A unit that is gone stays: it must be deleted, or all read anew.
    void updateCache(JSON::Value answer);
    void updateCache(Units units);
    /// Another answer may name more units that are new, in a team or with another unit.
    void addLabels(JSON::Value answer);
    void deleteCache(const Ids& userCardIds);
    /// All are asked for anew, as some may have gone. Until they come, the game knows those that it has.
    void renewCache();
    void resetCache();

    bool hasCache() const { return !units_.empty(); }
    /// Null while there is none.
    const Units* getCache() const { return hasCache() ? &units_ : nullptr; }
    /// Copies, by rising ids: of those that are wanted, or of all.
    std::vector<UserCardInfo> select(const std::function<bool(const UserCardInfo&)>& isWanted = {}) const;
    /// Null for a unit that the player doesn't have.
    const UserCardInfo* find(int64_t userCardId) const;

    // For the labels on units, as of the last answer.
    const Ids& latestIds() const { return latest_; }
    const Ids& deckIds() const { return deck_; }
    const Ids& supportIds() const { return support_; } ///< also as link unit or stand-in
    /// Whether a kind of unit, by its number, fits a variable slot though it has another element.
    bool isIncludeWhiteList(int64_t number) const { return variableWhiteList_.contains(number); }

private:
    bool needsUpdate_ = true;
    Units units_;
    int32_t sinceUpdateAt_ = 0; // the latest change of a unit that is known here
    Ids latest_;
    Ids deck_;
    Ids support_;
    Ids variableWhiteList_;
};
