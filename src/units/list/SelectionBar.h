#pragma once

#include "engine/base/callback.h"
#include "engine/scene/layer.h"
#include "engine/sprite/sprite.h"

#include <string>

/// The panel below a list in which several units are picked: some lines that sum the choice up, and a button.
/// Touches on it don't reach the list. A screen's own bar derives from it:
///
///     void FusionBar::show(int count)
///     {
///         showLine(0, pick<Point>({130, 96}, {130, 136}), "選択数: ", std::to_string(count));
///         showButton(pick("btn_ok.png", "btn_ok_narrow.png"), pick<Point>({219, 94}, {133, 94}), count > 0);
///     }
///
/// It is wide and low, or, to make room for the dial of the player's own filters, narrow and high. A bar
/// keeps its shape: make a new one when the sort menu has closed.
class SelectionBar : public engine::Layer {
public:
    static constexpr engine::Colour kCaptionColour{204, 153, 0};

    /// Whether the player has switched the dial on.
    static bool isCustomFilterOn();
    /// The height of its upper edge. All lists of units end above that, also where there is none.
    static float top(bool isNarrow) { return isNarrow ? 160 : 120; }

    void setOkButtonCallback(const engine::Callback& ok) { ok_ = ok; }
    bool touchBegan(engine::Touch* touch) override;

protected:
    struct Looks {
        bool isNarrow = isCustomFilterOn();
        float narrowMiddle = 134; ///< the wide one stands in the middle of the screen
        const char* widePanel = "cmn_bg_selectbox.png";
        const char* strip = nullptr; ///< the foot bar's ground, when the bar brings that along
    };
    explicit SelectionBar(const Looks& looks);

    bool getCustomFilterOn() const { return isNarrow_; }
    /// The one for this bar's shape.
    template <class T>
    T pick(T wide, T narrow) const
    {
        return isNarrow_ ? narrow : wide;
    }

    // Each takes the place of the one before.

    /// The caption ends at `place`, where the value begins, or stands that far to the left of it. Gives the
    /// value's label.
    engine::Node* showLine(int line, engine::Point place, const std::string& caption,
                           const std::string& value, engine::Colour valueColour = engine::kWhite,
                           float captionRoom = 0);
    void showButton(const std::string& picture, engine::Point place, bool isEnabled);

private:
    enum Tag { kButtonTag = 900, kFirstLineTag };

    bool isNarrow_;
    engine::Sprite* panel_; // child
    engine::Callback ok_;
};
