#pragma once

#include "engine/base/geometry.h"
#include "engine/base/object.h"
#include "engine/files/image.h"

#include <array>
#include <functional>
#include <memory>
#include <span>
#include <vector>

namespace engine {

class Batch;
struct BatchVertex;
class Program;
class Texture;
class View;

/// How a drawn colour meets the one below it, in GL's own numbers, as data files name them.
struct Blend {
    uint16_t source = 0x0302;      // source alpha
    uint16_t destination = 0x0303; // one minus source alpha

    bool operator==(const Blend&) const = default;
};
inline constexpr Blend kAddLight{0x0302, 1};

/// What a quad is painted with. Texture and program are only pointed to and must live until the end of the
/// frame. Everything else is written into the vertices, so it never costs a draw call.
struct Paint {
    Texture* texture = nullptr; // null: plain colour
    Program* program = nullptr; // null: the engine's own
    Blend blend;
    Colour tint;
    uint8_t opacity = 255;
    Colour mixed;      // the picture's colours are drawn towards this one ...
    uint8_t ratio = 0; // ... by this much of 255
    /// The part of the texture, as in `quad`, beyond which no colour is read: a frame's neighbours don't
    /// shine in.
    Rect bounds{0, 0, 1, 1};
};

/// Four corners in the order lower left, lower right, upper left, upper right.
using Quad = std::array<Point, 4>;

constexpr Quad cornersOf(const Rect& r)
{
    return {Point{r.x, r.y}, Point{r.right(), r.y}, Point{r.x, r.top()}, Point{r.right(), r.top()}};
}

/// A tint and an opacity of its own for each corner, in place of those in Paint.
struct CornerColour {
    Colour colour;
    uint8_t opacity = 255;
};
using CornerColours = std::array<CornerColour, 4>;

/// Where points lie in the picture that is drawn to.
struct Target {
    int width = 0; // pixels
    int height = 0;
    Transform toPixels; // from world points; pixels count from the lower left
    Rect area;          // in pixels: nothing is drawn outside

    /// The window with the design area in it.
    static Target of(const View& view);
};

/// Draws quads. Neighbours with the same texture, program, blend and clip become one draw call; small
/// textures and the letters of texts count as one, because they share `Sheets`. A steady frame allocates
/// nothing.
///
/// It owns GL's state, so free GL code runs inside `raw`. Without a GL context it draws nothing and
/// everything else works.
class Renderer {
public:
    static Renderer& get();
    Renderer(); // only for `get`
    ~Renderer();

    // Context

    /// With a new GL context current, at start and after a loss: from now on all programs, buffers, glyphs
    /// and textures are built anew. Frames go to the framebuffer that is bound now.
    void contextCreated();
    /// Before the context goes, or after it was lost.
    void contextDestroyed();
    bool hasContext() const { return context_ != 0; }
    /// Changes with each new context: what was made for another one is void. 0 without a context.
    uint32_t context() const { return context_; }
    void setFramebuffer(unsigned glName);

    // Frame

    /// Begins on black.
    void beginFrame(const Target& target);
    /// `hook` is free GL code that may draw on the whole window, also beside the design area.
    void endFrame(const std::function<void()>& hook = nullptr);
    /// Those of the frame so far, or of the last one after its end.
    int drawCalls() const { return drawCalls_; }
    /// The whole picture as it stands.
    Image readFrame();

    // Drawing. Points are in the space that was set last; a node finds its own when its `draw` is called.

    void setTransform(const Transform& toWorld);
    const Transform& transform() const { return toWorld_; }

    /// `texels` is the shown part of the texture, from 0 to 1 and from the top left. A negative width or
    /// height turns it over.
    void quad(const Paint& paint, const Quad& corners, const Rect& texels = {0, 0, 1, 1});
    void quad(const Paint& paint, const Quad& corners, const Rect& texels, const CornerColours& colours);
    void rect(const Rect& rect, Colour colour, uint8_t opacity = 255, Blend blend = {});
    /// A convex one.
    void polygon(std::span<const Point> corners, Colour colour, uint8_t opacity = 255, Blend blend = {});
    void line(Point from, Point to, float width, Colour colour, uint8_t opacity = 255, Blend blend = {});

    // Clipping

    /// Cuts everything until `popClip` at a box in world points, and at the boxes outside it.
    void pushClip(const Rect& worldBox);
    void popClip();
    /// What can be seen now, in world points: nothing outside needs to be drawn.
    const Rect& visibleBox() const { return clips_.back().world; }

    // Other pictures and free code

    /// Draws into another framebuffer until `popTarget`, with clipping of its own.
    void pushTarget(unsigned framebuffer, const Target& target);
    void popTarget();
    /// Fills the whole target, with the colour as it is.
    void clear(Colour colour, uint8_t opacity);
    const Target& target() const { return targets_.back().target; }
    /// How many pixels a point of the world has in the target.
    float pixelsPerPoint() const { return targets_.back().scale; }

    /// Empties the batch, runs free GL code, and sets all GL state anew. The code finds the whole target as
    /// viewport, the present clipping, the default blend, and no buffer or attribute in use.
    void raw(const std::function<void()>& code);
    /// Sends everything to GL that was drawn so far.
    void flush();

private:
    struct PixelBox {
        int x = 0, y = 0, width = 0, height = 0;
        bool operator==(const PixelBox&) const = default;
    };
    struct OpenTarget {
        unsigned framebuffer = 0;
        Target target;
        Transform toClip; // from world points to GL's -1 to 1
        float scale = 1;
        size_t firstClip = 0;
        Transform transformBefore;
    };
    struct Clip {
        PixelBox pixels;
        Rect world;
    };
    friend class Batch;

    void bindTarget();
    BatchVertex* addQuad(const Paint& paint, const Quad& corners, const Rect& texels);
    void addClip(const Rect& pixels);

    std::unique_ptr<Batch> batch_;
    Ref<Texture> white_;              // stands for no texture
    std::vector<OpenTarget> targets_; // the frame's first, then render textures
    std::vector<Clip> clips_;
    Transform toWorld_;
    Transform toClip_; // from the space that is set to GL's -1 to 1
    uint32_t context_ = 0;
    uint32_t contexts_ = 0;
    int drawCalls_ = 0;
};

} // namespace engine
