// Between two moves a unit can be healed: for one of its life points, which the server counts, or by an
// ability for skill points.

#include "battle/menus/Menus.h"

#include "battle/Battle.h"
#include "battle/field/Field.h"
#include "battle/flow/EnemyAi.h"
#include "battle/flow/Flow.h"
#include "battle/flow/Lessons.h"
#include "battle/flow/Units.h"
#include "battle/input/Aim.h"
#include "battle/menus/Parts.h"
#include "battle/menus/Requests.h"
#include "battle/play/PopContactEvent.h"
#include "battle/play/SkillPoints.h"
#include "battle/triggers/FieldCondition.h"
#include "battle/unit/StateQueries.h"
#include "battle/unit/UnitDamage.h"
#include "battle/unit/UnitMotion.h"
#include "battle/unit/UnitStates.h"
#include "battle/unit/ZynBattleData.h"
#include "battle/view/Stage.h"
#include "game/core/config/LiteralReader.h"
#include "game/core/text/fill.h"

using namespace engine;

namespace Zyn {

namespace {

/// By the unit's own share of its hit points. No state blocks this.
void restoreHp(ZynBattleData& unit)
{
    const int64_t most = unit.mGetMaxHp();
    const int64_t amount =
        std::min(most - unit.mGetCurrentHp(), most * unit.card().recoverHitPointAmount / 100);
    unit.mOldHp = unit.damage.mGetDamageInCurrentHp(); // the skills that answer go by it
    unit.damage.mClearDamageViewOffset();
    unit.states.mSetState(kBattleState::HealingAllowed, {.turns = 1, .giver = &unit});
    unit.damage.healHp({.damage = amount, .attacker = &unit}, {}, true, true);
    unit.damage.processDamage();
    unit.states.mRemoveStateImmediately(kBattleState::HealingAllowed);
}

std::string question(int percent, int price)
{
    const LiteralReader texts = LiteralReader::create("battle_systemfonts");
    if (price == 0)
        return fill(texts.getString("soul_chip_confirmation",
                                    "魂チップひとつを使用して\nユニットのＨＰを%d％回復しますか？"),
                    {percent});
    if (price % kPointsPerBar == 0)
        return fill(texts.getString("skill_soul_chip_confirmation",
                                    "スキルゲージを%dゲージ使用して\nユニットのＨＰを%d％回復しますか？"),
                    {price / kPointsPerBar, percent});
    return fill(texts.getString("skill_soul_chip_confirmation_decimal",
                                "スキルゲージを%.2fゲージ使用して\nユニットのＨＰを%d％回復しますか？"),
                {static_cast<float>(price) / kPointsPerBar, percent});
}

} // namespace

int Menus::priceOfHealing(const ZynBattleData& unit)
{
    if (mCheckSkillGaugeUseCostZeroForceState(unit, false, false)) return 0;
    return toInteger<int>(unit.states.power(kBattleState::HealsForGauge) * SkillPoints::kFull);
}

void Menus::askToHeal(bool forGauge)
{
    if (!forGauge) continueLessonBeforeHealing(battle_);
    healsForGauge_ = forGauge;
    mCallBackInfoCloseButton(AfterInfo::LifePointConfirm);
}

void Menus::mCreateUseLifePointConfirm()
{
    const ZynBattleData* unit = infoTarget.unit;
    const int percent = unit ? unit->card().recoverHitPointAmount : 0;
    const int price = unit && healsForGauge_ ? priceOfHealing(*unit) : 0;

    const Ref<Node> dialog = mCreateDialog(140, 320);
    openDialog().addChild(dialog);
    put(dialog, text(question(percent, price), Font::kPlain, 14), {18, 110}, Anchor::kUpperLeft, 10);
    addButtons(battle_, *dialog,
               {{"cmn_btn_no.png", MenuButton::DontHeal, {90, 36}},
                {"cmn_btn_yes.png", MenuButton::Heal, {230, 36}}});
}

void Menus::heal()
{
    ZynBattleData* unit = infoTarget.unit;
    if (!unit) return mCloseUseLifePointConfirm();

    if (lessonPaysForHealing(battle_)) {
        restoreHp(*unit);
        ++unit->record()->usedLifePoints;
        infoTarget = {};
        if (!showsLessonAfterHealing(battle_)) mCloseUseLifePointConfirm();
        return;
    }

    cancelStandbySkill(unit);
    if (healsForGauge_ && unit->mSide == kBattleSideId::Own &&
        unit->isActiveState(kBattleState::HealsForGauge))
        return healForGauge(*unit);
    battle_.requests.mStartConnectionUseLifePoint(*unit);
}

void Menus::healForGauge(ZynBattleData& unit)
{
    restoreHp(unit);
    ++unit.record()->skillPointHeals;
    if (const int price = priceOfHealing(unit); price != 0) {
        battle_.points.mAddSkillPoint(-price);
        PopContactEvent(battle_);
    }
    mUpdateStateIcon(battle_);
    battle_.flow.mSaveBattleResumeData();
    healsForGauge_ = false;
    lifePointSkillsPending = true;
}

void Menus::didUseLifePoint(int64_t userCardId, int lifePointsLeft)
{
    if (ZynBattleData* named = battle_.field.ordinary().find([&](const ZynBattleData& unit) {
            return userCardId != 0 && unit.mUserCardId == userCardId && unit.mSide == kBattleSideId::Own &&
                   !unit.mIsSupporter;
        }))
        infoTarget.unit = named;
    ZynBattleData* unit = infoTarget.unit;
    if (!unit) return mCloseUseLifePointConfirm();

    restoreHp(*unit);
    unit->record()->usedLifePoints = unit->card().currentLifePoint - lifePointsLeft;
    mUpdateFieldConditonSkill(battle_);
    mCheckFieldConditionSkill(battle_);
    mUpdateStateIcon(battle_);
    battle_.flow.mSaveBattleResumeData();
    lifePointSkillsPending = true;
}

void Menus::mCloseUseLifePointConfirm()
{
    infoTarget = {};
    lifePointSkillsPending = healsForGauge_ = false;
    battle_.turn.allowAgain(Once::LifePoint);
    battle_.turn.allowAgain(Once::LifePointLeader);
    battle_.flow.mSaveBattleResumeData();

    if (ZynBattleData* restless = battle_.field.all().find([](const ZynBattleData& unit) {
            return isValidActiveCharacter(unit) && unit.mSide == kBattleSideId::Own &&
                   unit.isActiveState(kBattleState::MovesByItself) && unit.motion.isOperate(true);
        })) {
        battle_.aim.mSetOperateIconVisible(false, true);
        return battle_.enemy.mSetAutoMoveCharacter(*restless);
    }

    // Without a pick, the actor is still the one of the last action.
    ZynBattleData* picked = battle_.action.isExtraOperation() ? battle_.actor() : battle_.action.mOperateBody;
    if (picked) {
        battle_.aim.setCandidate(*picked);
        battle_.stage.dialBase().setPosition(picked->position());
    }
    battle_.flow.changeStep(picked ? kStepOperate : kStepWaitOperate);
    battle_.aim.mSetOperateIconVisible(true, true);
}

} // namespace Zyn
