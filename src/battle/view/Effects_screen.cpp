// What takes the whole screen: a boss's entrance, the victory, cut-ins, and the floor while time stands
// still.

#include "battle/Battle.h"
#include "battle/field/Field.h"
#include "battle/modes/QuestMode.h"
#include "battle/play/SkillEffectPhaseData.h"
#include "battle/play/SkillQueue.h"
#include "battle/unit/SkillQueries.h"
#include "battle/unit/StateQueries.h"
#include "battle/view/Effects.h"
#include "battle/view/Entrances.h"
#include "battle/view/Messages.h"
#include "battle/view/Stage.h"
#include "battle/view/UnitView.h"
#include "engine/action/actions.h"
#include "engine/director/view.h"
#include "engine/render/render_texture.h"
#include "game/core/records/PersonalDatabase.h"
#include "game/core/sound/SoundManager.h"
#include "game/core/text/fill.h"
#include "quest/map/StageMapSoulPokerInfo.h"

#include <algorithm>

using namespace engine;

namespace Zyn {

namespace {

// Marks the one piece cut-in that the main layer holds at a time; setting and clearing both find
// it by this tag.
constexpr int kPieceCutinTag = 24;

// Both pops differ only in their animation file. The pictures are put in place of the dummies as
// the player is created.
Ref<GXSSPlayerKemo> createPop(const ZynBattleData& unit, const char* file)
{
    GXSSTextureChangeDataKemo change;
    change.mAdd("zyn_popup_char_512.png", gGetPopupTextureName(unit.mCardNumber));
    change.mAdd("zyn_popup_effect_0000.png",
                fill("zyn_popup_effect_%04d.png", {unit.mSide == kBattleSideId::Enemy ? 2 : 1}));
    const Ref<GXSSPlayerKemo> pop = GXSSPlayerKemo::create(file, 1, &change);
    // A coin smaller than normal doesn't shrink the pop: a coin scale of 0.8 gives 1.25, one of 2
    // gives 2.5.
    pop->setScale(std::max(1.0f, unit.view.coin().scale()) * 1.25f);
    return pop;
}

/// Gives the sprite its own picture in one colour: each channel that `tone` has shows the brighter of red and
/// green.
void recolour(Sprite& sprite, Colour tone)
{
    // Without a texture there is nothing to redraw, and the sprite stays as it is.
    if (!sprite.texture()) return;
    // A fresh sprite is drawn instead of the given one, so that the scale, colour and place of the
    // latter don't get into the new picture. Its anchor in the corner makes it fill the canvas.
    const Ref<Sprite> model = Sprite::create(sprite.texture());
    model->setAnchor(0, 0);
    const Ref<RenderTexture> canvas = RenderTexture::create(model->contentSize());
    canvas->draw(model);

    const Image drawn = canvas->image();
    Bytes pixels(drawn.pixels(), drawn.pixels() + drawn.byteCount());
    // Four bytes make a pixel, and the fourth, the alpha, stays untouched. Blue isn't read: with a
    // tone of {255, 255, 0} a pixel of 40, 90, 200 turns into 90, 90, 0.
    for (size_t at = 0; at + 3 < pixels.size(); at += 4) {
        const uint8_t light = std::max(pixels[at], pixels[at + 1]);
        // The tone is a bit mask and not a factor, so its channels work as switches only with 0 or
        // 255.
        pixels[at] = light & tone.r;
        pixels[at + 1] = light & tone.g;
        pixels[at + 2] = light & tone.b;
    }
    sprite.setTexture(Texture::create(Image(drawn.width(), drawn.height(), std::move(pixels))));
}

} // namespace

// Lays the whole entrance out in advance on one count of frames: the camera, the cut-in, the
// falling medal, then the real coin. Returns its length in seconds, or 0 without a boss.
float mShowBossAppearEffect(Battle& battle, ZynBattleData* boss, ZynBattleData* second)
{
    constexpr int kCameraDelay = 80;
    constexpr int kFallFrames = 45;
    if (!boss) return 0;
    Stage& stage = battle.stage;
    boss->node().setVisible(false);
    // The cut-in waits for the camera's delay and its movement: 80 frames and a move of 30 start
    // it at 110.
    int frame = kCameraDelay + stage.mMoveCamera(boss->position() + Point{0, 70}, kCameraDelay).frames;
    SoundManager::getAudio()->playJIN(SOUND_JIN::kBossRush);

    const GXSSTextureChangeDataKemo change = bossPictures(*boss, second);
    GXSSPlayerKemo& cutin =
        playOnce(stage.startNode(),
                 second ? "zyn_system_boss_encounter_0001_double_boss_anime_1.ssd"
                        : "zyn_system_boss_encounter_0001_boss_cutin_anime_1.ssd",
                 {.at = View::kCentre, .tag = Stage::kOpeningTag, .delay = frame, .change = &change});
    // The message is hooked to the cut-in for a single boss; the double one plays without it.
    if (!second) cutin.setCallbackForUserdata(mShowBossMessageCallBack(battle));
    frame += cutin.getTotalFrame();

    const GXSSPlayerKemo& medal =
        playOnce(stage.startNode(), "zyn_system_boss_encounter_0001_falling_medal_anime_1.ssd",
                 {.at = View::kCentre,
                  .tag = Stage::kOpeningTag,
                  .scale = boss->view.coin().scale(),
                  .delay = frame,
                  .change = &change});
    // `frame` is still the medal's start here, so the shake comes 45 frames into the fall. After
    // the next addition it would come that much after the medal's end.
    stage.mSetShakeRunAction(1, seconds(frame + kFallFrames));
    frame += medal.getTotalFrame();
    // The real coin stands there before the falling one goes, or the boss would blink.
    boss->node().run(sequence({delay(seconds(frame - 2)), show()}));
    return seconds(frame);
}

// Returns the frames of the soul poker's ending, or 0 for the ordinary victory, whose length isn't
// reported. A best score picks ending 2, anything else ending 1, also when the quest has no poker
// data.
int mShowYouWinEffect(Battle& battle)
{
    const Showing how{.at = View::kCentre, .z = Stage::kTopZ, .tag = Stage::kVictoryTag};
    if (!battle.mode.is(kQuestModeType::SoulPoker)) {
        playAndStay(battle.stage.screen(), "rst_02_youwin_animation.ssd", how);
        return 0;
    }
    const auto& poker = DungeonData::sharedData().getQuestInfo().soulPoker;
    const int ending = poker && poker->isBestScore() ? 2 : 1;
    return playAndStay(battle.stage.screen(), fill("zyn_system_soulpoker_vs_quorin_%04d_anime.ssd", {ending}),
                       how)
        .getTotalFrame();
}

// Gathers those who take part, namely the targets, the attacker and the payers of the skill's
// cost, and hands them to the stage as the units to keep lit.
void mAttackStartFade(Battle& battle)
{
    constexpr Colour kDimmed{144, 144, 144};
    const SkillEffectPhaseData& phase = battle.queue.phase;
    if (phase.marks.noFade) return;

    Units lit = phase.mGetTargetList();
    lit.push_back(phase.mGetAttackData());
    std::ranges::copy(phase.mGetCostList(phase.mGetSkillData()), std::back_inserter(lit));
    battle.stage.mSetFade(lit, kDimmed, kWhite);
}

// Checks the same mark as the start, so a skill that didn't dim the field doesn't reset its
// colours either.
void mAttackEndFade(Battle& battle)
{
    if (!battle.queue.phase.marks.noFade) battle.stage.mSetFade({}, kWhite, kWhite);
}

// --- Cut-ins

Ref<GXSSPlayerKemo> mCreateStartPop(const ZynBattleData& unit)
{
    return createPop(unit, "zyn_popup_char_0001_anime_2.ssd");
}

Ref<GXSSPlayerKemo> mCreateEndPop(const ZynBattleData& unit)
{
    return createPop(unit, "zyn_popup_char_0002_anime_2.ssd");
}

// Swells a face from nothing, holds it for 50 frames and lets it fade while it grows on. While a
// face with the tag is there, a further call does nothing.
void mSetCutinRunAction(const ZynBattleData& unit, bool removesItself, bool inFront)
{
    constexpr float kSwell = 1 / 6.0f;
    Node& field = unit.battle().stage.mainLayer();
    if (field.child(kPieceCutinTag)) return;

    const bool isEnemy = unit.mSide == kBattleSideId::Enemy;
    const Ref<Sprite> face = picture(unit.view.getFaceTextureName());
    face->setAnchor(isEnemy ? 0 : 1, 0);
    // An own face hangs by its right edge at 1.5 widths, so at scale 1.5 its left edge lies at 0.
    // With a width of 100 it covers 0 to 150, and at 1.8 it reaches out to -30.
    face->setPosition(isEnemy ? -65 : 1.5f * face->contentSize().width, 0);
    face->setFlipX(isEnemy);
    face->setScale(0);
    face->setOpacity(0);
    face->setColour({200, 200, 200});
    // Without `removesItself` the face stays as a child with opacity 0 and keeps the tag, so no
    // new cut-in can start until mClearCutinAction() has removed it.
    face->run(sequence({together({scaleTo(kSwell, 1.5f), fadeTo(kSwell, 200)}), delay(seconds(50)),
                        together({scaleTo(kSwell, 1.8f), fadeTo(kSwell, 0)}),
                        removesItself ? removeSelf() : nullptr}));
    field.addChild(face, inFront ? 8 : -3900, kPieceCutinTag);
}

void mClearCutinAction(Battle& battle)
{
    battle.stage.mainLayer().removeChild(kPieceCutinTag);
}

// --- While time stands still

void mChangeTextureWorldVorn(Sprite& sprite)
{
    // Red and green get the same light and blue gets none, which leaves the picture in shades of
    // yellow.
    recolour(sprite, {255, 255, 0});
}

// White lets the light through in all three channels, so the picture turns grey.
void mChangeTextureMirek(Sprite& sprite)
{
    recolour(sprite, kWhite);
}

// Puts the floor back as it was before time stopped, and shows again the auras and clone medals of
// units that still have those states.
void mRemoveBackGroundWorldVorn(Battle& battle)
{
    Stage& stage = battle.stage;
    Sprite& floor = stage.background();
    const std::string& changed = battle.stage.scenery.changedBackground;
    // A background changed during the battle comes before the stage's own image, which is the
    // fallback when the name is empty or the texture can't be set.
    if (changed.empty() || !floor.setTexture(changed)) floor.setTexture(stage.stageImageName());
    stage.isBackgroundChanged = false;
    if (floor.flipX()) floor.setColour(stage.backgroundColour);

    for (ZynBattleData& unit : battle.field.ordinary()) {
        if (unit.isActiveState(kBattleState::ShowsAura))
            unit.view.setVisibleAbilitySkillArea(kBattleState::ShowsAura, true);
        if (getActiveCloneState(unit)) unit.view.mSetMedalCloneVisible(true);
    }
}

// Ends the stop of time for its unit: the music goes back to the player's own volume, the floor is
// restored, and then the states go.
void mRemoveWorldVornEffect(ZynBattleData& unit)
{
    SoundManager::getAudio()->fadeVolumeBGMValue(PersonalDatabase::getInstance()->getAppConfig().bgmVolume);
    mRemoveBackGroundWorldVorn(unit.battle());
    // The loop ends just the states in this list, so a new state that is to end together with the
    // stopped time has to be added here.
    for (kBattleState state :
         {kBattleState::TimeStopGaugeGain, kBattleState::TimeStop, kBattleState::QuickHitEffects,
          kBattleState::TimeStopNotCountered, kBattleState::TimeStopNotCounteredWide,
          kBattleState::TimeStopWeight, kBattleState::MirrorTimeStop, kBattleState::PhasedOut,
          kBattleState::PassesObstacles, kBattleState::PhasedHeavy, kBattleState::PhasedNoKnockBack,
          kBattleState::PhasedCountHeld, kBattleState::PhasedInPlace})
        unit.states.mRemoveStateImmediately(state);
    cancelWorldVorn(unit);
}

} // namespace Zyn
