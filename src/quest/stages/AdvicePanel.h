#pragma once

#include "game/ui/dialog/ModalLayer.h"

#include <string>

/// What the guide has to say on the map. A tap anywhere ends it.
class AdvicePanel : public ModalLayer {
public:
    static void show(engine::Node* screen, const std::string& advice);

    AdvicePanel() : ModalLayer({}) {}

    bool backKey() override;

private:
    void close();
};
