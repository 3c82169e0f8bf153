#pragma once

#include "game/ui/dialog/ModalLayer.h"

#include <string>
#include <vector>

/// Tells that a part of the story is cleared, and what is open now.
class GlimrockAdventureClearLayer : public ModalLayer {
public:
    /// It removes itself after `confirmed`.
    static engine::Ref<GlimrockAdventureClearLayer> create(int partIndex,
                                                           const engine::Callback& confirmed = {})
    {
        return engine::make<GlimrockAdventureClearLayer>(partIndex, confirmed);
    }
    GlimrockAdventureClearLayer(int partIndex, engine::Callback confirmed)
        : ModalLayer({}), partIndex_(partIndex), confirmed_(std::move(confirmed))
    {
    }

    void addText(const std::string& line) { lines_.push_back(line); }
    /// Builds it, with the lines that it has by then.
    void show(engine::Node* screen, int z);
    bool backKey() override;

private:
    /// Gives the height at which one more line would stand.
    float addLines(engine::Node* frame, float top);
    void addOkButton(engine::Node* frame, float top);
    void didTapOk();

    const int partIndex_;
    const engine::Callback confirmed_;
    std::vector<std::string> lines_;
};
