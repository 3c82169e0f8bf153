/*
 * Plays the opening of a wave and tells how many seconds it takes. `initScene_StartLayer` carries
 * a delay in seconds from one effect to the next: the fade from black, the quest mode's own
 * effect, the wave's sign, then the units' entrances. Ordinary units are hidden first and become
 * visible when their coin animation ends, so an entrance must run to its end. Bosses are left out
 * of the entrances and have effects of their own.
 */
#include "battle/view/Opening.h"

#include "battle/Battle.h"
#include "battle/field/Field.h"
#include "battle/field/Placing.h"
#include "battle/flow/Units.h"
#include "battle/modes/QuestMode.h"
#include "battle/store/BattleGlobals.h"
#include "battle/store/TimeMeasure.h"
#include "battle/store/TutorialMode.h"
#include "battle/unit/SkillQueries.h"
#include "battle/unit/ZynBattleData.h"
#include "battle/view/Effects.h"
#include "battle/view/Entrances.h"
#include "battle/view/Stage.h"
#include "battle/view/UnitView.h"
#include "engine/action/actions.h"
#include "engine/director/view.h"
#include "game/core/text/TimeTexts.h"
#include "game/ui/label/KemoLabelTTF.h"

#include <cmath>

using namespace engine;

namespace Zyn {
namespace {

// Also the delay that later effects get, so that they start when the black is gone.
constexpr float kFadeInSeconds = 1 / 3.0f;

struct WaveNumber {
    int wave = 0;
    int waves = 0;
};

// In the tutorial the number comes from the lesson: 103 gives (103 - 1) % 100 + 1 = 3. Taking 1
// off first keeps the result from being 0. Otherwise the session counts.
WaveNumber waveNumber()
{
    const int lesson = globals().sTutorialMode;
    if (lesson > 0) return {(lesson - 1) % 100 + 1, lesson == kTutorialSoulChip ? 1 : 3};
    const DungeonData& session = DungeonData::sharedData();
    return {session.getNowRoundNumber(), session.getAllRoundNumber()};
}

void fadeFromBlack(Node& parent)
{
    const Ref<ColorLayer> black = ColorLayer::create(kBlack);
    black->run(fadeOut(kFadeInSeconds));
    parent.addChild(black, Stage::kTopZ);
}

/// Gives its seconds.
float sCreateWaveNumberEffect(Node& parent, WaveNumber number, float delay)
{
    GXSSTextureChangeDataKemo change;
    change.mAdd("zyn_ui_wave_0001_math_dummy_0.png", fill("zyn_ui_wave_0001_math_%d.png", {number.wave}));
    change.mAdd("zyn_ui_wave_0001_math_dummy_1.png", fill("zyn_ui_wave_0001_math_%d.png", {number.waves}));
    change.mAdd("zyn_ui_wave_0001_wavemath_dummy.png",
                fill("zyn_ui_wave_0001_wavemath_%d.png", {number.wave}));
    change.mAdd("zyn_ui_wave_0001_wavemathb_dummy.png",
                fill("zyn_ui_wave_0001_wavemathb_%d.png", {number.wave}));

    // The last wave has a sign of its own, so wave 3 of 3 plays the final one.
    const char* file = number.wave == number.waves ? "zyn_ui_wave_0001_finalround_anime_1.ssd"
                                                   : "zyn_ui_wave_0001_anime_1.ssd";
    GXSSPlayerKemo& sign =
        playOnce(parent, file, {.at = View::kCentre, .tag = Stage::kOpeningTag, .change = &change});
    sign.setDelayPlay(delay);

    // The bonus starts together with the sign, and its length is not part of the result.
    if (const DungeonData::BattleData* wave = DungeonData::sharedData().getCurrentZYNBattle();
        wave && wave->roundEffect)
        playOnce(parent, "zyn_ui_wave_0001_bonus_anime_1.ssd", {.at = View::kCentre}).setDelayPlay(delay);
    // The delay is not included; the caller adds it.
    return seconds(sign.getTotalFrame());
}

void showLapTime(Node& parent)
{
    const Ref<Sprite> plate = picture("raptime.png", {View::kCentre.x, 155});
    const int64_t time = BattleScene_TimeMeasure::getInstance()->getTimeMeasureMilliSecond();
    const Ref<KemoLabelTTF> label =
        KemoLabelTTF::create(TimeTexts::getTimeDecimalString(time), "TT_TelopMin-H", 20);
    label->setAnchor(0.5f, 0);
    label->setPosition(48 + plate->contentSize().width / 2, 12);
    plate->addChild(label);
    // Lets the label follow the plate's opacity; otherwise the time would stand there before the
    // plate fades in. The whole takes 0.4 + 1.4 + 0.4 = 2.2 seconds.
    plate->setDimsChildren(true);
    plate->setOpacity(0);
    plate->run(sequence({fadeIn(0.4f), delay(1.4f), fadeOut(0.4f)}));
    parent.addChild(plate, 35);
}

/// The unit's coin drops onto the field. Gives the seconds that it takes.
float showEntrance(ZynBattleData& unit, float delay)
{
    const GXSSTextureChangeDataKemo change = entrancePictures(unit);
    Battle& battle = unit.battle();
    const bool isOwn = unit.mSide == kBattleSideId::Own;
    // The animation is a child of the field and not of the unit, so the scales of coin and node
    // are multiplied to match the unit's size.
    GXSSPlayerKemo& entrance =
        playAndStay(battle.stage.mainLayer(),
                    fill("zyn_system_reinforce_entrance_medal_%s_root.ssd", {isOwn ? "player" : "enemy"}),
                    {.at = unit.position(),
                     .z = gGetPieceZ(unit.position().y) + 1,
                     .tag = Stage::kOpeningTag,
                     .scale = unit.view.coin().scale() * unit.node().scale(),
                     .change = &change});
    entrance.setDelayPlay(delay);
    // `showEntrances` has hidden the node. The real unit appears in the same call that removes the
    // animation, so there is no gap between them.
    entrance.setCallbackForEndOfAnimation(bind(&battle, [&unit](Node* ended) {
        unit.node().setVisible(true);
        ended->remove();
    }));

    // Own units get a second effect 30 frames after the drop starts. Its delay is in frames, so
    // the seconds are converted: at 2 seconds it is 30 plus two seconds' worth of frames.
    if (isOwn)
        playOnce(battle.stage.mainLayer(), "zyn_tapskill_cure_0002_root.ssd",
                 {.at = unit.position(),
                  .z = 5,
                  .tag = Stage::kOpeningTag,
                  .delay = 30 + toInteger<int>(delay * kFramesPerSecond)});
    return seconds(entrance.getTotalFrame());
}

/// Gives the time at which the first one ends; 0 without any.
float showEntrances(Battle& battle, float delay)
{
    float end = 0;
    for (ZynBattleData& unit : battle.field.living()) {
        // Bosses are placed as well, though the loop then leaves them to their own effect.
        placeNode(unit, unit.body().viewPosition());
        if (unit.mIsBoss) continue;

        unit.node().setVisible(false);
        const BattleSkillData* own = getFirstSpecialRepopEffectSkill(unit);
        // A unit whose skill brings its own effect skips the coin, and its time is not counted.
        if (own && unit.view.setSpecialRepopEffect(own->effectType, delay, own->damageRate)) continue;
        const float length = showEntrance(unit, delay);
        // Only the first coin counts, as they all start at the same delay: a delay of 2 and a
        // length of 1.5 give 3.5.
        if (end == 0) end = delay + length;
    }
    return end;
}

} // namespace

float initScene_StartLayer(Battle& battle)
{
    Node& layer = battle.stage.startNode();
    QuestMode& mode = battle.mode;
    const WaveNumber number = waveNumber();
    const Bosses bosses = sGetBossUnits(battle);

    float delay = 0;
    if (number.wave > 1) {
        fadeFromBlack(layer);
        delay = kFadeInSeconds;
    }
    // The mode's time is cut to whole seconds: 2.7 after a fade of a third gives about 2.33.
    delay += std::trunc(mode.mShowBattleStartEffectByQuestModeType(delay));

    float bossSeconds = 0;
    if (!mode.hasWalls()) {
        const float signSeconds = sCreateWaveNumberEffect(layer, number, delay);
        const bool isLast = number.wave == number.waves;
        // On the last wave the units enter at once, beside the sign and the boss. On the others
        // they wait for the sign to end.
        delay = isLast ? 0 : delay + signSeconds;
        if (isLast) bossSeconds = mShowBossAppearEffect(battle, bosses.first, bosses.second);
        // The lap time needs a wave already played, so the first shows none.
        if (mode.is(kQuestModeType::TimeAttack) && number.wave > 1) showLapTime(layer);
    } else if (mode.is(kQuestModeType::LimitBattle) && bosses.first) {
        mode.mRepopBossEffect(*bosses.first, false);
    }

    const float entrancesEnd = showEntrances(battle, delay);
    // A boss effect decides the length if there is one, even if the entrances end later. With
    // neither boss nor coin the result is 0.
    return bossSeconds > 0 ? bossSeconds : entrancesEnd;
}

} // namespace Zyn
