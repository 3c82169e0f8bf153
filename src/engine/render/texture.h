#pragma once

#include "engine/base/geometry.h"
#include "engine/base/object.h"
#include "engine/files/image.h"
#include "engine/render/sheets.h"

#include <functional>
#include <string>

namespace engine {

/// A picture as the graphics card has it. It's sent there when it's first drawn, so textures can be made
/// without a GL context, and are sent again after the context was lost: from their file when they have a
/// name, else from the image that they keep.
class Texture : public Object {
public:
    /// Null for an empty image.
    static Ref<Texture> create(const Image& image);
    /// `file` is where the image can be read again; without one it's kept.
    Texture(const Image& image, std::string file);
    ~Texture() override;

    /// What it was loaded by; empty for one that was made.
    const std::string& name() const { return file_; }
    /// In points: half the pixels.
    Size size() const { return {static_cast<float>(width_) / 2, static_cast<float>(height_) / 2}; }
    int width() const { return width_; } // pixels
    int height() const { return height_; }
    size_t bytes() const { return static_cast<size_t>(width_) * static_cast<size_t>(height_) * 4; }

    /// What it was made from, unless that can be read from its file again.
    const Image& image() const { return image_; }

    /// The part of the texture, 0 to 1, that a rectangle in points from the top left covers.
    Rect texels(const Rect& points) const;

    /// Where it lies on the card, for the renderer: small pictures share a GL texture. Sent there if need be.
    const TextureSpot& spot(uint32_t context)
    {
        if (context != spotContext_) findSpot(context);
        return spot_;
    }
    /// A GL texture with nothing but this picture, for free GL code; 0 without a context.
    unsigned glName();
    /// Colours are multiplied by alpha already: only what a RenderTexture draws into is.
    bool isPremultiplied() const { return premultiplied_; }

protected:
    Texture(int width, int height) : width_(width), height_(height) {}
    /// Fills a new GL texture, which is bound.
    virtual void send();

    bool premultiplied_ = false;

private:
    void findSpot(uint32_t context);
    Image imageToSend();

    const int width_;
    const int height_;
    std::string file_;
    Image image_;
    unsigned glName_ = 0;
    TextureSpot spot_;
    uint32_t context_ = 0; // the one that glName_ belongs to
    uint32_t spotContext_ = 0;
};

/// The cache: one reference to each texture that was asked for by name. Sprites keep a removed texture.
///
/// It holds 512 MB. A picture that would go beyond takes the place of those that nobody else holds; when
/// there are too few of them, there's no such picture.
class Textures {
public:
    /// Null, and one line in the log, when there's no such picture. Other threads decode it until it's drawn.
    static Ref<Texture> load(const std::string& name);
    /// For whoever wants to wait until it's decoded. `done` gets the texture, or null, at the start of a
    /// later frame; calls come in the order in which they were asked for.
    static void loadAsync(const std::string& name, std::function<void(Texture*)> done);
    /// Whether somebody still waits for one.
    static bool isLoading();
    /// Puts an image under a name in place of the texture that was there.
    static Ref<Texture> add(const std::string& name, const Image& image);
    /// The texture if it's in the cache already.
    static Ref<Texture> find(const std::string& name);

    static void remove(const std::string& name);
    static void remove(const Texture* texture);
    static void removeAll();
    /// Drops those that nobody else holds.
    static void removeUnused();

    static int count();
    static size_t bytes();
};

} // namespace engine
