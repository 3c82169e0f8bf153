#pragma once

#include "engine/base/geometry.h"
#include "engine/scene/node.h"

#include <memory>
#include <string>

namespace engine {

enum class Align { Left, Centre, Right };
enum class VerticalAlign { Top, Middle, Bottom };

/// A text. Its size is right at once after every change: the width of the longest line by the lines' heights,
/// or that of its box.
///
/// Fill, outline and shadow have colours of their own; the node's tint multiplies them all. Neither outline
/// nor shadow changes the size.
class Label : public Node {
public:
    /// `box`: (0, 0) breaks lines only at "\n"; (w, 0) wraps at w and grows downward; (w, h) is fixed, but
    /// text that is too high isn't cut.
    static Ref<Label> create(const std::string& text, const std::string& font, float fontSize, Size box = {},
                             Align align = Align::Centre, VerticalAlign vertical = VerticalAlign::Top);
    Label(const std::string& text, const std::string& font, float fontSize, Size box = {},
          Align align = Align::Centre, VerticalAlign vertical = VerticalAlign::Top);
    ~Label() override;

    void setText(const std::string& text);
    const std::string& text() const;
    void setFont(const std::string& key);
    const std::string& font() const;
    void setFontSize(float points);
    float fontSize() const;
    void setBox(Size box);
    Size box() const;
    void setAlign(Align align, VerticalAlign vertical = VerticalAlign::Top);

    void setFillColour(Colour colour);
    /// `width` is how far it reaches beyond the letters, in points; 0 takes it away.
    void setOutline(Colour colour, float width);
    /// `opacity` from 0 to 1, where 0 takes the shadow away; `blur` is how far its edge spreads, in points.
    void setShadow(Colour colour, Point offset, float opacity, float blur = 0);

    /// Shows only what lies left of `width`, which becomes the content width. The text keeps its lines and
    /// places. New text ends the cut.
    void cutWidth(float width);

    bool hasOpacity() const override { return true; }

protected:
    void draw(Renderer& renderer) override;
    std::optional<Rect> drawnBox() const override;

private:
    struct Content;

    void layOutAgain();
    void looksChanged();
    void fitToPixels(float wanted, float unscaled);

    std::unique_ptr<Content> content_;
};

} // namespace engine
