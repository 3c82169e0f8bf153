#pragma once

#include "engine/scene/layer.h"
#include "engine/sprite/sprite.h"

class ZynBattleData;

namespace Zyn {

class CharacterSkillInfo;

/// Slides over the order bar while a command skill stands by: what the skill does and costs, a button that
/// switches it off, and one for the unit's window. It takes the touches that land on it.
class SkillInfoView : public engine::Layer {
public:
    static engine::Ref<SkillInfoView> create(ZynBattleData& unit, const CharacterSkillInfo& skill);

    /// On: the button would open the unit's window. Off: it would close it.
    void mSetStatusButton(bool on);

    bool touchBegan(engine::Touch* touch) override;

private:
    void mInit(ZynBattleData& unit, const CharacterSkillInfo& skill);

    engine::Size popupSize_;
    engine::Sprite* statusButton_ = nullptr; // grandchildren
    engine::Sprite* statusArrow_ = nullptr;
};

} // namespace Zyn
