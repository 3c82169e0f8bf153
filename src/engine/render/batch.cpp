/*
 * Draws the collected quads, run by run, where a run shares one look. `flush` uploads all vertices
 * at once, then sets texture, program, blending and clip for each run and draws it through one
 * index buffer that never changes. The program, clip and vertex start last given to GL are
 * remembered to spare calls. That memory holds only while nobody else changes GL's state, so
 * `leaveState` makes the next drawing `flush` set everything again.
 */
#include "engine/render/batch.h"

#include <GLES2/gl2.h>

#include <algorithm>
#include <cstddef>

namespace engine {

namespace {

// 16384 quads of four corners use the indices 0 to 65535.
constexpr size_t kMostQuads = 65536 / 4; // that 16-bit indices reach
// Must equal the number of entries in `kAttributes` in `pointAt`.
constexpr GLuint kAttributeCount = 5;
constexpr GLuint kEveryAttribute = 8; // that GL promises

/// The engine's own program in four forms: most pictures neither mix a colour nor need bounds, and render
/// textures hold colours that are multiplied by alpha already.
constexpr const char* kVertexShader = R"(
attribute vec4 a_position;
attribute vec4 a_colour;
attribute vec2 a_texel;
varying vec4 v_colour;
varying vec2 v_texel;
#ifndef PLAIN
attribute vec4 a_mixed;
attribute vec4 a_bounds;
varying vec4 v_mixed;
varying vec4 v_bounds;
#endif
void main()
{
    gl_Position = a_position;
    v_colour = a_colour;
    v_texel = a_texel;
#ifndef PLAIN
    v_mixed = a_mixed;
    v_bounds = a_bounds;
#endif
}
)";

// The mixed colour goes in before the tint. For premultiplied texels it's scaled by their alpha
// first, and the tint's alpha is applied to the colour too, so the result stays premultiplied:
// white at half alpha, stored as 0.5, with a tint alpha of 0.5 ends as 0.25 in colour and alpha.
constexpr const char* kFragmentShader = R"(
uniform sampler2D u_texture;
varying vec4 v_colour;
varying vec2 v_texel;
#ifndef PLAIN
varying vec4 v_mixed;
varying vec4 v_bounds;
#endif
void main()
{
#ifdef PLAIN
    vec4 colour = texture2D(u_texture, v_texel);
#else
    vec4 colour = texture2D(u_texture, clamp(v_texel, v_bounds.xy, v_bounds.zw));
#ifdef PREMULTIPLIED
    colour.rgb = mix(colour.rgb, v_mixed.rgb * colour.a, v_mixed.a);
#else
    colour.rgb = mix(colour.rgb, v_mixed.rgb, v_mixed.a);
#endif
#endif
#ifdef PREMULTIPLIED
    colour.rgb *= v_colour.a;
#endif
    gl_FragColor = colour * v_colour;
}
)";

Ref<Program> makeProgram(bool isPlain, bool isPremultiplied)
{
    std::string form;
    if (isPlain) form += "#define PLAIN\n";
    if (isPremultiplied) form += "#define PREMULTIPLIED\n";
    return Program::create(form + kVertexShader, form + kFragmentShader);
}

} // namespace

// Bit 0 of the index means plain, bit 1 premultiplied; `setLook` counts the same way, so 3 is
// both.
Batch::Batch()
{
    for (int form = 0; form < 4; ++form)
        programs_[form] = makeProgram(form & 1, form & 2);
}

Batch::~Batch() = default;

void Batch::makeBuffers()
{
    std::vector<uint16_t> indices;
    indices.reserve(kMostQuads * 6);
    for (size_t quad = 0; quad < kMostQuads; ++quad) {
        // Two triangles share the corners 1 and 2; quad 1 gets 4, 5, 6, 6, 5, 7.
        for (size_t corner : {0, 1, 2, 2, 1, 3})
            indices.push_back(static_cast<uint16_t>(quad * 4 + corner));
    }
    glGenBuffers(1, &indexBuffer_);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer_);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(indices.size() * sizeof(uint16_t)),
                 indices.data(), GL_STATIC_DRAW);
    glGenBuffers(1, &vertexBuffer_);
}

void Batch::setState()
{
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer_);
    glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer_);
    for (GLuint i = 0; i < kEveryAttribute; ++i) {
        if (i < kAttributeCount)
            glEnableVertexAttribArray(i);
        else
            glDisableVertexAttribArray(i);
    }
    glActiveTexture(GL_TEXTURE0);
    for (GLenum feature : {GL_CULL_FACE, GL_DEPTH_TEST, GL_STENCIL_TEST, GL_DITHER})
        glDisable(feature);
    glEnable(GL_BLEND);
    glBlendEquation(GL_FUNC_ADD);
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    glEnable(GL_SCISSOR_TEST);
    // Forgetting clip and program makes the first run set both.
    clip_ = {-1, -1, -1, -1};
    program_ = nullptr;
    // GL ties the attribute pointers to the array buffer bound at this moment, so the binding
    // above has to come first.
    pointAt(0);
    isSet_ = true;
}

