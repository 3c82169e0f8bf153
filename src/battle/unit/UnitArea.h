#pragma once

#include "battle/unit/StateData.h"
#include "engine/sprite/sprite.h"

#include <list>

/// The area that a unit has laid on the field: a circle around it, or pieces along the walls.
struct BattleAreaData {
    struct AreaSkillWallData {
        int wallIndex = 0; ///< 1 to 28, around the border
        engine::Rect bounds;
        engine::Point centre;
        float scaleX = 0, scaleY = 0;
        float rotation = 0;
        std::string file;
    };

    kAreaState motif{}; ///< the state that it gives; none while the unit has no area
    kAreaType areaType{};
    float w = 0, h = 0; ///< `w` is a circle's radius
    bool traceParent = false;
    std::string createEffectFile;
    std::string activeEffectFile;
    bool autoZOrder = true;
    int zOrder = 0;
    std::vector<AreaSkillWallData> walls;

    engine::Ref<engine::Node> sprite; ///< of a circle
    std::vector<engine::Ref<engine::Node>> wallSprites;

    void mInit() { *this = {}; }
};

namespace Zyn {

/// Lays pieces along the border. The files are those for an upright piece, a lying one, and the two corners.
std::vector<BattleAreaData::AreaSkillWallData> mSetSkillAreaWallData(const std::vector<int32_t>& indexes,
                                                                     const std::vector<std::string>& files);

/// One unit and the areas: the one that it owns, and what those of others do to it.
class UnitArea {
public:
    explicit UnitArea(ZynBattleData& unit) : unit_(unit) {}

    // --- Its own

    BattleAreaData mArea;
    bool mAreaBroken = false; ///< it isn't laid again in this battle
    bool ownsArea() const { return mArea.motif != kAreaState{}; }

    /// The node for the circle of `mArea`, at the unit's place.
    engine::Ref<engine::Node> initBattleArea_Circle(float radius) const;
    /// Null for a piece without a file.
    engine::Ref<engine::Node> initBattleArea_Wall(const BattleAreaData::AreaSkillWallData& wall) const;
    /// After the unit has moved.
    void updateTraceAreaPos();
    bool checkContactArea_Circle(const ZynBattleData& other) const;
    bool checkContactArea_Wall(const ZynBattleData& other) const;
    /// Shows how it breaks, and deletes it.
    void breakAreaEffect();
    void deleteAreaSkill();
    /// Arms an enemy's area skill; true when the area is to be laid now.
    bool useAreaSkillPreProcess(CharacterAreaSystemSkillInfo& skill);
    void cancelAreaSkill(CharacterAreaSystemSkillInfo& skill);

    // --- Those of others

    const std::list<AreaStateData>& all() const { return mAreaStates; }
    /// Null when it has none.
    const AreaStateData* mGetActiveAreaState(kAreaState state) const;
    /// True when the grant has hurt it.
    bool mSetAreaState(kAreaState state, const AreaStateData::Source& grant,
                       AreaStateData::kCalcType calcType, bool hidesIcon);
    /// Puts a saved one back as it was.
    void mSetAreaState(const AreaStateData& saved);
    void mUnlockAreaStateUpdate(kAreaState state, const ZynBattleData* giver);
    void mReduceAreaStateTurn(kAreaState state);
    void mRemoveAreaState(kAreaState state);
    /// Only when that giver is among its sources; the others' go too.
    void mRemoveAreaState(kAreaState state, const ZynBattleData* giver);
    void mRemoveAllAreaState() { mAreaStates.clear(); }

    /// Show that the owner's area acts on it, or that it is protected; false when that is shown already.
    bool movementAreaActiveEffect(ZynBattleData& owner);
    bool movementAntiAreaActiveEffect(ZynBattleData& owner, const std::string& effectFile);
    void cancelAreaActiveEffect(kAreaState state);
    void cancelAreaActiveEffect(const ZynBattleData& owner);
    void cancelAntiAreaActiveEffect(const ZynBattleData& owner);
    void cancelAreaActiveEffectForce();
    void cancelAntiAreaActiveEffectForce();
    std::vector<engine::Ref<engine::Sprite>> mGetAreaStateSpriteList() const;

    // --- Its counter fields

    bool isCounterField() const { return !getMultCounterFieldSkillId().empty(); }
    Skills getMultCounterFieldSkillId() const;
    CharacterSkillInfo* getCounterFieldSubSkillId() const;
    /// Ends those that change the background.
    void cancelCounterField();

private:
    bool holds(const CharacterAreaSystemSkillInfo& skill) const;
    AreaStateData* find(kAreaState state);
    bool mActiveAreaStateImmediately(kAreaState state, ZynBattleData* giver, int64_t amount);

    ZynBattleData& unit_;
    std::list<AreaStateData> mAreaStates;
    Units mAreaActiveTargets; // the owners whose effect it shows
    Units mAntiAreaActiveTargets;
};

} // namespace Zyn
