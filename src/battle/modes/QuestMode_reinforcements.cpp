// Units enter a running wave: own ones from the reserve, enemies from the wave's stock or from the walls.

#include "battle/modes/QuestMode.h"

#include "battle/Battle.h"
#include "battle/field/Field.h"
#include "battle/field/Geometry.h"
#include "battle/flow/EnemyAi.h"
#include "battle/flow/Flow.h"
#include "battle/flow/Order.h"
#include "battle/flow/Units.h"
#include "battle/play/SkillEffectPhaseData.h"
#include "battle/play/SkillQueue.h"
#include "battle/resume/BattleResumeDatabase.h"
#include "battle/store/BattleGlobals.h"
#include "battle/store/PartyChoice.h"
#include "battle/store/TutorialMode.h"
#include "battle/triggers/Repop.h"
#include "battle/unit/UnitSetup.h"
#include "battle/unit/UnitStates.h"
#include "battle/view/Entrances.h"
#include "battle/view/OrderBar.h"
#include "battle/view/Stage.h"
#include "game/core/sound/SoundManager.h"
#include "quest/map/StageMapSoulPokerInfo.h"

#include <vector>

namespace Zyn {
namespace {

using enum kBattleSideId;

DungeonData& session()
{
    return DungeonData::sharedData();
}

/// One arrival of a side's units.
class Reinforcement {
public:
    Reinforcement(Battle& battle, const DungeonData::BattleData& wave, kBattleSideId side, bool instant)
        : battle_(battle), mode_(battle.mode), wave_(wave), side_(side),
          onField_(listUpUnitInBattle(battle, side)), entrance_{.instant = instant}
    {
    }

    bool run();

private:
    bool enemiesMayCome();
    bool wallsAreDone();
    BattleUnitData* draw();
    BattleUnitData* drawFromReserve();
    BattleUnitData* drawFromStock();
    BattleUnitData* drawForLimitBattle();
    BattleUnitData* drawForSoulPoker();
    bool enter(BattleUnitData& member);
    void enlistOwn(ZynBattleData& unit);
    void enlistEnemy(ZynBattleData& unit);
    void show(ZynBattleData& unit);
    void finishWallCall();

