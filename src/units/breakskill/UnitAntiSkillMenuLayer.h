#pragma once

#include "battle/store/QuestCardInfo.h"
#include "engine/scene/layer.h"
#include "game/core/records/UserCardInfo.h"
#include "units/breakskill/AntiAreaSkillSteps.h"

#include <functional>

/// The page on which the player learns a break skill of a unit or raises it: the skill now and at the chosen
/// level, what that takes, and the button that does it. A unit with two such skills has a tab for each.
class UnitAntiSkillMenuLayer : public engine::Layer {
public:
    struct Actions {
        std::function<void(int tab)> chooseTab; ///< and `setCard` when its steps are known
        std::function<void(int levels)> grow;
        std::function<void(const GrowthItem& material)> showMaterial;
    };

    static engine::Ref<UnitAntiSkillMenuLayer> create(const UserCardInfo& unit, const Actions& actions)
    {
        return engine::make<UnitAntiSkillMenuLayer>(unit, actions);
    }
    UnitAntiSkillMenuLayer(UserCardInfo unit, Actions actions);

    /// One of the unit's skills that can grow, by its place among them.
    void setCard(int tab, const AntiAreaSkillSteps& steps);
    /// Explains the tabs, once, to a player who sees two.
    void startAntiAreaSkillTabTutorial();

private:
    void showTab();
    void showCardSelectButton();
    void showParam();
    void showDetailButton();
    void showAdjustLevelButton();

    /// All that depends on the level.
    void showTarget(int level);
    void updateParam();
    void showMaterials(bool hasWarning);
    void showExecuteButton(bool canGrow);
    void showWarning(const char* key, const char* otherwise, float y);

    void createUnitDetailLayer();
    void showAbilityInfomation();
    void showDialog();

    int steps() const { return target_ - before_.level; }
    bool isAtLastLevel() const { return before_.level >= maxLevel_; }
    /// The one at the chosen level, or the present one when there's no more to learn.
    int32_t getCurrentAfterSkillId() const;

    const UserCardInfo unit_;
    const Actions actions_;
    const std::vector<int32_t> skillIds_;
    int tab_ = 0;
    AntiAreaSkillSteps steps_;
    AntiAreaSkillInfo before_;
    int32_t maxLevel_ = 0;
    int target_ = 0;                   ///< level
    engine::Node* frame_ = nullptr;    // child
    engine::Node* changing_ = nullptr; // in the frame
};