void Batch::leaveState()
{
    // With a buffer still bound, GL would take other code's client pointers for offsets into it.
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, 0);
    glBindBuffer(GL_ARRAY_BUFFER, 0);
    for (GLuint i = 0; i < kEveryAttribute; ++i)
        glDisableVertexAttribArray(i);
    glActiveTexture(GL_TEXTURE0);
    glEnable(GL_BLEND);
    glBlendFunc(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA);
    glEnable(GL_SCISSOR_TEST);
    isSet_ = false;
}

// Returns the number of draw calls. Without a context the collected quads are dropped undrawn.
int Batch::flush(uint32_t context)
{
    int calls = 0;
    if (!runs_.empty() && context) {
        // Buffer names from another context mean nothing here, so both are made anew and the state
        // is set again.
        if (context != context_) {
            context_ = context;
            makeBuffers();
            isSet_ = false;
        }
        if (!isSet_) setState();
        glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(used_ * sizeof(BatchVertex)), vertices_.data(),
                     GL_STREAM_DRAW);
        // A long batch may have left the start further on, and `drawQuads` subtracts it from the
        // first vertex without a sign, so it mustn't lie beyond that vertex.
        if (pointed_ != 0) pointAt(0);
        for (size_t i = 0; i < runs_.size(); ++i) {
            const size_t end = i + 1 < runs_.size() ? runs_[i + 1].firstVertex : used_;
            // A run whose program can't be used is skipped; the others are still drawn.
            if (setLook(runs_[i])) calls += drawQuads(runs_[i].firstVertex, end);
        }
    }
    runs_.clear();
    used_ = 0;
    return calls;
}

bool Batch::setLook(const Run& run)
{
    glBindTexture(GL_TEXTURE_2D, run.look.texture);
    const bool isPremultiplied = run.look.isPremultiplied;
    Program* program =
        run.look.program ? run.look.program : programs_[run.isPlain + 2 * isPremultiplied].get();
    if (program != program_ || run.look.program) { // the game's own may have new values
        // Stays null if `use` fails, so the next run doesn't take this program for the current
        // one.
        program_ = nullptr;
        if (!program->use()) return false;
        program_ = program;
    }
    setBlend(run.look.blend, isPremultiplied);
    if (run.look.clip != clip_) {
        clip_ = run.look.clip;
        glScissor(clip_.x, clip_.y, clip_.width, clip_.height);
    }
    return true;
}

/// Alpha has a rule of its own, so that a render texture ends with the alpha that its picture has: covering
/// adds up, light leaves it alone.
void Batch::setBlend(Blend blend, bool isPremultiplied)
{
    // Premultiplied colours contain their alpha already; a second multiplication would darken
    // them.
    const GLenum source = blend.source == GL_SRC_ALPHA && isPremultiplied ? GL_ONE : blend.source;
    const bool isLight = blend.destination == GL_ONE;
    // Covering 0.5 with 0.5 gives 0.5 + 0.5 * 0.5 = 0.75; light gives 0 * source + 1 * what was
    // there.
    const GLenum alphaSource = isLight ? GL_ZERO : blend.source == GL_SRC_ALPHA ? GL_ONE : blend.source;
    glBlendFuncSeparate(source, blend.destination, alphaSource, blend.destination);
}

// Splits what 16-bit indices can't reach. 20000 quads from vertex 0 take two calls: 16384 quads,
// then the start moves to vertex 65536 for the other 3616.
int Batch::drawQuads(size_t first, size_t end)
{
    int calls = 0;
    while (first < end) {
        if ((first - pointed_) / 4 >= kMostQuads) pointAt(first);
        const size_t firstQuad = (first - pointed_) / 4;
        const size_t count = std::min((end - first) / 4, kMostQuads - firstQuad);
        glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(count * 6), GL_UNSIGNED_SHORT,
                       reinterpret_cast<const void*>(firstQuad * 6 * sizeof(uint16_t)));
        first += count * 4;
        ++calls;
    }
    return calls;
}

// Moves the vertex that index 0 stands for. The place in the table is the attribute's location,
// and GL_TRUE maps whole numbers to 0 to 1, so a byte of 255 arrives as 1.
void Batch::pointAt(size_t firstVertex)
{
    struct Attribute {
        GLint size;
        GLenum type;
        size_t offset;
    };
    static constexpr Attribute kAttributes[] = {
        {2, GL_FLOAT, offsetof(BatchVertex, x)},
        {4, GL_UNSIGNED_BYTE, offsetof(BatchVertex, colour)},
        {2, GL_FLOAT, offsetof(BatchVertex, u)},
        {4, GL_UNSIGNED_BYTE, offsetof(BatchVertex, mixed)},
        {4, GL_UNSIGNED_SHORT, offsetof(BatchVertex, bounds)},
    };
    for (GLuint i = 0; i < std::size(kAttributes); ++i) {
        const Attribute& a = kAttributes[i];
        glVertexAttribPointer(i, a.size, a.type, GL_TRUE, sizeof(BatchVertex),
                              reinterpret_cast<const void*>(firstVertex * sizeof(BatchVertex) + a.offset));
    }
    pointed_ = firstVertex;
}

} // namespace engine
