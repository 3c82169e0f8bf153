#pragma once

#include "engine/base/object.h"
#include "engine/render/program.h"
#include "engine/render/renderer.h"

#include <array>
#include <cstdint>
#include <vector>

namespace engine {

struct BatchVertex {
    float x, y; // GL's -1 to 1
    float u, v; // 0 to 1 from the GL texture's first row
    std::array<uint8_t, 4> colour;
    std::array<uint8_t, 4> mixed;   // colour and ratio
    std::array<uint16_t, 4> bounds; // left, top, right, bottom: texels beyond aren't read
};

/// The quads that haven't been sent to GL yet, in runs that look alike. All vertices travel in one go, then
/// each run is one draw call. Owns the GL buffers and the engine's own programs, and knows what GL is set to.
class Batch {
public:
    using PixelBox = Renderer::PixelBox;

    /// What must be equal for two quads to share a draw call.
    struct Look {
        unsigned texture = 0;
        bool isPremultiplied = false;
        Program* program = nullptr;
        Blend blend;
        PixelBox clip;

        bool operator==(const Look&) const = default;
    };

    Batch();
    ~Batch();

    /// Room for one more quad, whose four vertices the caller fills. `isPlain`: it neither mixes a colour nor
    /// has bounds.
    BatchVertex* add(const Look& look, bool isPlain)
    {
        if (runs_.empty() || runs_.back().look != look) runs_.push_back({look, used_, true});
        runs_.back().isPlain &= isPlain;
        if (used_ + 4 > vertices_.size()) vertices_.resize(std::max<size_t>(1024, used_ * 2));
        used_ += 4;
        return &vertices_[used_ - 4];
    }

    /// Draws what's waiting into the bound framebuffer. Gives the number of draw calls.
    int flush(uint32_t context);
    /// Leaves GL as free code expects it; all is set anew before the next quad.
    void leaveState();

private:
    struct Run {
        Look look;
        size_t firstVertex;
        bool isPlain;
    };

    void makeBuffers();
    void setState();
    void setBlend(Blend blend, bool isPremultiplied);
    bool setLook(const Run& run);
    int drawQuads(size_t firstVertex, size_t endVertex);
    void pointAt(size_t firstVertex);

    std::vector<BatchVertex> vertices_; // never shrinks
    size_t used_ = 0;
    std::vector<Run> runs_;

    uint32_t context_ = 0; // the one that the buffers belong to
    unsigned vertexBuffer_ = 0;
    unsigned indexBuffer_ = 0;
    Ref<Program> programs_[4]; // by isPlain + 2 * isPremultiplied

    bool isSet_ = false; // the rest is what GL is set to
    Program* program_ = nullptr;
    PixelBox clip_;
    size_t pointed_ = 0; // the vertex that the attributes begin at
};

} // namespace engine
