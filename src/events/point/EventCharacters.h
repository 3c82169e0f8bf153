#pragma once

#include "engine/scene/layer.h"

#include <string>
#include <vector>

/// Who stands in an event's picture. Several take turns, and the last one stays. A tap lets them say a word.
class EventCharacters : public engine::Layer {
public:
    struct Word {
        std::string balloon; ///< its picture
        std::string text;    ///< none: they say nothing
        engine::Node* place; ///< where the balloon appears; it lives as long as they
    };

    EventCharacters(std::vector<std::string> pictures, Word word);

    bool touchBegan(engine::Touch* touch) override;

protected:
    bool init() override;

private:
    void show(size_t index);

    const std::vector<std::string> pictures_;
    const Word word_;
};
