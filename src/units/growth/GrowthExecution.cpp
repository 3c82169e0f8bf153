/*
 * Carries one growth from the request to the next screen. `execute` sends the order, `didExecute`
 * makes an effect of the answer, and the effect's end calls the screen's own `end`. An answer that
 * yields no effect joins the path of a refusal, which resets the unit cache before `goBack`.
 */
#include "units/growth/GrowthExecution.h"

#include "game/core/handover/Lessons.h"
#include "game/core/records/UnitCacheController.h"
#include "game/core/records/UserDeckData.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/ui/layer/BackgroundLayer.h"
#include "game/ui/layer/FillBlankUtil.h"

using namespace engine;

GrowthExecution::GrowthExecution()
{
    FillBlankUtil::changeBelt(FillBlankUtil::kPlain);
}

GrowthExecution::~GrowthExecution()
{
    FillBlankUtil::changeBelt(FillBlankUtil::kOrnament);
}

void GrowthExecution::execute(const UserCardInfo& unit, Order order)
{
    addChild(BackgroundLayer::create(BG_IMAGE::kMenu));
    // Even when no answer ever comes the server may have done it.
    UnitCacheController::getUnitCacheController().setNeedsUpdate(true);
    UserDeckData::sharedUserDeckData().updateDeck(unit);

    ask(order.method, order.path, order.body, &GrowthExecution::didExecute, {.mayBeEmpty = true});
}

void GrowthExecution::didExecute(JSON::Value answer)
{
    const Ref<Presentation> effect = createEffect(answer);
    if (!effect) return httpRefusedCallback({});
    // Set before the effect is added, so the way on is known whenever it starts to run.
    effect->setCallbak(bind(this, &GrowthExecution::end));
    addChild(effect, 0, kEffectTag);
}

/// What the game knew of the player's units has misled it, or isn't true any more.
void GrowthExecution::httpRefusedCallback(const Refusal& refusal)
{
    UnitCacheController::getUnitCacheController().resetCache();
    refusal.tell(this, {}, bind(this, &GrowthExecution::goBack));
}

// The flag is only read here and stays set. The kind of deck is chosen before the editing screen
// opens.
void GrowthExecution::goOn(const char* screen)
{
    if (!Lessons::AbilityHelp::abilitySlotHelpAction) {
        ScreenRegister::open(screen);
        return;
    }
    UserDeckData::sharedUserDeckData().kind = UserDeckData::Kind::Normal;
    ScreenRegister::open("UnitDeckEditScene");
}
