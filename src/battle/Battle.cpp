/*
 * Builds a battle: one block on the heap holds all the owners, and the battle's references are
 * bound to its members. An owner's constructor runs before any of these references is bound, so it
 * may keep the battle but not reach through it. The battle's moments are destroyed before the
 * owners, so an owner's destructor must not touch them.
 */
#include "battle/Battle.h"

#include "battle/BattleLog.h"
#include "battle/field/Field.h"
#include "battle/field/FieldEvents.h"
#include "battle/flow/EnemyAi.h"
#include "battle/flow/Flow.h"
#include "battle/flow/Order.h"
#include "battle/input/Aim.h"
#include "battle/menus/Menus.h"
#include "battle/menus/Requests.h"
#include "battle/modes/Constraints.h"
#include "battle/modes/QuestMode.h"
#include "battle/modes/Tutorial.h"
#include "battle/play/SharedSkills.h"
#include "battle/play/SkillPoints.h"
#include "battle/play/SkillQueue.h"
#include "battle/view/Hud.h"
#include "battle/view/OrderBar.h"
#include "battle/view/Stage.h"

namespace Zyn {

// Made from top to bottom and destroyed from bottom to top: log stands first and goes last.
struct Battle::Owners {
    Battle& battle;
    BattleLog log{};
    Stage stage{battle};
    Field field{battle};
    Flow flow{battle};
    Order order{battle};
    OrderBar orderBar{battle};
    SkillQueue queue{battle};
    SkillPoints points{battle};
    SharedSkills shared{battle};
    Aim aim{battle};
    EnemyAi enemy{battle};
    QuestMode mode{battle};
    Constraints constraints{battle};
    FieldEvents events{battle};
    Tutorial tutorial{battle};
    Hud hud{battle};
    Menus menus{battle};
    Requests requests{battle};
};

Battle::Battle(engine::Layer& screen)
    : owners_(std::make_unique<Owners>(*this)), screen(screen), log(owners_->log), stage(owners_->stage),
      field(owners_->field), flow(owners_->flow), order(owners_->order), orderBar(owners_->orderBar),
      queue(owners_->queue), points(owners_->points), shared(owners_->shared), aim(owners_->aim),
      enemy(owners_->enemy), mode(owners_->mode), constraints(owners_->constraints), events(owners_->events),
      tutorial(owners_->tutorial), hud(owners_->hud), menus(owners_->menus), requests(owners_->requests)
{
}

// Stands here because the unique_ptr needs the whole of Owners to delete it.
Battle::~Battle() = default;

} // namespace Zyn
