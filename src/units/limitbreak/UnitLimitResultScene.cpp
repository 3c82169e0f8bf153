/*
 * Sends the limit break for the unit in sMasterCard as soon as the screen starts, so that field
 * must be filled beforehand. The answer is read into a before and after pair, from which come the
 * help to be explained later and the effect to be played.
 */
#include "units/limitbreak/UnitLimitResultScene.h"

#include "game/core/handover/Lessons.h"
#include "game/core/records/PersonalDatabase.h"
#include "game/core/screen/ScreenRegister.h"
#include "units/limitbreak/UnitLimitEffectLayer.h"

using namespace engine;

namespace {

const RegisteredScreen<UnitLimitResultScene> registered("UnitLimitResultScene");

/// The first limit break opens the ability, the second a slot for others: both are explained once.
void checkHelpAction(const UserCardInfo& before)
{
    // The count is the one before the break: 0 leads to the ability help, 1 or more to the slot
    // help, so one break never raises both. Flags are set here but not cleared.
    const UserAction& due = PersonalDatabase::getInstance()->userAction();
    if (before.limitBreakCount == 0 && due.isAbilityHelp) Lessons::AbilityHelp::abilityHelpAction = true;
    if (before.limitBreakCount > 0 && due.isAbilitySlotHelp)
        Lessons::AbilityHelp::abilitySlotHelpAction = true;
}

} // namespace

void UnitLimitResultScene::initScene()
{
    execute(sMasterCard, {.path = "/composition_limit_breaks/execute",
                          .body = {{"master_user_card_id", sMasterCard.userCardId}}});
}

Ref<Presentation> UnitLimitResultScene::createEffect(JSON::Value answer)
{
    const LimitBreakResult result = LimitBreakResult::read(answer);
    // A result without a unit id gives no effect, and the return comes before the help flags are
    // touched.
    if (result.after.userCardId == 0) return nullptr;
    checkHelpAction(result.before);
    const auto effect = make<UnitLimitEffectLayer>(result);
    effect->start();
    return effect;
}
