/*
 * Has the server carry out the change of sMasterCard, plays the effect with the materials from the
 * answer and opens the list of the same kind again. Path, reader and list all come from change_,
 * so both registered screens share this code.
 */
#include "units/slots/SlotChangeResultScene.h"

#include "game/core/screen/ScreenRegister.h"
#include "units/slots/SlotChangeEffectLayer.h"

using namespace engine;

namespace {

const RegisteredScreen<UnitAASResultScene> assist("UnitAASResultScene");
const RegisteredScreen<UnitVariableResultScene> variable("UnitVariableResultScene");

} // namespace

void SlotChangeResultScene::initScene()
{
    execute(sMasterCard, {.path = std::string(change_.path) + "/execute",
                          .body = {{"master_user_card_id", sMasterCard.userCardId}}});
}

Ref<Presentation> SlotChangeResultScene::createEffect(JSON::Value answer)
{
    // Without an answer there are no materials to read, and no effect is made.
    if (!answer) return nullptr;
    const auto effect = make<SlotChangeEffectLayer>(change_, sMasterCard);
    effect->start(SlotChangeNeeds::read(change_, answer).materials);
    return effect;
}

void SlotChangeResultScene::end()
{
    ScreenRegister::open(change_.scene);
}
