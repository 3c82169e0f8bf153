#pragma once

#include "battle/unit/CharacterSkillInfo.h"

namespace Zyn {

/// Units that a skill has taken out of play, each with the partner that stands in its place.
class UnitChangeData {
public:
    struct Swaps {
        Units held;
        Units partners;
    };

    void mAdd(CharacterSkillInfo& skill, ZynBattleData& held, ZynBattleData& partner);
    /// The held units come back, and their partners break. Those that wait for a key stay.
    void mRelease(const CharacterSkillInfo& skill);
    /// One held unit comes back. Its partner may itself have been swapped.
    void mReleaseBody(const ZynBattleData& held);
    /// The skill's swaps end when `key` is played.
    void mMoveReleaseWaitSpace(const CharacterSkillInfo& skill, CharacterSkillInfo& key);
    void mReleaseByWaitDataKey(const CharacterSkillInfo* key);
    /// A partner has left the field: the one it stood for dies with it.
    void mEraseChangeListWithTargetBody(const ZynBattleData& partner);
    bool mIsRegisterChangeBody(const ZynBattleData& partner) const;
    Swaps mGetBody(const CharacterSkillInfo& skill) const;
    /// Null for a unit that is in play.
    const ZynBattleData* partnerOf(const ZynBattleData& held) const;

private:
    struct Data {
        engine::Ref<CharacterSkillInfo> skill;
        ZynBattleData* held = nullptr;
        ZynBattleData* partner = nullptr;
        Skills releasedBy{};
    };

    template <class Test>
    std::optional<Data> take(const Test& wanted);
    template <class Test>
    void release(const Test& wanted);
    static void mReleaseSetting(const Data& entry);

    std::vector<Data> entries_;
};

} // namespace Zyn
