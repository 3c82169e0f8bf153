#pragma once

#include "battle/kinds/Basics.h"
#include "engine/scene/node.h"

#include <string>

/// The name of a skill that has just fired. It slides in from the left for the player's side, from the right
/// for the enemies, and goes after a second and a half.
class BattleFlowMessage : public engine::Node {
public:
    enum Tag { kBandTag = 10, kTextsTag = 11 };

    static engine::Ref<BattleFlowMessage> create() { return engine::make<BattleFlowMessage>(); }

    /// Takes the place of the one before at once, and comes in after `delay` seconds.
    void add(const std::string& name, const std::string& secondLine, float delay, kBattleSideId side);
};
