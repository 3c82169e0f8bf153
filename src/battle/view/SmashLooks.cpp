/*
 * Shows what a smash does: animations at the units, the caption that lists its side effects, and
 * the wave with its outline. SmashDeeds carries the side effects as bits, and its caption turns
 * them into words by position. The outline is borrowed from showRing and then scaled and coloured
 * here.
 */
#include "battle/view/SmashLooks.h"

#include "battle/Battle.h"
#include "battle/field/Geometry.h"
#include "battle/play/HitEffect.h"
#include "battle/play/SmashBlast.h"
#include "battle/unit/ZynBattleData.h"
#include "battle/view/Messages.h"
#include "battle/view/Pictures.h"
#include "battle/view/SkillOverlays.h"
#include "battle/view/Stage.h"
#include "battle/view/UnitView.h"
#include "engine/action/actions.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"

using namespace engine;

namespace Zyn {
namespace {

// The bit of a deed is its index here. The check below compares the counts and not the order, so a
// new deed has to go to the same place in both lists.
constexpr const char* kDeedWords[] = {
    "回復",         "吸血",         "防御UP",           "防御DOWN",   "攻撃UP",         "攻撃DOWN",
    "重量UP",       "移動距離UP",   "移動距離DOWN",     "吹き飛ばし", "引き寄せ",       "行動遅延",
    "アイテム破壊", "アイテム設置", "スキルゲージ獲得", "連携",       "コンボリセット", "メダル縮小"};
static_assert(std::size(kDeedWords) == SmashDeeds().size());

constexpr FontDefinition kCaptionFont{.size = 12, .shadow = FontDefinition::Shadow{.blur = 1}};

GXSSPlayerKemo& playAt(const ZynBattleData& unit, const std::string& look)
{
    return playOnce(unit.battle().stage.mainLayer(), look, {.at = unit.position(), .z = kHitZ});
}

} // namespace

std::string SmashDeeds::caption() const
{
    // Heal and Chain give 追撃＋回復＋連携: the order is that of the bits, not the one in which they were
    // set.
    std::string text = any() ? "追撃" : "";
    for (size_t deed = 0; deed < size(); ++deed)
        if (test(deed)) text += std::string("＋") + kDeedWords[deed];
    return text;
}

std::string SmashLook::special(kElement against)
{
    return "zyn_common_attack_0011_tokkou_0001_" + (isElement(against) ? elementWord(against) : "default") +
           "_root.ssd";
}

void showAt(const ZynBattleData& unit, const std::string& look)
{
    playAt(unit, look);
}

void showOn(const ZynBattleData& unit, const std::string& look)
{
    playAt(unit, look).mSetPosTraceNode(&unit.node());
}

void showSmashGaugeGain(Battle& battle)
{
    playOnce(battle.stage.screen(), "zyn_common_0001_skill_gauge_up_0001_root.ssd",
             {.at = {119, 74}, .z = 17});
}

void showSmashCaption(Battle& battle, const SmashDeeds& deeds)
{
    showTelop(battle, deeds.any() ? "zyn_system_taptelop_smash_ability_anime_1.ssd"
                                  : "zyn_system_taptelop_smash_anime_1.ssd");
    if (deeds.none()) return;

    KemoLabelTTF* label = put(&battle.stage.screen(), KemoLabelTTF::create(deeds.caption(), kCaptionFont),
                              {kFieldCenter.x, 128}, Anchor::kCentre, 18, Stage::kTelopTag);
    label->setOpacity(0);
    // seconds(1) is one frame, while delay(1) is a whole second: the label is there for about 1.3
    // s.
    label->run(sequence({delay(0.15f), fadeIn(seconds(1)), delay(1), fadeOut(0.15f), removeSelf()}));
}

void showSmashRing(Battle& battle, Point centre, const SmashShapeInfo& shape, SmashRing look)
{
    // Units lie at -2000 less their y, so this is beneath them but above the background at -4003.
    constexpr int kUnderUnits = -3900;
    playOnce(battle.stage.mainLayer(), "zyn_effect_wave_effect_0001_anime_1.ssd", {.at = centre, .z = kHitZ});

    GXSSTextureChangeDataKemo square;
    if (shape.area && shape.area->areaType == kAreaType::Rectangle)
        square.mAdd("zyn_system_tab_range_ring_0001.png", "zyn_system_tab_range_ring_0002.png");
    GXSSPlayerKemo& ring =
        showRing(battle, {.at = centre, .radius = shape.range, .z = kUnderUnits, .change = &square});
    constexpr float kPictureSize = 2 * RangeRing::kPictureRadius;
    // An area replaces the scale that showRing took from the range. Its sides are measured against
    // the whole picture of 128, not its radius: 256 by 64 gives 2 and 0.5.
    if (shape.area) ring.setScale(shape.area->areaTypeW / kPictureSize, shape.area->areaTypeH / kPictureSize);
    if (look == SmashRing::Triple) ring.setColour({255, 0, 0});
    if (look == SmashRing::Dark) {
        ring.setColour(kBlack);
        ring.setOpacity(130);
    }
}

} // namespace Zyn
