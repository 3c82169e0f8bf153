#pragma once

#include "engine/base/geometry.h"

#include <cstdint>
#include <optional>
#include <vector>

namespace engine {

/// Where a picture lies on the graphics card.
struct TextureSpot {
    unsigned glName = 0;
    Rect area{0, 0, 1, 1}; // of the GL texture, from its first row
};

/// A new GL texture, bound: smooth when scaled, and clamped at its edges.
unsigned makeGlTexture();

/// Large GL textures that small pictures and glyphs share. Changing the texture is what costs most in a frame
/// of many things, so this is what lets a whole screen go out in a few draw calls.
class Sheets {
public:
    static constexpr int kSide = 2048;

    static Sheets& get();

    /// Finds room for a picture and sends it. Nothing when it's too large to share.
    std::optional<TextureSpot> add(int width, int height, const uint8_t* rgba);
    void remove(const TextureSpot& spot);
    int count() const { return static_cast<int>(sheets_.size()); }

private:
    /// A stretch of a row: one picture, or room for some.
    struct Slot {
        int x, width;
        bool isUsed;
    };
    struct Row {
        int y, height;
        std::vector<Slot> slots;
    };
    struct Sheet {
        unsigned glName = 0;
        std::vector<Row> rows;

        std::optional<Point> take(int width, int height);
        void free(int x, int y);
    };
    void forgetOldContext();
    std::optional<Point> findRoom(int width, int height, unsigned& glName);

    std::vector<Sheet> sheets_;
    uint32_t context_ = 0; // the one that they belong to
};

} // namespace engine
