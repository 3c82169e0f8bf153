/*
 * Plays the effect of a slot change with the animations named in change_. start() sets off those
 * of the unit, the items and the words; the last carries the callback that leads to the plate,
 * then to the outcome and to the button that ends the layer.
 */
#include "units/slots/SlotChangeEffectLayer.h"

#include "game/core/sound/SoundManager.h"
#include "game/core/text/fill.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"
#include "units/sprite/UnitInAnimation.h"

using namespace engine;

void SlotChangeEffectLayer::start(const std::vector<GrowthMaterial>& materials)
{
    SoundManager::getAudio()->playBGM(SOUND_BGM::kGashaDirection);
    UnitInAnimation unit(unit_);
    unit.unit(unit_, UnitInAnimation::kAfter);
    play(change_.animations.unit, &unit);
    addMaterialEffect(materials);
    play(change_.animations.words, nullptr, bind(this, &SlotChangeEffectLayer::showPlate));
}

void SlotChangeEffectLayer::addMaterialEffect(const std::vector<GrowthMaterial>& materials)
{
    constexpr int kMostItems = 4;
    // The number of items picks the animation, and 0 would ask for a file for no items.
    if (materials.empty()) return;
    GXSSTextureChangeDataKemo items;
    // Placeholders count from 1: of two materials, the first replaces picture 0001 and the second
    // 0002, and animation 0002 plays.
    int count = 0;
    for (const GrowthMaterial& material : materials)
        items.mAdd(fill(change_.animations.item, {++count}), material.item.picture);
    play(fill(change_.animations.items, {count <= kMostItems ? count : 1}), &items)->setZ(1);
}

void SlotChangeEffectLayer::showPlate()
{
    showStatusArea(bind(this, &SlotChangeEffectLayer::showOutcome));
}

void SlotChangeEffectLayer::showOutcome()
{
    constexpr float kPlateWidth = 292;
    put(this, KemoLabelTTF::create(change_.outcome(unit_), {.size = 16}), {160, 60}, Anchor::kFoot, kPlateZ)
        ->shortenWidth(kPlateWidth);
    // Added last, so a tap on it can't end the layer before the outcome is written.
    addFullScreenButton(bind(this, &SlotChangeEffectLayer::endWithMusic), NextMark::Shown);
}
