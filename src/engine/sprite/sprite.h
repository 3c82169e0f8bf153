#pragma once

#include "engine/render/program.h"
#include "engine/render/renderer.h"
#include "engine/scene/node.h"
#include "engine/sprite/frame.h"

namespace engine {

/// Shows a picture or a part of one. An empty sprite draws nothing, but has opacity and a size like any
/// other.
///
/// Derived classes inherit the constructors and are made with `make<Derived>(...)`.
class Sprite : public Node {
public:
    /// Null when there's no such picture.
    static Ref<Sprite> create(const std::string& picture);
    static Ref<Sprite> create(const std::string& picture, const Rect& rect);
    static Ref<Sprite> create(const Ref<Texture>& texture);
    static Ref<Sprite> create(const Ref<Texture>& texture, const Rect& rect);
    static Ref<Sprite> create(const Frame& frame);
    /// An empty one.
    static Ref<Sprite> create();
    /// Empty when there's no such picture.
    static Ref<Sprite> createOrEmpty(const std::string& picture);

    Sprite() : Sprite(Frame()) {}
    explicit Sprite(const Frame& frame);
    /// `init` fails when there's no such picture.
    explicit Sprite(const std::string& picture);
    Sprite(const std::string& picture, const Rect& rect);

    Texture* texture() const { return frame_.texture; }
    /// When the whole old texture was shown, or none, the whole new one is shown; else the rectangle stays.
    void setTexture(const Ref<Texture>& texture);
    /// False, and no change, when there's no such picture.
    bool setTexture(const std::string& picture);

    /// In points from the top left of the texture. It sets the content size too.
    void setTextureRect(const Rect& rect);
    const Rect& textureRect() const { return frame_.rect; }
    const Frame& frame() const { return frame_; }
    void setFrame(const Frame& frame);

    void setFlipX(bool flip) { flipX_ = flip; }
    void setFlipY(bool flip) { flipY_ = flip; }
    bool flipX() const { return flipX_; }
    bool flipY() const { return flipY_; }

    /// Draws the picture's colours towards `colour`: not at all at ratio 0, fully at 1. Tint and opacity
    /// still apply to the outcome.
    void setBlendColour(Colour colour, float ratio);
    Colour blendColour() const { return mixed_; }
    float blendRatio() const { return ratio_; }

    void setBlend(Blend blend) { blend_ = blend; }
    /// Null: the engine's own.
    void setProgram(const Ref<Program>& program) { program_ = program; }
    Program* program() const { return program_; }

    bool hasOpacity() const override { return true; }

protected:
    bool init() override;
    void draw(Renderer& renderer) override;
    std::optional<Rect> drawnBox() const override;
    /// The picture has changed: takes its size. Overridden by those that have a shape of their own.
    virtual void fitPicture() { setContentSize(frame_.rect.size()); }
    /// All that the picture is painted with, the node's own tint and opacity among it.
    Paint paint() const;
    /// The picture's part of the texture, 0 to 1, turned over as the flips say: a width or height may be
    /// negative.
    Rect texels() const;

private:
    Frame frame_;
    Rect part_; // of the texture, 0 to 1
    Ref<Program> program_;
    Blend blend_;
    Colour mixed_;
    float ratio_ = 0;
    bool flipX_ = false;
    bool flipY_ = false;
    bool isMissing_ = false;
};

} // namespace engine
