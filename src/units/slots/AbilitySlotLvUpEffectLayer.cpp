/*
 * Plays the slot animation with its music, lays a frame with a close button over it and writes two
 * lines of text above that. All of this is built by start(), which is to be called once after the
 * layer is made. The close button and the back key both end the layer through endWithMusic().
 */
#include "units/slots/AbilitySlotLvUpEffectLayer.h"

#include "game/core/config/LiteralReader.h"
#include "game/core/sound/SoundManager.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/dialog/PopupFrame.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"
#include "units/sprite/UnitLooks.h"

using namespace engine;

void AbilitySlotLvUpEffectLayer::start()
{
    setHearsBackKey(true);
    SoundManager::getAudio()->playBGM(SOUND_BGM::kUnitComposition);
    play("system_ability_slot_kyouka_anime.ssd");

    const Ref<PopupFrame> frame = PopupFrame::create({.top = 152, .height = 101.5f});
    addChild(frame, 1);
    addChild(frame->createCloseMenu(bind(this, &AbilitySlotLvUpEffectLayer::endWithMusic)), kButtonZ);
    createInheritancesMessage();
}

bool AbilitySlotLvUpEffectLayer::backKey()
{
    endWithMusic();
    return true;
}

void AbilitySlotLvUpEffectLayer::createInheritancesMessage()
{
    constexpr Point kMessagePosition{160, 65};
    constexpr FontDefinition::Shadow kHard{.offset = {1.5f, -1}, .opacity = 1, .blur = 2};
    const LiteralReader texts = LiteralReader::create("ability_slot_strengthen");
    const Ref<KemoLabelTTF> summary =
        KemoLabelTTF::create(texts.getString("ability_slot_lv_up_effect_message_summary"),
                             {.font = UnitLooks::kNameFont, .size = 15, .shadow = kHard});
    summary->setStroke({7, 0, 2}, 1);
    // Placed relative to the other text, at (160, 107), so a change of kMessagePosition moves
    // both. Their z of 3 keeps them above the frame, which is added at 1.
    put(this, summary, kMessagePosition + Point{0, 42}, Anchor::kFoot, 3);
    put(this,
        KemoLabelTTF::create(texts.getString("ability_slot_lv_up_effect_message"),
                             {.font = UnitLooks::kNameFont, .size = 18, .colour = UnitLooks::kYellow}),
        kMessagePosition, Anchor::kFoot, 3);
}
