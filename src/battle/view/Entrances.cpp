/*
 * Brings units into a running wave with an announcement, a sphere of light and a falling coin, and
 * for a boss a cut-in before the coin. Both public entrances hide the unit first. A reinforcement
 * then enters by a skill of its own or by dropCoin(), while a boss goes straight to dropCoin().
 * The picture tables replace the dummies inside the animations with the unit's textures. Spheres,
 * coins and the cut-in are given to the stage as blocking effects, and the end of a coin's
 * animation reports back through mRepopEffectEndCallback().
 */
#include "battle/view/Entrances.h"

#include "battle/Battle.h"
#include "battle/modes/QuestMode.h"
#include "battle/unit/SkillQueries.h"
#include "battle/unit/UnitMotion.h"
#include "battle/unit/ZynBattleData.h"
#include "battle/view/Effects.h"
#include "battle/view/Messages.h"
#include "battle/view/OrderBar.h"
#include "battle/view/Stage.h"
#include "battle/view/UnitView.h"
#include "engine/director/view.h"
#include "game/core/text/fill.h"

using namespace engine;

namespace Zyn {
namespace {

constexpr int kAnnouncementZ = 21;
constexpr int kBossDelay = 50;
constexpr const char* kEnemyCaption = "zyn_ui_taptelop_enemyrein.png";

bool isOwn(const ZynBattleData& unit)
{
    return unit.mSide == kBattleSideId::Own;
}

const char* variantOf(const ZynBattleData& unit)
{
    return isOwn(unit) ? "player" : "enemy";
}

/// A light leaves the unit's portrait, or the count of the enemies.
GXSSPlayerKemo& showSphere(const ZynBattleData& unit, int delay)
{
    Battle& battle = unit.battle();
    // The place by the enemies' count, which also serves an own unit that has no portrait in the
    // order bar.
    Point start{298, View::kDesign.height - 16};
    if (const OrderViewData* portrait = isOwn(unit) ? battle.orderBar.mGetOrderCharacter(unit) : nullptr)
        start = portrait->node->toWorld(centreOf(*portrait->node));

    const GXSSTextureChangeDataKemo change = entrancePictures(unit);
    GXSSPlayerKemo& sphere = playAndStay(
        battle.stage.screen(), fill("zyn_system_reinforce_spirit_sphere_%s_root.ssd", {variantOf(unit)}),
        {.at = start, .z = kAnnouncementZ, .delay = delay, .change = &change});
    // Every sphere is registered here, also the hidden one of entersBySkill(), which relies on it.
    battle.stage.addBlockingEffect(sphere);
    return sphere;
}

// A fixed entrance gets its special banner and nothing else. In a soul poker the sphere is left
// out, but the banner still shows.
void announce(const ZynBattleData& unit, bool fixed, int delay)
{
    Battle& battle = unit.battle();
    if (fixed) return mShowTaptelop(battle, "zyn_ui_taptelop_enemyrein_special.png");
    if (!battle.mode.is(kQuestModeType::SoulPoker)) showSphere(unit, delay);
    mShowTaptelop(battle, isOwn(unit) ? "zyn_ui_taptelop_minerein.png" : kEnemyCaption);
}

/// False when no skill gives the unit an entrance of its own.
bool entersBySkill(ZynBattleData& unit, int delay)
{
    const BattleSkillData* skill = getFirstSpecialRepopEffectSkill(unit);
    // A default effect type counts as no skill, and the unit gets the ordinary coin.
    if (!skill || skill->effectType == kEffectType{}) return false;

    // The sphere isn't seen: it only keeps the flow waiting, until the unit has faded in.
    GXSSPlayerKemo& sphere = showSphere(unit, 0);
    sphere.setVisible(false);
    // Paused, it can't reach its end by itself, so somebody has to remove it or the flow would go
    // on waiting. It is handed to the view for that.
    sphere.pause();
    unit.node().setVisible(true);
    // The call stands first so that it runs for Vanish too. The sphere is removed at once when the
    // view refuses the effect or the effect is Vanish; otherwise it stays with the view.
    if (!unit.view.setSpecialRepopEffect(skill->effectType, seconds(delay), skill->damageRate, &sphere) ||
        skill->effectType == kEffectType::Vanish)
        sphere.remove();
    return true;
}

/// The unit shows when its coin has landed.
void dropCoin(ZynBattleData& unit, const std::string& file, const GXSSTextureChangeDataKemo& change,
              int delay)
{
    // Shared by reinforcements and bosses, which differ in file, pictures and delay.
    Battle& battle = unit.battle();
    GXSSPlayerKemo& coin = playAndStay(battle.stage.mainLayer(), file,
                                       {.at = unit.position(),
                                        .z = 8,
                                        .scale = unit.view.coin().scale() * unit.node().scale(),
                                        .delay = delay,
                                        .change = &change});
    unit.view.hideUntilLanded(coin);
    battle.stage.addBlockingEffect(coin);
    coin.setCallbackForEndOfAnimation(
        bind(&battle, [&battle](Node* ended) { mRepopEffectEndCallback(battle, *ended); }));
}

} // namespace

// Maps the names of the dummies in the animation to the unit's textures, so the keys must match
// the names used there. The sphere and the coin take the same table.
GXSSTextureChangeDataKemo entrancePictures(const ZynBattleData& unit)
{
    GXSSTextureChangeDataKemo change;
    change.mAdd("zyn_reinforce_chara_dummy.png", gGetPopupTextureName(unit.mCardNumber));
    change.mAdd("zyn_reinforce_coin_target_dummy.png", unit.view.getCoinTextureName());
    change.mAdd("zyn_reinforce_coin_target_chara_dummy.png", unit.view.getFaceTextureName());
    change.mAdd("cmn_charaname_dummy.png", namePlateName(unit));
    return change;
}

GXSSTextureChangeDataKemo bossPictures(const ZynBattleData& boss, const ZynBattleData* second)
{
    const std::string stem = "zyn_system_boss_encounter_";
    GXSSTextureChangeDataKemo change;
    change.mAdd("cmn_charaname_dummy.png", namePlateName(boss));
    change.mAdd(stem + "boss_dummy.png", gGetPopupTextureName(boss.mCardNumber));
    change.mAdd(stem + "piece_bossmedal_0001.png", boss.view.getCoinTextureName());
    change.mAdd(stem + "rot_coin_target_chara_dummy.png", boss.view.getFaceTextureName());
    change.mAdd("zyn_ui_bossnickname_dummy.png",
                fill("zyn_bossnickname_%06d.png", {boss.card().nicknameNumber}));
    // Without a second boss its dummies aren't replaced, which suits the animations made for one.
    if (!second) return change;

    change.mAdd(stem + "boss2_dummy.png", gGetPopupTextureName(second->mCardNumber));
    // The second boss's name and text go by the nickname number; with 0 or less neither is
    // replaced.
    if (const int nickname = second->card().nicknameNumber; nickname > 0) {
        change.mAdd("zyn_ui_boss2_name_dummy.png", fill("zyn_ui_boss2_name_%06d.png", {nickname}));
        change.mAdd("zyn_ui_boss2_txt_dummy.png", fill("zyn_ui_boss2_txt_%06d.png", {nickname}));
    }
    return change;
}

// Hides the unit before anything is shown. From then on, either entersBySkill() makes it visible
// or hideUntilLanded() is in charge of it.
void mRepopEffect(ZynBattleData& unit, const Entrance& entrance)
{
    unit.node().setVisible(false);
    // The 50 frames leave room for the boss that comes first. A unit called by a skill or a blue
    // wall doesn't wait, even if a boss comes too.
    const int delay = entrance.afterBoss && !entrance.instant && !entrance.fixed ? kBossDelay : 0;
    if (!entrance.instant) announce(unit, entrance.fixed, delay);
    // True means that the skill has taken over, and a coin on top would bring the unit in twice.
    if (entersBySkill(unit, delay)) return;

    // The side picks the animation: an own unit at x = 60 takes the file for `player` and `left`,
    // and 80 still counts as left.
    const char* side = unit.position().x <= 80 ? "left" : "right";
    dropCoin(unit, fill("zyn_system_reinforce_falling_medal_%s_%s_root.ssd", {variantOf(unit), side}),
             entrancePictures(unit), delay);
}

// The cut-in and the coin share one table of pictures. With `fallOnly` the enemies' banner takes
// the place of the cut-in.
void showBossEntrance(ZynBattleData& boss, bool fallOnly)
{
    Battle& battle = boss.battle();
    const GXSSTextureChangeDataKemo change = bossPictures(boss);
    boss.node().setVisible(false);

    int delay = 12;
    if (fallOnly) {
        mShowTaptelop(battle, kEnemyCaption);
    } else {
        GXSSPlayerKemo& cutin =
            playAndStay(battle.stage.mainLayer(), "zyn_system_boss_encounter_0001_boss_cutin_anime_1.ssd",
                        {.at = View::kCentre - Point{0, 80},
                         .z = kAnnouncementZ,
                         .tag = Stage::kOpeningTag,
                         .delay = kBossDelay,
                         .change = &change});
        cutin.setCallbackForUserdata(mShowBossMessageCallBack(battle));
        battle.stage.addBlockingEffect(cutin);
        // The cut-in's length is added to the coin's delay: 100 frames make it 112, while a mere
        // fall keeps 12.
        delay += cutin.getTotalFrame();
    }
    dropCoin(boss, "zyn_system_boss_encounter_0001_falling_medal_anime_1.ssd", change, delay);
}

} // namespace Zyn
