#pragma once

#include "engine/base/callback.h"
#include "engine/scene/layer.h"

#include <string>
#include <vector>

/// Tells that a part of the story is cleared, and what is open now. Nothing behind it can be touched.
class GlimrockAdventureClearLayer : public engine::Layer {
public:
    /// It removes itself after `confirmed`.
    static engine::Ref<GlimrockAdventureClearLayer> create(int partIndex,
                                                           const engine::Callback& confirmed = {})
    {
        return engine::make<GlimrockAdventureClearLayer>(partIndex, confirmed);
    }
    GlimrockAdventureClearLayer(int partIndex, engine::Callback confirmed)
        : partIndex_(partIndex), confirmed_(std::move(confirmed))
    {
    }

    void addText(const std::string& line) { lines_.push_back(line); }
    /// Builds it, with the lines that it has by then.
    void show();

private:
    /// Gives the height at which one more line would stand.
    float addLines(engine::Node* frame, float top);
    void addOkButton(engine::Node* frame, float top);
    void didTapOk();

    const int partIndex_;
    const engine::Callback confirmed_;
    std::vector<std::string> lines_;
};
