// What is seen along a move.

#include "battle/Battle.h"
#include "battle/field/Field.h"
#include "battle/field/Geometry.h"
#include "battle/unit/UnitMotion.h"
#include "battle/unit/UnitSkills.h"
#include "battle/unit/ZynBattleData.h"
#include "battle/view/Effects.h"
#include "battle/view/Stage.h"
#include "battle/view/UnitView.h"

using namespace engine;

namespace Zyn {

namespace {

/// Just below a unit that stands there.
int depthBelow(Point point)
{
    return gGetPieceZ(point.y) - 10;
}

GXSSPlayerKemo& playAt(ZynBattleData& unit, const BattleSSData& record, Point point, int& delay)
{
    GXSSPlayerKemo& effect = gCreateEffect(unit.battle(), record, {.attacker = &unit, .attackPos = point},
                                           delay, unit.battle().stage.mainLayer());
    effect.setCallbackForEndOfAnimation(GXSSPlayerKemo::autoReleaseCallBack);
    return effect;
}

/// One of the lists of the skills that always run.
void playStandingSkills(ZynBattleData& unit, std::vector<BattleSSData> BattleSkillData::*list, Point point,
                        int delay)
{
    for (const auto& skill : unit.skills.all())
        if (skill->runsAs(kActionType::Always))
            for (const BattleSSData& record : skill->data().*list)
                playAt(unit, record, point, delay);
}

/// Each running skill, then its running linked ones.
template <class Visit>
void visitRunning(const Skills& skills, const Visit& visit)
{
    for (const auto& skill : skills) {
        if (!skill->active) continue;
        visit(skill->data());
        visitRunning(skill->linked, visit);
    }
}

} // namespace

void mAddMoveStartEffect(ZynBattleData& unit, Point point, Point direction, int delay)
{
    Stage& stage = unit.battle().stage;
    playOnce(stage.mainLayer(), "zyn_effect_komamovestart_0001_anime_1.ssd",
             {.at = point, .z = depthBelow(point), .delay = delay})
        .setRotation(rotationAlong(direction));
    mRemoveMoveBeforeEffect(unit.battle());
    stage.trail.isDrawn = false;
    playStandingSkills(unit, &BattleSkillData::moveStartSpriteStudios, point, delay);
}

void mAddMoveRestartEffect(ZynBattleData& unit, Point point, Point direction, int delay)
{
    if (direction != Point())
        playStandingSkills(unit, &BattleSkillData::moveRestartSpriteStudios, point, delay);
}

void mRemoveMoveBeforeEffect(Battle& battle)
{
    for (ZynBattleData& unit : battle.field.ordinary()) {
        unit.view.removeLongTouchedEffect();
        unit.view.resetMedalSizeChangeEffect();
    }
}

void mAddMoveEffect(ZynBattleData& unit, Point point)
{
    int delay = 0;
    visitRunning(unit.skills.all(), [&](const BattleSkillData& data) {
        for (const auto& [record, every] : data.moveSpriteStudios)
            if (every <= 0 || unit.battle().move.mMoveFrame % every == 0) playAt(unit, record, point, delay);
    });
}

void mAddMoveSmokeEffect(ZynBattleData& unit, Point point)
{
    if (!unit.motion.mMoveSmoke) return;
    playOnce(unit.battle().stage.mainLayer(), "zyn_effect_komamovesmoke_0001_anime_1_root.ssd",
             {.at = point, .z = depthBelow(point)});
}

void mAddActionEndEffect(ZynBattleData& unit)
{
    Stage& stage = unit.battle().stage;
    stage.overlay().setOpacity(0);
    int delay = 0;
    visitRunning(unit.skills.all(), [&](const BattleSkillData& data) {
        for (const BattleSSData& record : data.actionEndSpriteStudios)
            stage.addBlockingEffect(playAt(unit, record, unit.body().viewPosition(), delay));
    });
}

} // namespace Zyn
