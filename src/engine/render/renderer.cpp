/*
 * Turns quads from points into vertices in GL's clip space and collects them in a batch until a
 * flush. Two stacks hold where they go: the targets, each with a framebuffer and its way to
 * pixels, and the clips. A pushed target begins with a clip of its own area, and popping it cuts
 * the clips back to where they were. Changes that a batch can't carry, such as another
 * framebuffer, a clear or free code, flush first, so that waiting quads still land where they
 * belong.
 */
#include "engine/render/renderer.h"

#include "engine/base/immortal.h"
#include "engine/director/view.h"
#include "engine/render/batch.h"
#include "engine/render/texture.h"

#include <GLES2/gl2.h>

#include <cmath>

namespace engine {

namespace {

/// The texels whose reading can't bring in a neighbour's colour.
struct Bounds {
    // The order counts: `right` and `bottom` are worked out from `left` and `top`, which are
    // initialised first.
    uint16_t left = 0, top = 0, right = 65535, bottom = 65535;

    Bounds() = default;
    // Half a texel inward, because linear filtering at a texel's centre reads that texel alone.
    // From 0.25 to 0.5 with half a texel of 0.01 leaves 0.26 to 0.49, stored as 17040 and 32112. A
    // part narrower than one texel shrinks to a single place, never to a reversed range.
    Bounds(const Rect& part, float halfWidth, float halfHeight)
        : left(fraction(std::min(part.x, part.right()) + halfWidth, true)),
          top(fraction(std::min(part.y, part.top()) + halfHeight, true)),
          right(std::max(left, fraction(std::max(part.x, part.right()) - halfWidth, false))),
          bottom(std::max(top, fraction(std::max(part.y, part.top()) - halfHeight, false)))
    {
    }

private:
    /// From 0..1 to a 16-bit fraction, rounded inward.
    static uint16_t fraction(float value, bool upward)
    {
        const float scaled = std::clamp(value, 0.0f, 1.0f) * 65535;
        return static_cast<uint16_t>(upward ? std::ceil(scaled) : scaled);
    }
};

/// A part of a picture, as a part of the GL texture that the picture lies in.
Rect partOf(const Rect& area, const Rect& part)
{
    return {area.x + part.x * area.width, area.y + part.y * area.height, part.width * area.width,
            part.height * area.height};
}

constexpr Rect kWholeTexture{0, 0, 1, 1};

} // namespace

Target Target::of(const View& view)
{
    const Rect area = view.viewport();
    const float scale = view.pixelsPerPoint();
    return {static_cast<int>(view.window().width),
            static_cast<int>(view.window().height),
            {scale, 0, 0, scale, area.x, area.y},
            area};
}

Renderer& Renderer::get()
{
    static Renderer& renderer = immortal<Renderer>();
    return renderer;
}

Renderer::Renderer() : batch_(std::make_unique<Batch>()), white_(Texture::create(Image(1, 1, Bytes(4, 255))))
{
    // `front` and `back` need an entry even before the first frame. The clip is empty, so quads
    // drawn that early are dropped.
    targets_.resize(1);
    clips_.resize(1);
}

Renderer::~Renderer() = default;

// --- Context

void Renderer::contextCreated()
{
    batch_->flush(0); // what waits belongs to the old one
    // Counts on even after `context_` went to 0, so a new context doesn't get its predecessor's
    // number.
    context_ = ++contexts_;
    GLint framebuffer = 0;
    glGetIntegerv(GL_FRAMEBUFFER_BINDING, &framebuffer);
    setFramebuffer(static_cast<unsigned>(framebuffer));
}

void Renderer::contextDestroyed()
{
    batch_->flush(0);
    context_ = 0;
}

void Renderer::setFramebuffer(unsigned glName)
{
    targets_.front().framebuffer = glName;
}

// --- Frame

void Renderer::beginFrame(const Target& target)
{
    // Read before the targets are cleared, as the name has to carry over into the new frame.
    const unsigned framebuffer = targets_.front().framebuffer;
    // Before the counter is reset: these draw calls belong to the frame before.
    flush();
    targets_.clear();
    clips_.clear();
    drawCalls_ = 0;
    pushTarget(framebuffer, target);
    clear(kBlack, 255);
}

void Renderer::endFrame(const std::function<void()>& hook)
{
    flush();
    if (!hook) return;
    const Target& frame = targets_.front().target;
    // `raw` takes its scissor box from the last clip, which would otherwise end at the design
    // area.
    addClip({0, 0, static_cast<float>(frame.width), static_cast<float>(frame.height)});
    raw(hook);
    clips_.pop_back();
}

void Renderer::flush()
{
    drawCalls_ += batch_->flush(context_);
}

Image Renderer::readFrame()
{
    flush();
    const Target& frame = targets_.front().target;
    if (!hasContext() || frame.width <= 0 || frame.height <= 0) return {};
    const size_t row = static_cast<size_t>(frame.width) * 4;
    const size_t height = static_cast<size_t>(frame.height);
    Bytes upward(row * height);
    // Another target may be open, so the frame's own framebuffer is bound for reading, and
    // `bindTarget` goes back afterwards.
    glBindFramebuffer(GL_FRAMEBUFFER, targets_.front().framebuffer);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glReadPixels(0, 0, frame.width, frame.height, GL_RGBA, GL_UNSIGNED_BYTE, upward.data());
    bindTarget();

    Bytes pixels(upward.size());
    // GL hands over the lowest row first, the image starts with the top one: of three rows, row 0
    // comes from row 2.
    for (size_t y = 0; y < height; ++y) {
        std::copy_n(upward.begin() + static_cast<ptrdiff_t>((height - 1 - y) * row), row,
                    pixels.begin() + static_cast<ptrdiff_t>(y * row));
    }
    for (size_t alpha = 3; alpha < pixels.size(); alpha += 4)
        pixels[alpha] = 255; // a window isn't see-through
    return Image(frame.width, frame.height, std::move(pixels));
}

// --- Targets and clipping

void Renderer::pushTarget(unsigned framebuffer, const Target& target)
{
    flush();
    // Stretches the width to the 2 units of clip space: at 200 pixels w is 0.01, and with the -1
    // below, pixel 0 goes to -1 and pixel 200 to 1. The 1 keeps an empty window from dividing by
    // zero.
    const float w = 2 / static_cast<float>(std::max(1, target.width));
    const float h = 2 / static_cast<float>(std::max(1, target.height));
    const Transform& t = target.toPixels;
    OpenTarget open;
    open.framebuffer = framebuffer;
    open.target = target;
    open.toClip = Transform{w, 0, 0, h, -1, -1} * t;
    // The root of the determinant is the scale of lengths, whatever the turning or mirroring: a
    // canvas with 2 and -2 gives 2.
    open.scale = std::sqrt(std::abs(t.a * t.d - t.b * t.c));
    open.firstClip = clips_.size();
    open.transformBefore = toWorld_;
    targets_.push_back(open);
    // This and the next two calls read `targets_.back()`, so the new target has to be on the stack
    // already.
    addClip(target.area);
    setTransform({});
    bindTarget();
}

void Renderer::popTarget()
{
    // The frame's own target stays, even when there's one pop too many.
    if (targets_.size() < 2) return;
    flush();
    const OpenTarget closed = targets_.back();
    targets_.pop_back();
    clips_.resize(closed.firstClip);
    // Only after the pop, because `setTransform` works with the target that's on top.
    setTransform(closed.transformBefore);
    bindTarget();
}

void Renderer::bindTarget()
{
    if (!hasContext()) return;
    const OpenTarget& open = targets_.back();
    glBindFramebuffer(GL_FRAMEBUFFER, open.framebuffer);
    glViewport(0, 0, open.target.width, open.target.height);
}

void Renderer::clear(Colour colour, uint8_t opacity)
{
    flush();
    if (!hasContext()) return;
    const float alpha = static_cast<float>(opacity) / 255;
    // Red 255 at opacity 51 gives alpha 0.2 and a red of 0.2.
    const float channel = alpha / 255; // targets hold colours multiplied by alpha
    // `glClear` keeps to the scissor box and the colour mask, and the whole target is to be
    // filled. The test goes on again afterwards, as clipping depends on it.
    glDisable(GL_SCISSOR_TEST);
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    glClearColor(static_cast<float>(colour.r) * channel, static_cast<float>(colour.g) * channel,
                 static_cast<float>(colour.b) * channel, alpha);
    glClear(GL_COLOR_BUFFER_BIT);
    glEnable(GL_SCISSOR_TEST);
}

void Renderer::pushClip(const Rect& worldBox)
{
    const PixelBox& outer = clips_.back().pixels;
    const Rect pixels = targets_.back().target.toPixels.apply(worldBox);
    // Cut at the outer box, so an inner clip can't show more than the one around it.
    addClip(pixels.cut(Rect(static_cast<float>(outer.x), static_cast<float>(outer.y),
                            static_cast<float>(outer.width), static_cast<float>(outer.height))));
}

void Renderer::popClip()
{
    // The target's first clip can't be popped, so there's always a last one to read.
    if (clips_.size() > targets_.back().firstClip + 1) clips_.pop_back();
}

/// A pixel belongs to the box when its centre does, as with the edge of a quad: both end at the same pixel.
void Renderer::addClip(const Rect& pixels)
{
    // From 10.5 to 12.5 the edges are 10 and 12, which takes in pixels 10 and 11; 10.6 would begin
    // at 11.
    const auto edge = [](float place) { return static_cast<int>(std::ceil(place - 0.5f)); };
    Clip clip;
    clip.pixels.x = edge(pixels.x);
    clip.pixels.y = edge(pixels.y);
    // Boxes that don't meet end up with no size, and `addQuad` then drops every quad.
    clip.pixels.width = std::max(0, edge(pixels.right()) - clip.pixels.x);
    clip.pixels.height = std::max(0, edge(pixels.top()) - clip.pixels.y);
    clip.world = targets_.back().target.toPixels.inverse().apply(pixels);
    clips_.push_back(clip);
}

// --- Drawing

void Renderer::setTransform(const Transform& toWorld)
{
    toWorld_ = toWorld;
    // Multiplied once here, so each corner needs a single transform.
    toClip_ = targets_.back().toClip * toWorld;
}

void Renderer::quad(const Paint& paint, const Quad& corners, const Rect& texels)
{
    BatchVertex* vertex = addQuad(paint, corners, texels);
    for (size_t i = 0; vertex && i < 4; ++i) {
        vertex[i].colour = {paint.tint.r, paint.tint.g, paint.tint.b, paint.opacity};
    }
}

void Renderer::quad(const Paint& paint, const Quad& corners, const Rect& texels, const CornerColours& colours)
{
    BatchVertex* vertex = addQuad(paint, corners, texels);
    for (size_t i = 0; vertex && i < 4; ++i) {
        const auto& [colour, opacity] = colours[i];
        vertex[i].colour = {colour.r, colour.g, colour.b, opacity};
    }
}

/// All but the colours. Null when nothing can be seen.
BatchVertex* Renderer::addQuad(const Paint& paint, const Quad& corners, const Rect& texels)
{
    const PixelBox& clip = clips_.back().pixels;
    // Comes before the texture is asked for its spot, so unseen quads cost nothing there.
    if (clip.width == 0 || clip.height == 0 || !hasContext()) return nullptr;

    Texture& texture = paint.texture ? *paint.texture : *white_;
    const TextureSpot& spot = texture.spot(context_);
    const Rect part = partOf(spot.area, texels);
    const bool isBounded = paint.bounds != kWholeTexture;
    Bounds bounds;
    // Half a texel is measured in the shared GL texture: a picture 64 texels wide that fills 0.125
    // of it gives 0.125 / 128.
    if (isBounded) {
        // Beyond its own edge lie the pictures that share the GL texture.
        bounds = Bounds(partOf(spot.area, paint.bounds.cut(kWholeTexture)),
                        spot.area.width / static_cast<float>(2 * texture.width()),
                        spot.area.height / static_cast<float>(2 * texture.height()));
    }
    // A single quad with bounds or mixing makes its whole run count as not plain.
    BatchVertex* vertex =
        batch_->add({spot.glName, texture.isPremultiplied(), paint.program, paint.blend, clip},
                    !isBounded && paint.ratio == 0);
    for (size_t i = 0; i < 4; ++i) {
        const Point place = toClip_.apply(corners[i]);
        vertex[i].x = place.x;
        vertex[i].y = place.y;
        // Bit 0 of the corner's number means right, bit 1 means upper. Texels count from the top,
        // so the lower corners, 0 and 1, get the far end of v.
        vertex[i].u = i & 1 ? part.x + part.width : part.x;
        vertex[i].v = i & 2 ? part.y : part.y + part.height;
        vertex[i].mixed = {paint.mixed.r, paint.mixed.g, paint.mixed.b, paint.ratio};
        vertex[i].bounds = {bounds.left, bounds.top, bounds.right, bounds.bottom};
    }
    return vertex;
}

void Renderer::rect(const Rect& rect, Colour colour, uint8_t opacity, Blend blend)
{
    quad({.blend = blend, .tint = colour, .opacity = opacity}, cornersOf(rect));
}

void Renderer::polygon(std::span<const Point> corners, Colour colour, uint8_t opacity, Blend blend)
{
    // A fan of quads. The last one may be a triangle: two of its corners are the same.
    const Paint paint{.blend = blend, .tint = colour, .opacity = opacity};
    // Five corners give the quads 1, 0, 2, 3 and 3, 0, 4, 4. Fewer than three give none, and
    // adding to i instead of subtracting from the size keeps zero corners from wrapping round.
    for (size_t i = 1; i + 1 < corners.size(); i += 2) {
        const Point last = corners[std::min(i + 2, corners.size() - 1)];
        quad(paint, {corners[i], corners[0], corners[i + 1], last});
    }
}

void Renderer::line(Point from, Point to, float width, Colour colour, uint8_t opacity, Blend blend)
{
    const float length = distance(from, to);
    // Without a length there's no direction, and the next line would divide by zero.
    if (length == 0) return;
    const Point along = (to - from) / length;
    // At a right angle to the line, half its width long: from 0, 0 to 10, 0 with width 4 it's 0,
    // 2, so the quad reaches from -2 to 2.
    const Point side = Point{-along.y, along.x} * (width / 2);
    quad({.blend = blend, .tint = colour, .opacity = opacity},
         {from - side, to - side, from + side, to + side});
}

// --- Free code

void Renderer::raw(const std::function<void()>& code)
{
    flush();
    if (!hasContext()) return;
    const PixelBox& clip = clips_.back().pixels;
    batch_->leaveState();
    // The batch may have left the box of an earlier run, so the present one is set by hand.
    glScissor(clip.x, clip.y, clip.width, clip.height);
    code();
    // The code may have bound another framebuffer or changed the viewport.
    bindTarget();
}

} // namespace engine
