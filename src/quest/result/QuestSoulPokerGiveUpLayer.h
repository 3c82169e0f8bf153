#pragma once

#include "engine/base/callback.h"
#include "engine/scene/node.h"

/// The dealer has won. All that is left is a button to leave.
class QuestSoulPokerGiveUpLayer : public engine::Node {
public:
    explicit QuestSoulPokerGiveUpLayer(const engine::Callback& left);
};
