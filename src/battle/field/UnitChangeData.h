#pragma once

#include "battle/field/Body.h"

namespace Zyn {

class CharacterSkillInfo;

/// Units that a skill has taken out of play, each with the partner that stands in its place.
class UnitChangeData {
public:
    struct Swaps {
        Units held;
        Units partners;
    };

    void mAdd(CharacterSkillInfo& skill, ZynBattleData& held, ZynBattleData& partner);
    void mRelease(const CharacterSkillInfo& skill);
    /// The skill's swaps end when `key` is played.
    void mMoveReleaseWaitSpace(const CharacterSkillInfo& skill, CharacterSkillInfo& key);
    void mReleaseByWaitDataKey(const CharacterSkillInfo* key);
    /// A partner has left the field: the one it stood for dies with it.
    void mEraseChangeListWithTargetBody(const ZynBattleData& partner);
    bool mIsRegisterChangeBody(const ZynBattleData& partner) const;
    UnitChangeData::Swaps mGetBody(const CharacterSkillInfo& skill) const;
};

} // namespace Zyn
