#include "game/core/records/UnitCacheController.h"

#include "engine/base/immortal.h"
#include "game/core/app/AppStep.h"
#include "game/core/net/Prefetch.h"
#include "game/core/records/GameStruct.h"
#include "game/core/text/fill.h"

#include <algorithm>

namespace {

void addIds(JSON::Value answer, const char* key, UnitCacheController::Ids& ids)
{
    for (JSON::Value id : answer.getValue(key))
        ids.insert(JSON::getInteger64(id));
}

/// Nothing is known of what became of the units meanwhile, or whose they are.
const AppStep forget(AppMoment::LoggedIn, [] { UnitCacheController::getUnitCacheController().resetCache(); });
const AppStep renew(AppMoment::Unheard, [] { UnitCacheController::getUnitCacheController().renewCache(); });
const Prefetch kept("/user_cards/", [](JSON::Value answer) {
    UnitCacheController::getUnitCacheController().updateCache(answer);
});

} // namespace

UnitCacheController& UnitCacheController::getUnitCacheController()
{
    static UnitCacheController& instance = engine::immortal<UnitCacheController>();
    return instance;
}

UnitCacheController::Request UnitCacheController::getCacheUpdateRequest() const
{
    return {fill("/user_cards/?since_update_at=%d", {sinceUpdateAt_}), gorvanBase::Net::WebRequest::kGet};
}

void UnitCacheController::updateCache(JSON::Value answer)
{
    if (!answer.isObject()) return;
    setNeedsUpdate(false);
    latest_.clear();
    deck_.clear();
    support_.clear();
    addLabels(answer);
    // It never changes while the game runs.
    if (variableWhiteList_.empty()) addIds(answer, "variable_ability_white_list", variableWhiteList_);

    Units changed;
    for (JSON::Value json : answer.getValue("user_cards")) {
        UserCardInfo card;
        if (GameStruct::createUserCardInfo(json, card)) changed[card.userCardId] = std::move(card);
    }
    // All of them have come, and who isn't among them has gone.
    if (sinceUpdateAt_ == 0 && !changed.empty()) units_.clear();
    updateCache(std::move(changed));
}

void UnitCacheController::updateCache(Units units)
{
    for (const auto& [id, card] : units)
        sinceUpdateAt_ = std::max(sinceUpdateAt_, card.updatedDay);
    units.merge(units_); // what has changed goes before what is known
    units_ = std::move(units);
}

void UnitCacheController::addLabels(JSON::Value answer)
{
    addIds(answer, "latest_card_ids", latest_);
    addIds(answer, "deck_user_card_ids", deck_);
    for (const char* key :
         {"support_user_card_ids", "link_slot_user_card_ids", "imitate_support_user_card_ids"})
        addIds(answer, key, support_);
}

void UnitCacheController::deleteCache(const Ids& userCardIds)
{
    for (const int64_t id : userCardIds)
        units_.erase(id);
}

void UnitCacheController::renewCache()
{
    sinceUpdateAt_ = 0;
    needsUpdate_ = true;
}

void UnitCacheController::resetCache()
{
    units_.clear();
    renewCache();
}

std::vector<UserCardInfo>
UnitCacheController::select(const std::function<bool(const UserCardInfo&)>& isWanted) const
{
    std::vector<UserCardInfo> units;
    units.reserve(isWanted ? 0 : units_.size());
    for (const auto& [id, unit] : units_)
        if (!isWanted || isWanted(unit)) units.push_back(unit);
    return units;
}

const UserCardInfo* UnitCacheController::find(int64_t userCardId) const
{
    const auto unit = units_.find(userCardId);
    return unit == units_.end() ? nullptr : &unit->second;
}