    Battle& battle_;
    QuestMode& mode_;
    const DungeonData::BattleData& wave_;
    const kBattleSideId side_;
    UnitsOnField onField_;
    Entrance entrance_;
    Units entered_;
    bool awaitedUnitIsBack_ = false;
};

bool Reinforcement::run()
{
    if (side_ == Enemy && !enemiesMayCome()) return false;

    while (BattleUnitData* member = draw()) {
        onField_.push_back(member);
        if (!enter(*member) || entrance_.instant) break;
    }
    if (entered_.empty()) return false;

    battle_.wave.zonesAsked = false;
    if (!entrance_.instant) {
        battle_.wave.repopCount = static_cast<int>(entered_.size());
        mSetRepopReactionOneTimeSkillEffectEvent(battle_, side_);
        setStandBySkill_RepopReaction(battle_, side_);
        setStandBySkill_RepopReaction_CommandSkill(battle_, side_, awaitedUnitIsBack_);
    }
    for (ZynBattleData* unit : entered_)
        show(*unit);
    if (side_ == Enemy && mode_.hasWalls()) finishWallCall();

    mode_.menuHintDone = false;
    mode_.mRemoveMenuButtonEffect();
    return true;
}

bool Reinforcement::enemiesMayCome()
{
    if (globals().sTutorialMode == kTutorialFling && !onField_.empty()) return false;
    if (mode_.hasWalls()) {
        if (!wallsAreDone()) return true;
        battle_.flow.changeStep(kStepRepop);
        return false;
    }
    if (!mode_.firstFillDone && wave_.initialEnemyLimit >= 1 &&
        std::ssize(onField_) >= wave_.initialEnemyLimit)
        return false;
    mode_.firstFillDone = true;
    return true;
}

/// Those who are called to a full field are forgotten.
bool Reinforcement::wallsAreDone()
{
    if (std::ssize(onField_) >= mode_.mGetMaxRepopCountByQuestModeType() || mode_.enemyCount <= 0)
        mode_.wallRepopQueue.clear();
    return mode_.wallRepopQueue.empty();
}

BattleUnitData* Reinforcement::draw()
{
    if (side_ == Own) return drawFromReserve();
    if (!mode_.hasWalls()) return drawFromStock();
    if (wallsAreDone()) return nullptr;
    return mode_.is(kQuestModeType::LimitBattle) ? drawForLimitBattle() : drawForSoulPoker();
}

BattleUnitData* Reinforcement::drawFromReserve()
{
    if (std::ssize(onField_) >= wave_.unitLimit) return nullptr;
    BattleUnitData* member =
        gGetFreePartyMemberData(onField_, mode_.wentToReserve ? Reserve::Everybody : Reserve::Ready);
    if (!member) return nullptr;

    if (member->cardKey == std::exchange(mode_.doubleStandbyCardId, -1)) awaitedUnitIsBack_ = true;
    mode_.wentToReserve = false;
    if (member->state->doubleStandby) {
        setUsedDoubleStandBySkill(battle_, *member);
        removeDoubleStandBySkillUnit(battle_, *member);
    }
    return member;
}

BattleUnitData* Reinforcement::drawFromStock()
{
    if (std::ssize(onField_) >= wave_.enemyLimit) return nullptr;
    if (!entrance_.instant) return gGetFreePartyMemberData_Enemy(onField_);
    BattleUnitData* beaten = gGetDeadPartyMemberData_Enemy(onField_);
    if (beaten) ++battle_.wave.repopCount;
    return beaten;
}

BattleUnitData* Reinforcement::drawForLimitBattle()
{
    LimitBattleDraw wanted{.fixed = mode_.wallRepopQueue.front() == kWallType::Blue,
                           .fixedEnemyWeights = mode_.fixedEnemyIds,
                           .mediumBossPlace = mode_.mediumBossPlace,
                           .bossAppeared = mode_.bossAppeared};
    mode_.wallRepopQueue.pop_front();
    entrance_.fixed = wanted.fixed;
    if (!wanted.fixed) {
        --mode_.enemyCount;
        wanted.mediumBossDue = mode_.mediumBossPlace > 0 && mode_.enemyCount == mode_.mediumBossPlace;
        wanted.bossDue = mode_.enemyCount == mode_.bossPlace;
    }

    BattleUnitData* member = gGetFreePartyMemberData_EnemyLimitBattle(onField_, wanted);
    if (member && wanted.bossDue && !wanted.bossAppeared) member->card->boss = mode_.bossAppeared = true;
    return member;
}

BattleUnitData* Reinforcement::drawForSoulPoker()
{
    --mode_.enemyCount;
    BattleUnitData* member = gGetFreePartyMemberData_EnemySoulPoker(
        onField_, session().getQuestInfo().soulPoker->enemyCountMax - mode_.enemyCount);
    member ? mode_.wallRepopQueue.pop_front() : mode_.wallRepopQueue.clear();
    return member;
}

bool Reinforcement::enter(BattleUnitData& member)
{
    const engine::Point place = randomPlace(battle_, member, kFieldSize);
    if (side_ == Own) {
        // The unit that stood for it in the reserve is done.
        Field& field = battle_.field;
        (field.sMyUnitOnStandByOut ? field.sMyUnitOnStandByOut : field.sMyUnitOnStandBy) = nullptr;
    }
    ZynBattleData* unit = initUnit(battle_, member, place, {0, 0}, true);
    if (!unit) return false;

    unit->mRepopFlag = entrance_.instant;
    unit->mIsRepop = true;
    side_ == Own ? enlistOwn(*unit) : enlistEnemy(*unit);
    if (awaitedUnitIsBack_)
        unit->states.mSetState(kBattleState::BackFromReserve, {.turns = 1, .giver = unit, .power = 1});
    entered_.push_back(unit);
    return true;
}

void Reinforcement::enlistOwn(ZynBattleData& unit)
{
    for (OrderViewData& portrait : battle_.orderBar.mPlayerOrderViews)
        if (portrait.member == unit.mUnitData) battle_.orderBar.mSetRepopOrderView(portrait, unit);
}

void Reinforcement::enlistEnemy(ZynBattleData& unit)
{
    battle_.orderBar.addEnemy(unit, static_cast<int>(battle_.order.mEnemyOrder.size()));
    battle_.order.mEnemyOrder.push_back(&unit);
    calcEnemyAngle(unit);
    if (entered_.empty()) entrance_.afterBoss = unit.mIsBoss;
}

void Reinforcement::show(ZynBattleData& unit)
{
    if (unit.mIsBoss)
        mode_.mRepopBossEffect(unit, mode_.mIsRepopEffectFallOnlyByQuestModeType() &&
                                         session().getAllRoundNumber() != session().getNowRoundNumber());
    else
        mRepopEffect(unit, entrance_);
    battle_.queue.phase.ensureActive();
    mSetRepopSkillEffectEvent(unit);
    unit.mIsRepop = false;
}

void Reinforcement::finishWallCall()
{
    std::vector<int64_t> enemyIds;
    for (const ZynBattleData* unit : entered_)
        enemyIds.push_back(unit->mUnitData->cardKey);

    BattleResumeDatabase& saved = *BattleResumeDatabase::getInstance();
    saved.saveLimitBattleRepopUnitData(enemyIds);
    if (const auto& poker = session().getQuestInfo().soulPoker) poker->resetWaitCount();
    saved.saveUnitData(battle_, battle_.action.mOperateBody, {.afterRepop = true});
    battle_.flow.changeStep(kStepRepop);
}

} // namespace

bool QuestMode::mSetRepopEvent(kBattleSideId side, bool instant)
{
    if (!instant) battle_.wave.repopCount = 0;
    const DungeonData::BattleData* wave = session().getCurrentZYNBattle();
    if (!globals().isDeckBattle() || !wave || (side != Own && side != Enemy)) return false;
    return Reinforcement(battle_, *wave, side, instant).run();
}

void QuestMode::mCallBackSkillRepop()
{
    mSetRepopEvent(Enemy, true);
}

int QuestMode::mGetSkillRepopRemain() const
{
    if (hasWalls()) return 0; // only they call; a skill's call would break the running action off
    const DungeonData::BattleData* wave = session().getCurrentZYNBattle();
    int room = wave ? wave->enemyLimit : 0;
    for (const ZynBattleData& unit : battle_.field.all())
        if (unit.mSide == Enemy && unit.mUnitData && !unit.isGadget() && !unit.isNoFight()) --room;
    if (room <= 0) return room;

    // Those of the stock come first.
    for (const BattleUnitData& member : BattleDeckData::sharedEnemyDeck().units)
        if (member.state && member.state->waiting) --room;
    return room;
}

void QuestMode::mRepopBossEffect(ZynBattleData& boss, bool fallOnly)
{
    SoundManager& audio = *SoundManager::getAudio();
    const DungeonData::BattleData* wave = session().getCurrentZYNBattle();
    if (!wave || wave->backgroundMusic < 1 || mForceUseBossBgmByQuestModeType()) {
        // A continue plays it again.
        battle_.stage.scenery.bgmName = soundFile(SOUND_BGM::kBattleBoss);
        audio.playBGM(battle_.stage.scenery.bgmName);
    }
    audio.playJIN(SOUND_JIN::kBossRush);
    showBossEntrance(boss, fallOnly);
}

} // namespace Zyn
