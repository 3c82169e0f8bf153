#include "battle/unit/ZynBattleData.h"

#include "battle/Battle.h"
#include "battle/field/Field.h"
#include "battle/store/BattleDeckData.h"
#include "battle/store/BattleGlobals.h"
#include "battle/store/BattleRandom.h"
#include "battle/unit/UnitArea.h"
#include "battle/unit/UnitDamage.h"
#include "battle/unit/UnitLinks.h"
#include "battle/unit/UnitMotion.h"
#include "battle/unit/UnitSkills.h"
#include "battle/unit/UnitStates.h"
#include "battle/view/UnitView.h"

#include <algorithm>

using namespace Zyn;

namespace {

std::string anyLine(const std::vector<std::string>& lines)
{
    if (lines.empty()) return "データが無い";
    return lines[static_cast<size_t>(getRandom(0, static_cast<int>(lines.size()) - 1))];
}

} // namespace

struct ZynBattleData::Owners {
    explicit Owners(ZynBattleData& unit)
        : states(unit), skills(unit), damage(unit), motion(unit), area(unit), links(unit), view(unit)
    {
    }

    UnitStates states;
    UnitSkills skills;
    UnitDamage damage;
    UnitMotion motion;
    UnitArea area;
    UnitLinks links;
    UnitView view;
};

ZynBattleData::ZynBattleData(Battle& battle)
    : battle_(battle), owners_(std::make_unique<Owners>(*this)), states(owners_->states),
      skills(owners_->skills), damage(owners_->damage), motion(owners_->motion), area(owners_->area),
      links(owners_->links), view(owners_->view), node_(engine::Node::create())
{
    resetHitStopCounter();
}

ZynBattleData::~ZynBattleData() = default;

DungeonData::UnitData* ZynBattleData::record() const
{
    return mUnitData ? mUnitData->state : nullptr;
}

const DungeonData::CardInfo& ZynBattleData::card() const
{
    static const DungeonData::CardInfo kNone;
    return mUnitData ? *mUnitData->card : kNone;
}

kBattleSideId ZynBattleData::getSide() const
{
    return isActiveState(kBattleState::ChangedSides) ? opposite(mSide) : mSide;
}

bool ZynBattleData::isActiveState(kBattleState state) const
{
    return states.isActiveState(state);
}

bool ZynBattleData::mIsHide() const
{
    return mExclusion || skills.anyRunning(&CharacterSkillInfo::mIsHide);
}

bool ZynBattleData::isNoFight() const
{
    if (mIsWall || mCurrentHp <= 0) return true;
    if (!mIsGadget) return false;
    return !mGadgetData || !mGadgetData->battleFlag;
}

void ZynBattleData::mSetCurrentHp(int64_t hp)
{
    mCurrentHp = hp;
    view.refreshHpBar();
}

float ZynBattleData::mGetCurrentHpRate() const
{
    return mMaxHp == 0 ? 0 : static_cast<float>(mCurrentHp) / static_cast<float>(mMaxHp);
}

double ZynBattleData::hpPercent() const
{
    return percentOf(mCurrentHp, mMaxHp);
}

void ZynBattleData::saveUnitDataParam()
{
    mOldHp = mCurrentHp;
    if (isOnField()) mSavedPosition = body().position();
}

void ZynBattleData::setupCopyParams()
{
    mHpBeforeCopy = mCurrentHp;
    mCopyFlagSaved = mCopyFlag;
}

void ZynBattleData::resetHitStopCounter()
{
    mHitStopCounter = -toInteger<int>(globals().sFrequencyValue * 3);
}

void ZynBattleData::mAddUnitCloneNumber(int limit, int more)
{
    mUnitCloneNumber = std::min(mUnitCloneNumber + more, limit);
}

void ZynBattleData::mRemoveUnitCloneNumber(int fewer)
{
    mUnitCloneNumber = std::max(mUnitCloneNumber - fewer, 0);
}

void ZynBattleData::mAddFriendAttacking(int rate)
{
    mFriendAttacking = rate;
    battle_.field.sFriendAttackingList.push_back(this);
}

void ZynBattleData::mRemoveFriendAttacking()
{
    mFriendAttacking = 0;
    std::erase(battle_.field.sFriendAttackingList, this);
}

std::string ZynBattleData::mGetOffenseMessage() const
{
    return anyLine(mOffenseSerifs);
}

std::string ZynBattleData::mGetDefenseMessage() const
{
    return anyLine(mDefenseSerifs);
}

int ZynBattleData::mGetMaxSoulChipNum() const
{
    return card().lifePoint;
}

int ZynBattleData::mGetUsedSoulChipNum() const
{
    const int most = mGetMaxSoulChipNum();
    const int usedBefore = most - card().currentLifePoint;
    return std::max(0, std::min(usedBefore + (record() ? record()->usedLifePoints : 0), most));
}
