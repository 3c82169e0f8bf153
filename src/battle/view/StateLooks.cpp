/*
 * Shows on the screen, and in the music, that a unit gains, loses or suffers from a state.
 * `showArrival` and `showDeparture` are a pair: the tag in the aura table lets the second find
 * what the first has added, and `setAuraVisible` uses the same tag in between. Areas are found
 * again by their state instead. The other functions choose or play effects that run once, for
 * damage over time and for ice or a shell that breaks.
 */
#include "battle/view/StateLooks.h"

#include "battle/Battle.h"
#include "battle/field/Areas.h"
#include "battle/unit/ZynBattleData.h"
#include "battle/view/Effects.h"
#include "battle/view/Stage.h"
#include "battle/view/UnitView.h"
#include "engine/director/view.h"
#include "game/core/records/PersonalDatabase.h"
#include "game/core/sound/SoundManager.h"

namespace Zyn {
namespace {

/// An animation that lies on a unit's coin for as long as it has a state.
struct Aura {
    static constexpr int kAsTheFileSays = -1, kEndlessly = 0, kOnce = 1;
    // A z within the unit's node, low enough to lie beneath children with an ordinary z.
    static constexpr int kUnderCoin = -3900;

    kBattleState state;
    // The only handle on a running aura, so each row needs its own among the children of the
    // unit's node.
    int tag;
    int loops;
    // If true, the animation takes over the coin's scale; if false, it keeps its own size.
    bool fitsCoin;
    int z;
    const char* file;
    // Null means that the aura just vanishes, as with `Buried`.
    const char* endFile = nullptr; ///< plays in its place when the state goes
};

// A state may have several rows, and all of them apply: `CountReversed` has tag 39 at z 0 and tag
// 40 under the coin.
constexpr Aura kAuras[] = {
    {kBattleState::Buried, 41, Aura::kAsTheFileSays, true, Aura::kUnderCoin,
     "zyn_common_attack_buried_0001_action_0001_anime.ssd"},
    {kBattleState::CountReversed, 39, Aura::kAsTheFileSays, true, 0,
     "zyn_ability_reversal_0001_action_0001_anime.ssd"},
    {kBattleState::CountReversed, 40, Aura::kAsTheFileSays, true, Aura::kUnderCoin,
     "zyn_ability_reversal_0001_action_0002_anime.ssd"},
    {kBattleState::Aura, 45, Aura::kOnce, true, 0, "zyn_ability_halo_0001_action_0001_anime.ssd",
     "zyn_ability_halo_0001_action_0002_anime.ssd"},
    {kBattleState::Aura2, 46, Aura::kOnce, true, 0, "zyn_ability_halo_0002_action_0001_anime.ssd",
     "zyn_ability_halo_0002_action_0002_anime.ssd"},
    {kBattleState::Aura3, 47, Aura::kEndlessly, true, 0, "zyn_ability_sparks_0001_action_0001_anime.ssd",
     "zyn_ability_sparks_0001_action_0002_anime.ssd"},
    {kBattleState::Aura4, 48, Aura::kEndlessly, false, 0, "zyn_attack_whirl_0008_action_0003_anime.ssd"},
    {kBattleState::Aura5, 49, Aura::kEndlessly, false, Aura::kUnderCoin,
     "zyn_attack_shade_0002_action_0003_anime.ssd"},
};

void addAura(ZynBattleData& unit, const Aura& aura)
{
    const auto player = GXSSPlayerKemo::create(aura.file, aura.loops);
    // Position and scale are read once, at this moment; nothing here makes the aura follow later
    // changes of the coin.
    player->setPosition(unit.view.coin().position());
    if (aura.fitsCoin) player->setScale(unit.view.coin().scale());
    // A state can arrive while its aura still plays. Without this, two players would share one
    // tag.
    unit.node().removeChild(aura.tag);
    unit.node().addChild(player, aura.z, aura.tag);
}

} // namespace

void showArrival(ZynBattleData& unit, kBattleState state, float power)
{
    switch (state) {
    case kBattleState::FadesMusicOut: return SoundManager::getAudio()->fadeVolumeBGMValue(0);
    // The music returns to the volume from the player's settings, not to a fixed one.
    case kBattleState::FadesMusicIn:
        return SoundManager::getAudio()->fadeVolumeBGMValue(
            PersonalDatabase::getInstance()->getAppConfig().bgmVolume);
    case kBattleState::ShowsTimeStop: return mChangeBackGroundWorldVorn(unit.battle());
    case kBattleState::RestoresBackground: return mRemoveBackGroundWorldVorn(unit.battle());
    case kBattleState::MirrorTimeStop: return mChangeBackGroundMirek(unit.battle());
    case kBattleState::ShowsAura:
        // The state goes along as the area's key, by which `showDeparture` takes it away again.
        // `power` matters only in this case.
        return unit.view.displayAbilitySkillArea("base_skill_pink.png", power, state);
    case kBattleState::HidesArea: return unit.view.removeSkillAttackAreaEffect_Sub();
    default:
        // The loop doesn't stop at a match, so that all rows of the state are added. A state
        // without a row shows nothing.
        for (const Aura& aura : kAuras)
            if (aura.state == state) addAura(unit, aura);
    }
}

void showDeparture(ZynBattleData& unit, kBattleState state)
{
    for (const Aura& aura : kAuras) {
        if (aura.state != state) continue;
        // The aura goes first, so that the ending replaces it and doesn't play on top of it.
        unit.node().removeChild(aura.tag);
        if (aura.endFile) playOnce(unit.node(), aura.endFile, unit.view.onCoin(0, aura.tag));
    }
    // This runs for every state, with or without an aura. Music and background are not restored
    // here: they have states of their own for that in `showArrival`.
    unit.view.undisplayAbilitySkillArea(state);
}

void setAuraVisible(ZynBattleData& unit, kBattleState state, bool visible)
{
    // The player is hidden, not removed, so it keeps its tag and `showDeparture` still finds it.
    for (const Aura& aura : kAuras)
        if (aura.state == state) unit.view.mSetVisibleGXSSPlayer(aura.tag, visible);
}

std::string stateDamageFile(kBattleState state)
{
    switch (state) {
    case kBattleState::Wasting: return "zyn_attack_03wither_0001_action_0002_root.ssd";
    case kBattleState::Burning: return "zyn_common_attack_0011_burn_0001_root.ssd";
    case kBattleState::Bleeding: return "zyn_common_0001_hit_0001_root.ssd";
    case kBattleState::Tormented: return "zyn_common_attack_0011_dot_0001_root.ssd";
    case kBattleState::Infested: return "zyn_attack_03swarm_0002_action_0003_anime.ssd";
    case kBattleState::Tormented2: return "zyn_attack_02thorn_0001_action_0003_anime.ssd";
    case kBattleState::HurtAtActionEnd: return "zyn_common_attack_0001_longrangehit_0002_root.ssd";
    case kBattleState::Poison2: return "zyn_attack_05spore_0001_action_0005_anime.ssd";
    // Any state without a picture of its own uses the general one, so the result is never empty.
    default: return "zyn_common_0001_slip_0001_root.ssd";
    }
}

void showIceBreaking(ZynBattleData& unit)
{
    mSetDisStateEffect(unit, 0, "zyn_common_attack_0011_ice_release_0001_root.ssd", unit.position(),
                       unit.view.coin().scale());
}

void showShellBreaking(ZynBattleData& unit)
{
    // The file depends on a state that the unit has now. Once `Shell2` has been taken off, the
    // other file would play.
    const char* file = unit.isActiveState(kBattleState::Shell2) ? "zyn_attack_shell_0002_release_anime.ssd"
                                                                : "zyn_attack_shell_0001_release_anime.ssd";
    // The effect belongs in the middle of the screen but hangs in the main layer, which the camera
    // moves. Taking off the layer's position evens that out: at rest, {0, 78}, the y is 78 less
    // than the centre's. The unit's own place plays no part.
    mSetDisStateEffect(unit, 0, file, engine::View::kCentre - unit.battle().stage.mainLayer().position(), 1);
}

void mSetDisStateEffect(ZynBattleData& unit, int delay, const std::string& file, engine::Point position,
                        float scale)
{
    // Gadgets get no such effect; the callers rely on this check and make none themselves.
    if (unit.isGadget()) return;
    // The parent is the main layer and not the unit's node, so the effect stays where it began
    // even if the unit moves on.
    playOnce(unit.battle().stage.mainLayer(), file,
             {.at = position, .z = Stage::kEffectZ, .scale = scale, .delay = delay});
}

} // namespace Zyn
