#pragma once

#include "engine/sprite/sprite.h"

namespace engine {

/// A picture whose middle stretches while its borders keep their size. It can take any size; below that of
/// the borders they shrink.
class NineSlice : public Sprite {
public:
    /// `centre` is what stretches, in points from the picture's top left; its width or height may be 0. Null
    /// when there's no such picture.
    static Ref<NineSlice> create(const std::string& picture, const Rect& centre);
    static Ref<NineSlice> create(const Frame& frame, const Rect& centre);
    using Sprite::Sprite;

    const Rect& centre() const { return centre_; }
    void setCentre(const Rect& centre) { centre_ = centre; }

protected:
    void fitPicture() override;
    void draw(Renderer& renderer) override;
    std::optional<Rect> drawnBox() const override { return Rect({}, contentSize()); }

private:
    Rect centre_;
};

} // namespace engine
