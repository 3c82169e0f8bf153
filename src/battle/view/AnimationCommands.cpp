/*
 * Carries out what animations ask of a battle while they play. One shared object is handed to the
 * user data manager, and it keeps no state of its own: every command fetches the running battle
 * anew and does nothing when there is none. Commands about units first turn their selector into a
 * list through the current phase of the battle's queue, so they reach whoever takes part in the
 * skill at that moment.
 */
#include "battle/view/AnimationCommands.h"

#include "battle/Battle.h"
#include "battle/BattleScene.h"
#include "battle/field/Gadgets.h"
#include "battle/field/Placing.h"
#include "battle/field/Teleports.h"
#include "battle/play/SkillEffectPhaseData.h"
#include "battle/play/SkillQueue.h"
#include "battle/unit/ZynBattleData.h"
#include "battle/view/Stage.h"
#include "battle/view/UnitView.h"
#include "engine/base/immortal.h"
#include "framework/animation/GXSSUserDataManager.h"

using namespace engine;

namespace Zyn {

namespace {

/// An animation can outlast its battle, so each command looks for the one that runs.
Battle* runningBattle()
{
    BattleScene* screen = BattleScene::thisInstance();
    return screen ? &screen->battle() : nullptr;
}

class AnimationCommands : public SSBattleCommands {
public:
    void relocateCharacter() override
    {
        if (Battle* battle = runningBattle()) mRelocationCharacter(*battle);
    }
    void resetStageBg() override
    {
        if (Battle* battle = runningBattle()) battle->stage.scenery.mResetStageBg(0, 0);
    }
    void colorStageBg(Colour colour) override
    {
        Battle* battle = runningBattle();
        if (!battle) return;
        // The colour is kept in the stage as well as set on the background node, so the two have
        // to change together.
        battle->stage.backgroundColour = colour;
        battle->stage.background().setColour(colour);
    }
    void flipStageBg() override
    {
        // The reset comes first, so that the flip is the last change made to the background.
        resetStageBg();
        if (Battle* battle = runningBattle()) battle->stage.background().setFlipX(true);
    }
    void changeStageBg(const std::string& image, const Rect& part, float scale) override
    {
        if (Battle* battle = runningBattle()) battle->stage.scenery.mChangeStageBg(image, part, scale);
    }

    void setCharacterVisible(Units whom, bool visible) override
    {
        for (ZynBattleData* unit : unitsOf(whom))
            unit->node().setVisible(visible);
    }
    void setStackSkillIconVisible(Units whom, bool visible) override
    {
        for (ZynBattleData* unit : unitsOf(whom))
            unit->view.mSetStackSkillIconVisible(visible);
    }
    void setPopup(Units whom) override
    {
        for (ZynBattleData* unit : unitsOf(whom))
            mSetPopupEvent(*unit);
    }
    void setPieceDivideVisible(bool visible) override
    {
        Battle* battle = runningBattle();
        if (!battle) return;
        ZynBattleData* user = battle->queue.phase.mGetAttackData();
        const CharacterSkillInfo* skill = battle->queue.phase.mGetSkillData();
        if (user && skill) user->view.mSetSkillEffectVisible_PieceDivide(*skill, visible);
    }
    void showSkillGadget() override
    {
        if (Battle* battle = runningBattle()) mCallBackSkillGadgetView(*battle, battle->queue.phase);
    }

private:
    // The base class has a Units of its own, the selector, which hides the list type of that name;
    // hence the qualified return type. Without a battle or an attacker the list is empty, and the
    // loops above do nothing.
    static Zyn::Units unitsOf(Units whom)
    {
        Battle* battle = runningBattle();
        if (!battle) return {};
        const SkillEffectPhaseData& phase = battle->queue.phase;
        switch (whom) {
        case Units::Attacker:
            if (ZynBattleData* user = phase.mGetAttackData()) return {user};
            return {};
        case Units::Targets: return phase.mGetTargetList();
        case Units::CostPayers: return phase.mGetCostList();
        default: return {};
        }
    }
};

} // namespace

void obeyAnimations()
{
    // The manager gets a bare pointer, so the object has to outlive this call. As a static it is
    // set up once, and calling again hands over the same one.
    static AnimationCommands& commands = immortal<AnimationCommands>();
    GXSSUserDataManager::setBattle(&commands);
}

} // namespace Zyn
