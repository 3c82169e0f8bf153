#pragma once

#include "battle/flow/Moments.h"
#include "engine/base/object.h"

#include <memory>

namespace engine {
class Layer;
}

namespace Zyn {

class Aim;
class BattleLog;
class Constraints;
class EnemyAi;
class Field;
class FieldEvents;
class Flow;
class Hud;
class Menus;
class Order;
class OrderBar;
class QuestMode;
class Requests;
class SharedSkills;
class SkillPoints;
class SkillQueue;
class Stage;
class Tutorial;

/// One wave of a quest. It has no rules: it is the list of those who own a piece of the wave's state.
///
///     battle.order.mSetNextOrder();
///     for (ZynBattleData& unit : battle.field.living()) ...
///
/// The owners are only declared here; include the ones that you call. Each is made from the battle alone and
/// only keeps the reference, since the others may not stand yet: `setUpBattle` fills them.
///
/// Callbacks that need the battle are made with `bind(&battle, ...)`, and do nothing once it is gone.
class Battle : public engine::Object {
    struct Owners;
    const std::unique_ptr<Owners> owners_;

public:
    explicit Battle(engine::Layer& screen);
    ~Battle() override;

    /// The `BattleScene` that holds this battle.
    engine::Layer& screen;

    BattleLog& log;
    Stage& stage;
    Field& field;
    Flow& flow;
    Order& order;
    OrderBar& orderBar;
    SkillQueue& queue;
    SkillPoints& points;
    SharedSkills& shared;
    Aim& aim;
    EnemyAi& enemy;
    QuestMode& mode;
    Constraints& constraints;
    FieldEvents& events;
    Tutorial& tutorial;
    Hud& hud;
    Menus& menus;
    Requests& requests;

    MoveMoment move;
    ActionMoment action;
    TurnMoment turn;
    WaveMoment wave;

    /// The unit whose action this is, or null between turns.
    ZynBattleData* actor() const { return action.mActiveBody; }
    /// A finger pulls the actor's coin: triggers queue nothing meanwhile.
    bool isAiming() const { return action.aiming; }
    int comboCount() const { return action.mCountData.combo; }
};

} // namespace Zyn
