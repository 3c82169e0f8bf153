#include "game/core/net/Fresh.h"

#include "game/core/records/UnitCacheController.h"
#include "game/core/records/UserDeckData.h"

void Fresh::units(RequestFront& screen, const ScreenCall<>& then, std::string_view query)
{
    UnitCacheController& cache = UnitCacheController::getUnitCacheController();
    if (!cache.getNeedsUpdate()) return then(screen);
    const UnitCacheController::Request request = cache.getCacheUpdateRequest();
    screen.ask(request.method, request.path + std::string(query),
               [&cache, then](RequestFront& screen, JSON::Value answer) {
                   cache.updateCache(answer);
                   then(screen);
               });
}

void Fresh::teams(RequestFront& screen, const ScreenCall<>& then)
{
    UserDeckData& decks = UserDeckData::sharedUserDeckData();
    if (decks.kind == UserDeckData::Kind::Normal && !decks.getUpdateNeeded()) return then(screen);
    screen.ask(RequestFront::Method::kGet, "/decks",
               [&decks, then](RequestFront& screen, JSON::Value answer) {
                   decks.kind = UserDeckData::Kind::Normal;
                   decks.setDecksData(answer);
                   decks.setUpdateNeeded(false);
                   then(screen);
               });
}
