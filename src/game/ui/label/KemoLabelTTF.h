#pragma once

#include "engine/text/label.h"

#include <optional>

/// All that a text looks like. What is left out stays white, centred, and without outline and shadow.
///
///     constexpr FontDefinition kNote{.font = "TT_NewCezanne-M", .size = 12, .box = {215, 0}};
struct FontDefinition {
    struct Shadow {
        engine::Colour colour = engine::kBlack;
        engine::Point offset{1.2f, -1.2f};
        float opacity = 0.8f;
        float blur = 3;
    };

    const char* font = "TT_NewCezanne-M";
    float size = 12;
    engine::Size box{};
    engine::Align align = engine::Align::Centre;
    engine::VerticalAlign vertical = engine::VerticalAlign::Middle;
    engine::Colour colour = engine::kWhite;
    std::optional<Shadow> shadow{};
    float stroke = 0; ///< width of a black outline
};

/// The shadow below most of the game's texts.
inline constexpr FontDefinition::Shadow kStandardShadow{};

/// The game's text label: one that can be made to fit.
///
///     Ref<KemoLabelTTF> name = KemoLabelTTF::create(unit.name, "TT_NewCezanne-B", 16);
///     name->shortenWidth(176);
///     addChild(name);
class KemoLabelTTF : public engine::Label {
public:
    static constexpr float kStrokeSize = 1.0f;

    /// An empty one, as layout files make it.
    static engine::Ref<KemoLabelTTF> create() { return create({}, FontDefinition()); }
    static engine::Ref<KemoLabelTTF> create(const std::string& text, const FontDefinition& looks);
    static engine::Ref<KemoLabelTTF> create(const std::string& text, const char* font, float size,
                                            engine::Size box = {})
    {
        return create(text, {.font = font, .size = size, .box = box});
    }
    using Label::Label;

    void setFontColor(engine::Colour colour) { setFillColour(colour); }
    void setStroke(engine::Colour colour, float width) { setOutline(colour, width); }

    /// Squeezes the text when it's wider than that. It never makes it wider again.
    void shortenWidth(float limit);
    void shortenHeight(float limit);
    /// Makes the box as large as the text in it, and that much higher.
    void fitBox(float more = 0);
};
