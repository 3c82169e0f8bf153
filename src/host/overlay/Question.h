#pragma once

#include "engine/scene/layer.h"

#include <functional>
#include <string>

namespace host {

/// The system lets the player agree to something or not. Until then nothing else takes a touch.
class Question : public engine::ColorLayer {
public:
    using Answered = std::function<void(bool agrees)>;
    Question(const std::string& text, const std::string& yes, const std::string& no, Answered answered);

    bool touchBegan(engine::Touch*) override { return true; }
    bool backKey() override;

private:
    void answer(bool agrees);

    Answered answered_;
};

} // namespace host
