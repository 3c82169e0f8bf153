#include "game/core/net/Fresh.h"

#include "game/core/records/UnitCacheController.h"
#include "game/core/records/UserDeckData.h"
#include "game/core/text/fill.h"

namespace {

std::string urlForGetDecks(UserDeckData::Kind kind, int64_t owner)
{
    switch (kind) {
    case UserDeckData::Kind::CharacterBattle: return "/decks?event_character_battle=true";
    case UserDeckData::Kind::TowerBattle: return fill("/decks?stage_id=%d", {owner});
    case UserDeckData::Kind::OtherPlayer: return fill("/users/%lld/decks", {owner});
    default: return "/decks";
    }
}

} // namespace

void Fresh::units(RequestFront& screen, const ScreenCall<JSON::Value>& then)
{
    UnitCacheController& cache = UnitCacheController::getUnitCacheController();
    if (!cache.getNeedsUpdate()) return then(screen, {});
    const UnitCacheController::Request request = cache.getCacheUpdateRequest();
    // Each answer says anew who is in a team. Whoever asks, the next list may be one to sell from.
    screen.ask(request.method, request.path + "&deck_user_cards_option=1",
               [&cache, then](RequestFront& screen, JSON::Value answer) {
                   cache.updateCache(answer);
                   then(screen, answer);
               });
}

void Fresh::teams(RequestFront& screen, const ScreenCall<>& then, UserDeckData::Kind kind, int64_t owner)
{
    UserDeckData& decks = UserDeckData::sharedUserDeckData();
    if (decks.storedKind() == kind && !decks.getUpdateNeeded()) return then(screen);
    screen.ask(RequestFront::Method::kGet, urlForGetDecks(kind, owner),
               [&decks, then, kind](RequestFront& screen, JSON::Value answer) {
                   decks.kind = kind;
                   decks.setDecksData(answer);
                   decks.setUpdateNeeded(false);
                   then(screen);
               });
}

void Fresh::unitsHaveChanged()
{
    UnitCacheController::getUnitCacheController().setNeedsUpdate(true);
    UserDeckData::sharedUserDeckData().setUpdateNeeded(true);
}
