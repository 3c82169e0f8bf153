#include "units/breakskill/UnitAntiSkillResultScene.h"

#include "game/core/screen/ScreenRegister.h"
#include "units/breakskill/UnitAntiSkillEffectLayer.h"

using namespace engine;

static const RegisteredScreen<UnitAntiSkillResultScene> registered("UnitAntiSkillResultScene");

void UnitAntiSkillResultScene::initScene()
{
    execute(sOrder.unit, {.path = "/composition_anti_area_skills/execute",
                          .body = {{"user_card_id", sOrder.unit.userCardId},
                                   {"anti_area_skill_id", sOrder.skillId},
                                   {"grow_up_level_num", sOrder.levels}}});
}

Ref<Presentation> UnitAntiSkillResultScene::createEffect(JSON::Value answer)
{
    UnitAntiSkillEffectLayer::Growth growth{.unit = sOrder.unit,
                                            .before = JSON::getInteger32(answer, "before_anti_area_skill_id"),
                                            .after = JSON::getInteger32(answer, "after_anti_area_skill_id")};
    if (growth.after == 0) return nullptr;
    for (JSON::Value skill : answer.getValue("anti_area_skills"))
        for (JSON::Value material : skill.getValue("materials"))
            growth.materialIds.insert(JSON::getInteger32(material, "anti_area_skill_grow_item_id"));
    const auto effect = make<UnitAntiSkillEffectLayer>(growth);
    effect->start();
    return effect;
}
