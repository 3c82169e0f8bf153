#pragma once

#include "engine/scene/layer.h"

// What may drop in the quest whose rewards the session holds, to look at. Both stand in their place on the
// screen, the units above the items.

class QuestDropUnitLayer : public engine::Layer {
public:
    static engine::Ref<QuestDropUnitLayer> create() { return engine::make<QuestDropUnitLayer>(); }
    QuestDropUnitLayer();
};

class QuestDropItemLayer : public engine::Layer {
public:
    static engine::Ref<QuestDropItemLayer> create() { return engine::make<QuestDropItemLayer>(); }
    QuestDropItemLayer();
};
