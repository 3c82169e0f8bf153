#pragma once

#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/sprite/ColorBlendSpriteKemo.h"

/// The type and the colours in which units, their numbers and their skills are written.
namespace UnitLooks {

inline constexpr const char* kNumberFont = "Formal436BT-Regular";
inline constexpr const char* kNameFont = "TT_TelopMin-H";
inline constexpr const char* kBoldFont = "TT_NewCezanne-B";

inline constexpr engine::Colour kValueBlue{40, 161, 209};
inline constexpr engine::Colour kRed{255, 0, 0};
inline constexpr engine::Colour kYellow{255, 255, 0}; ///< what a customisation would change
inline constexpr engine::Colour kGrey{153, 153, 153}; ///< what can't be used yet
inline constexpr engine::Colour kLightGrey{166, 166, 166};

/// Below the texts of a row.
inline constexpr FontDefinition::Shadow kSkillShadow{.opacity = 1, .blur = 1};

inline engine::Ref<KemoLabelTTF> number(const std::string& text, float size,
                                        engine::Colour colour = engine::kWhite)
{
    return KemoLabelTTF::create(text, {.font = kNumberFont, .size = size, .colour = colour});
}

/// For an amount that stands in the way of something. Without the edge, red is hard to read on dark panels.
inline void warn(KemoLabelTTF* amount)
{
    amount->setFontColor(kRed);
    amount->setStroke(engine::kWhite, KemoLabelTTF::kStrokeSize);
}

/// A picture that lights up with its button; it's put at the place.
inline engine::Ref<engine::Sprite> blendable(const std::string& picture, engine::Point place = {})
{
    engine::Ref<engine::Sprite> sprite = ColorBlendSpriteKemo::create(picture);
    sprite->setPosition(place);
    return sprite;
}

/// A text whose upper left corner is at the place.
inline engine::Ref<KemoLabelTTF> textAt(const std::string& text, FontDefinition looks, engine::Point place)
{
    looks.align = engine::Align::Left;
    engine::Ref<KemoLabelTTF> label = KemoLabelTTF::create(text, looks);
    label->setAnchor(0, 1);
    label->setPosition(place);
    return label;
}

} // namespace UnitLooks
