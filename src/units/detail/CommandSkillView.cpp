#include "units/detail/CommandSkillView.h"

#include "game/ui/layer/put.h"
#include "units/sprite/UnitAbilitySpriteCreater.h"
#include "units/sprite/UnitLooks.h"
#include "units/sprite/UnitSkillIconCreater.h"

using namespace engine;
using namespace UnitLooks;

Ref<Node> CommandSkillView::createTexts(const UserCardInfo& unit)
{
    Ref<Node> view = Node::create();
    put(view, UnitSkillIconCreater().createCommandSkillIcon(unit), {-16, -18});
    KemoLabelTTF* ruby = put(view, UnitSkillIconCreater::createCommandSkillRuby(unit, kBoldFont, 8), {30, 1},
                             Anchor::kUpperLeft);
    if (ruby) ruby->shortenWidth(170);
    UnitAbilitySpriteCreater::setShadowTo(ruby);

    Ref<KemoLabelTTF> name =
        textAt(unit.commandSkill.getName(), {.font = kBoldFont, .size = 10, .shadow = kSkillShadow},
               {10, ruby ? 12.0f : 5.0f});
    name->shortenWidth(190);
    view->addChild(name);
    view->addChild(textAt(unit.commandSkill.getExponent(),
                          {.font = kBoldFont, .size = 9, .box = {180, 0}, .shadow = kSkillShadow},
                          {18, -14}));
    return view;
}

Ref<Sprite> CommandSkillView::createGauge(const UserCardInfo& unit)
{
    Ref<Sprite> plate = Sprite::createOrEmpty("unit_list_skillgauge.png");
    const float middle = middleOf(plate).x;
    put(plate, UnitSkillIconCreater::createCommandSkillGauge(unit), {middle, 7})->setScale(0.75f);
    put(plate, number(std::to_string(unit.commandSkill.level), 13), {middle + 10, 50}, Anchor::kUpperRight);
    put(plate, UnitSkillIconCreater::createCommandSkillExpGauge(unit), {middle - 17.25f, 31}, Anchor::kLeft);
    return plate;
}
