/*
 * Sends the added levels to the server, shows the effect and returns to the screen below. Every
 * step works from the static sOrder: initScene() takes the levels from it, createEffect() the
 * price and end() the callback.
 */
#include "units/slots/AbilitySlotLvUpResultScene.h"

#include "game/core/screen/ScreenRegister.h"
#include "game/core/text/fill.h"
#include "game/ui/bar/HeaderData.h"
#include "units/slots/AbilitySlotLvUpEffectLayer.h"
#include "units/sprite/UnitSkillIconCreater.h"

using namespace engine;

namespace {

const RegisteredScreen<AbilitySlotLvUpResultScene> registered("AbilitySlotLvUpResultScene");

} // namespace

void AbilitySlotLvUpResultScene::initScene()
{
    const AbilitySlotLvUpData& data = sOrder.data;
    Body levels;
    // The body names every slot, so one that isn't open goes as "0". With the first, second and
    // fourth slot open and raised by 2, 0 and 1, it says 2, 0, 0, 1: levels added, not levels
    // reached.
    for (int slot = 1; slot <= sMaxAbilitySlotAmount; ++slot)
        levels[fill("slot_%d", {slot})] = "0";
    for (size_t slot = 0; slot < data.slots.size(); ++slot)
        levels[fill("slot_%d", {data.placeOf(slot) + 1})] = std::to_string(data.slots[slot].added);
    execute(data.unit, {.path = fill("/user_cards/%lld/ability_slots/enhanced", {data.unit.userCardId}),
                        .body = std::move(levels),
                        .method = Method::kPut});
}

/// The answer says no more than that it's done.
Ref<Presentation> AbilitySlotLvUpResultScene::createEffect(JSON::Value)
{
    // The answer isn't read for the player's gold, so the header is lowered here by the total of
    // the order.
    HeaderData::getData().addMoney(-sOrder.data.totalGold());
    const auto effect = make<AbilitySlotLvUpEffectLayer>();
    effect->start();
    return effect;
}

void AbilitySlotLvUpResultScene::end()
{
    // The order promises that the screen below is back when ended() runs, so the pop has to come
    // first.
    popScene();
    sOrder.ended();
}
