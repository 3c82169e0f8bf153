#include "units/fusion/UnitCompExecuteScene.h"

#include "game/core/json/FieldReader.h"
#include "game/core/records/GameStruct.h"
#include "game/core/records/UnitCacheController.h"
#include "game/core/screen/ScreenRegister.h"
#include "units/fusion/UnitCompResultLayer.h"
#include "units/growth/GrowthChoice.h"

using namespace engine;

namespace {

const RegisteredScreen<UnitCompExecuteScene> registered("UnitCompExecuteScene");

UnitCacheController::Ids idsOf(const std::vector<UserCardInfo>& units)
{
    UnitCacheController::Ids ids;
    for (const UserCardInfo& unit : units)
        ids.insert(unit.userCardId);
    return ids;
}

} // namespace

void UnitCompExecuteScene::initScene()
{
    using gorvanApp::util::CXJsonValue;
    fusion_ = std::move(sFusion);
    const UnitCacheController::Ids ids = idsOf(fusion_.materials);
    execute(fusion_.base, {.path = "/compositions/execute",
                           .body = {{"master_user_card_id", fusion_.base.userCardId},
                                    {"slave_user_card_ids", CXJsonValue::Array(ids.begin(), ids.end())}}});
}

Ref<Presentation> UnitCompExecuteScene::createEffect(JSON::Value answer)
{
    FusionResult result;
    result.slaveCards = fusion_.materials;
    const JSON::FieldReader read(answer);
    read("success_rank", result.successRank);
    read("got_ring_quantity", result.gotRingQuantity);
    read("all_has_rank_up_effect", result.allHasRankUpEffect);
    read("before_user_card", result.beforeCard, GameStruct::createUserCardInfo);
    read("after_user_card", result.afterCard, GameStruct::createUserCardInfo);
    if (result.beforeCard.userCardId == 0 || result.afterCard.userCardId == 0) return nullptr;
    read("rank_up_composition_user_card", result.rankUpCard.emplace(), GameStruct::createUserCardInfo);
    if (result.rankUpCard->userCardId == 0) result.rankUpCard.reset();

    UnitCacheController::getUnitCacheController().deleteCache(idsOf(fusion_.materials));
    return make<UnitCompResultLayer>(result);
}

void UnitCompExecuteScene::end()
{
    GrowthChoice::sMasterUserCardId = fusion_.base.userCardId;
    ScreenRegister::open("UnitCompScene");
}
