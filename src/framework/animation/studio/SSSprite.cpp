#include "framework/animation/studio/SSSprite.h"

#include "engine/base/immortal.h"

#include <array>

using engine::Program;
using engine::Ref;
using engine::Transform;

namespace gorvanThirdParty::SpriteStudio {

namespace {

constexpr const char* kVertexShader = R"(
attribute vec4 a_position;
attribute vec4 a_colour;
attribute vec2 a_texel;
uniform mat4 u_texels;
varying vec4 v_colour;
varying vec2 v_texel;
void main()
{
    gl_Position = a_position;
    v_colour = a_colour;
    v_texel = (u_texels * vec4(a_texel, 0.0, 1.0)).xy;
}
)";

/// Between the two halves stands how the picture's colour and the corners' come together.
constexpr const char* kFragmentShader[] = {R"(
uniform sampler2D u_texture;
uniform float u_alpha;
varying vec4 v_colour;
varying vec2 v_texel;
void main()
{
    vec4 pixel = texture2D(u_texture, v_texel);
    vec3 colour = )",
                                           R"(;
    float alpha = pixel.a * u_alpha;
    gl_FragColor = vec4(clamp(colour, 0.0, 1.0) * alpha, alpha);
}
)"};

constexpr const char* kTint = "pixel.rgb * v_colour.rgb";
/// The corners' colours are multiplied by their opacity, so that a clear corner lends its neighbours no
/// colour.
constexpr const char* kColours[] = {
    "pixel.rgb * (1.0 - v_colour.a) + v_colour.rgb",
    "pixel.rgb * (1.0 - v_colour.a + v_colour.rgb)",
    "pixel.rgb + v_colour.rgb",
    "pixel.rgb - v_colour.rgb",
};

/// For colours that are multiplied by alpha already, as the programs give them: where the picture is clear,
/// nothing changes.
constexpr engine::Blend kBlends[] = {{1, 0x0303}, {0x0306, 0x0303}, {1, 1}, {0, 0x0301}};

Ref<Program> makeProgram(const char* colour)
{
    return Program::create(kVertexShader, std::string(kFragmentShader[0]) + colour + kFragmentShader[1]);
}

Ref<Program> programFor(const std::optional<SSColourBlend>& colours)
{
    static auto& tint = engine::immortal<Ref<Program>>(makeProgram(kTint));
    static auto& blends = engine::immortal<std::array<Ref<Program>, 4>>(
        std::array{makeProgram(kColours[0]), makeProgram(kColours[1]), makeProgram(kColours[2]),
                   makeProgram(kColours[3])});
    return colours ? blends[size_t(colours->type)] : tint;
}

} // namespace

void SSSprite::place(const Transform& toPlayer, const engine::Rect& box, const SSOffsets& offsets)
{
    engine::Quad corners = engine::cornersOf(box);
    for (size_t i = 0; i < corners.size(); ++i)
        corners[i] = toPlayer.apply(corners[i] + offsets[i]);
    setCorners(corners);
}

void SSSprite::setLook(SSBlendType type, const std::optional<SSColourBlend>& colours, const Transform& texels)
{
    colours_.reset();
    if (colours) {
        colours_ = colours->colours;
        for (auto& [colour, opacity] : *colours_)
            colour = {colour.r * opacity / 255, colour.g * opacity / 255, colour.b * opacity / 255};
    }
    texels_ = texels;
    // Most parts need no program of their own, and are drawn together.
    const bool isLight = type == SSBlendType::Add;
    const bool isPlain = !colours && texels == Transform() && (isLight || type == SSBlendType::Mix);
    setProgram(isPlain ? nullptr : programFor(colours));
    setBlend(!isPlain ? kBlends[size_t(type)] : isLight ? engine::kAddLight : engine::Blend());
}

void SSSprite::draw(engine::Renderer& renderer)
{
    if (!texture() || drawnOpacity() == 0 || !renderer.hasContext()) return;
    if (program()) {
        // The texture may be a part of a larger one.
        const engine::Rect area = texture()->spot(renderer.context()).area;
        const Transform toArea{area.width, 0, 0, area.height, area.x, area.y};
        const Transform t = texels_ == Transform() ? texels_ : toArea * texels_ * toArea.inverse();
        program()->set("u_texels", {t.a, t.b, 0, 0, t.c, t.d, 0, 0, 0, 0, 1, 0, t.tx, t.ty, 0, 1});
        program()->set("u_alpha", {float(drawnOpacity()) / 255});
    }
    if (colours_)
        renderer.quad(paint(), corners(), texels(), *colours_);
    else
        renderer.quad(paint(), corners(), texels());
}

} // namespace gorvanThirdParty::SpriteStudio
