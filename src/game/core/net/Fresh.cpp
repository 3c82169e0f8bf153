#include "game/core/net/Fresh.h"

#include "game/core/records/UnitCacheController.h"
#include "game/core/records/UserDeckData.h"
#include "game/core/text/fill.h"

void Fresh::units(RequestFront& screen, const ScreenCall<JSON::Value>& then, std::string_view query)
{
    UnitCacheController& cache = UnitCacheController::getUnitCacheController();
    if (!cache.getNeedsUpdate()) return then(screen, {});
    const UnitCacheController::Request request = cache.getCacheUpdateRequest();
    screen.ask(request.method, request.path + std::string(query),
               [&cache, then](RequestFront& screen, JSON::Value answer) {
                   cache.updateCache(answer);
                   then(screen, answer);
               });
}

void Fresh::teams(RequestFront& screen, const ScreenCall<>& then, UserDeckData::Kind kind,
                  int32_t towerStageId)
{
    UserDeckData& decks = UserDeckData::sharedUserDeckData();
    if (decks.storedKind() == kind && !decks.getUpdateNeeded()) return then(screen);

    std::string path = "/decks";
    if (kind == UserDeckData::Kind::CharacterBattle) path += "?event_character_battle=true";
    if (kind == UserDeckData::Kind::TowerBattle) path += fill("?stage_id=%d", {towerStageId});
    screen.ask(RequestFront::Method::kGet, path,
               [&decks, then, kind](RequestFront& screen, JSON::Value answer) {
                   decks.kind = kind;
                   decks.setDecksData(answer);
                   decks.setUpdateNeeded(false);
                   then(screen);
               });
}
