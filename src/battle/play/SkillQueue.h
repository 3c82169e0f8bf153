#pragma once

#include "battle/play/SkillRecord.h"

#include <memory>
#include <optional>

namespace Zyn {

class AreaSkillEffectPhaseData;
class Battle;
class SkillEffectPhaseData;
struct SkillUses;

/// The hits and skills that wait, and the one that plays. Triggers add records; `PopContactEvent` makes the
/// first one the running activation; `mUpdateSkillEffect` plays it out and asks for the next.
class SkillQueue {
    // Before the references to them.
    std::unique_ptr<SkillEffectPhaseData> phase_;
    std::unique_ptr<AreaSkillEffectPhaseData> areaPhase_;

public:
    explicit SkillQueue(Battle& battle);
    ~SkillQueue();

    // --- Waiting records

    /// However many a data file asks for at once.
    static constexpr int kMostCopies = 1000;
    /// At least one copy. Gives the last, for further targets. No skill plays for ever: after a hundred uses in
    /// one action it's taken once on each further occasion, such as a contact, and after a hundred occasions no
    /// more. The same holds for the blows of all but the actor.
    SkillRecord& add(const SkillRecord& record, int copies = 1);
    /// Plays next.
    SkillRecord& addFront(const SkillRecord& record, int copies = 1);
    SkillRecord& addSkillEffectPhaseStack(ZynBattleData* user, ZynBattleData* body, CharacterSkillInfo* skill,
                                          engine::Point at, bool showContactEffect = false, int copies = 1);
    std::optional<SkillRecord> take();

    bool empty() const { return records_.empty(); }
    const std::list<SkillRecord>& records() const { return records_; }
    /// How many were ever added: it grows when a trigger has queued something.
    int addedSoFar() const { return added_; }
    int mGetAttackStackNum(const CharacterSkillInfo& skill) const;
    bool isActionTypeInSkillEffectPhaseStack(kActionType actionType) const;

    /// Drops the records by or at a unit, or those of a skill and its linked skills.
    void mRemoveAttackStack(const ZynBattleData& unit);
    void mRemoveAttackStack(const CharacterSkillInfo& skill);
    /// For a unit that leaves: nobody chases it any more, and its records go.
    void mRemoveChaseDataAll(const ZynBattleData& unit);
    /// Takes those out that pass the test, and gives them.
    std::list<SkillRecord> takeAll(const std::function<bool(const SkillRecord&)>& goes);

    // --- Playing

    SkillEffectPhaseData& phase; ///< the running activation
    AreaSkillEffectPhaseData& areaPhase;

    /// One frame; true while anything plays or waits, and the flow must hold still.
    bool mUpdateSkillEffect(float seconds);
    /// Lets the running activation's skill push units about, `frames` from now.
    void mSetSkillWorldAction(int frames);

    /// The pause after a hit, at whose end the field brightens again.
    struct AttackEnd {
        float seconds = 0;
        bool smashPrompt = false; ///< the player is asked to tap
        ZynBattleData* promptTarget = nullptr;
        bool gadgetPrompt = false; ///< the same after a gadget's hit
    };
    AttackEnd attackEnd;
    /// These hold the flow when nothing plays any more: first the one, then the other.
    float waitSeconds = 0;
    int waitFrames = 0;

    // --- What this action has seen

    /// How often the record's user has used its skill, this time included once it plays.
    int usesInAction(const SkillRecord& record) const;
    void mSetSkillEffectList(const CharacterSkillInfo* skill, const ZynBattleData* unit);
    int mGetSkillEffectCount(const ZynBattleData* unit, int32_t skillId) const;
    bool mFindSkillNameMessage(const ZynBattleData* unit, int32_t skillId) const;
    /// Lets the skill's name and cut-in show once more.
    void removeUseSkillFromList(const ZynBattleData* unit, int32_t skillId);

private:
    using Place = std::list<SkillRecord>::iterator;

    bool isEndless(const SkillRecord& record) const;
    SkillUses& usesOf(const SkillRecord& record) const;
    SkillRecord& insert(Place place, const SkillRecord& record, int copies);
    bool playActivation(float seconds);
    void endActivation();
    Units livingParties() const;
    bool waitForAttackEnd(float seconds);
    bool waitOut(float seconds);

    Battle& battle_;
    std::list<SkillRecord> records_;
    SkillRecord refused_;
    int added_ = 0;
    int occasion_ = 0; ///< grows when the empty queue is given something
};

} // namespace Zyn
