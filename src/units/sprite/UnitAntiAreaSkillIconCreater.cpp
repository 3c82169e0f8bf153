#include "units/sprite/UnitAntiAreaSkillIconCreater.h"

#include "game/core/text/fill.h"
#include "game/ui/layer/put.h"

using namespace engine;

namespace {

const char* frameOf(const AntiAreaSkillInfo& skill)
{
    if (!skill.valid) return "unit_iconbase_antiareaskil_unacquired.png";
    return skill.invalidState ? "unit_iconbase_antiareaskil_invalid.png" : "unit_iconbase_antiareaskil.png";
}

} // namespace

std::string UnitAntiAreaSkillIconCreater::iconFileName(int32_t iconNumber, bool locked)
{
    return fill(locked ? "cmn_antiarea_skill_icon_lock_%04d.png" : "cmn_antiarea_skill_icon_%04d.png",
                {iconNumber});
}

Ref<Sprite> UnitAntiAreaSkillIconCreater::createIcon(const AntiAreaSkillInfo& skill)
{
    Ref<Sprite> icon = Sprite::create();
    put(icon, frameOf(skill), {});
    put(icon, iconFileName(skill.iconNumber, !skill.valid), {});
    return icon;
}

Ref<Sprite> UnitAntiAreaSkillIconCreater::createIconOnly(const AntiAreaSkillInfo& skill)
{
    return Sprite::createOrEmpty(iconFileName(skill.iconNumber, false));
}
