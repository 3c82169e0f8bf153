#pragma once

#include "engine/scene/layer.h"
#include "engine/text/picture_label.h"

#include <array>
#include <string>
#include <vector>

namespace gorvanApp::ui {

/// What a developer wants to know of the running game, in the upper right corner: memory, textures, frames a
/// second, how a frame's time divides, and a log of the last lines.
class CXAppStatusLayer : public engine::Node {
public:
    struct Colour {
        engine::Colour colour;
        int opacity = 255;
    };
    static constexpr Colour GREEN{{0, 255, 0}, 255};

    /// `font` is a ".fnt" file. Null when it's missing.
    static engine::Ref<CXAppStatusLayer> create(const std::string& font, size_t logLines);
    CXAppStatusLayer(std::string font, size_t logLines) : font_(std::move(font)), logLines_(logLines) {}

    /// Frames from one refresh to the next.
    void setUpdateTiming(int frames) { updateTiming_ = std::max(1, frames); }

    void setVisibleInfoBG(bool visible);
    void setVisibleMemoryInfo(bool visible);
    void setVisibleTexCacheInfo(bool visible);
    void setVisibleFpsInfo(bool visible);
    void setVisibleCategoryMsecInfo(bool visible);
    void setVisibleFpsTimerBar(bool visible);
    void setVisibleLog(bool visible);
    void setVisibleLogBG(bool visible);
    void setInfoBGColor(const Colour& colour);
    void setVarLogBGColor(const Colour& colour);
    void setInfoTextcolor(const Colour& colour);

    /// Takes the place of the oldest line.
    void addLog(const Colour& colour, const std::string& text);
    void clearLog();

protected:
    bool init() override;
    void update(float seconds) override;

private:
    enum Info { kMemory, kTextures, kFrameRate, kCategories, kInfos };
    static constexpr size_t LENGTH_FPS_LOG = 100;

    engine::Ref<engine::BitmapLabel> makeLabel();
    void setVisibleNode(engine::Node* node, bool visible, int z);
    void showFrameRate(float seconds);
    void layOut();
    float stack(const std::vector<engine::Node*>& lines, engine::Node* ground, float top);

    const std::string font_;
    const size_t logLines_;

    int64_t frame_ = 0;
    int updateTiming_ = 1;
    bool showsLog_ = true;
    std::array<float, LENGTH_FPS_LOG> frameRates_;

    std::array<engine::Ref<engine::BitmapLabel>, kInfos> infos_;
    engine::Ref<engine::ColorLayer> infoGround_;
    engine::Ref<engine::ColorLayer> logGround_;
    std::vector<engine::Ref<engine::BitmapLabel>> log_;
    size_t oldestLog_ = 0; // where the next line goes
    engine::Ref<engine::Node> timerBar_;
};

} // namespace gorvanApp::ui
