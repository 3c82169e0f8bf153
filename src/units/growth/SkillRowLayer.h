#pragma once

#include "game/ui/dialog/ModalLayer.h"

/// A row that tells of one skill, over the darkened screen. A tap anywhere closes it.
///
///     SkillRowLayer::open(screen, UnitAbilitySpriteCreater::createAbility(unit));
class SkillRowLayer : public ModalLayer {
public:
    static SkillRowLayer* open(engine::Node* screen, const engine::Ref<engine::Node>& row);
    SkillRowLayer() : ModalLayer({}) {}

    bool backKey() override;
};
