// What a frame with many moving sprites costs, pixels aside: the window is tiny. The yardstick moves and
// sends the same quads with bare GL and arrays, without nodes, actions or order.

#include "engine/action/actions.h"
#include "engine/director/director.h"
#include "engine/sprite/sprite.h"
#include "tests/support/Headless.h"

#include <benchmark/benchmark.h>

#include <cmath>

using namespace engine;

namespace {

constexpr int kSprites = 500;

// Twenty to a row, 16 apart, with rows 19 apart. The last of 500, i = 499, lies at 304, 456.
Point placeOf(int i)
{
    return {static_cast<float>(i % 20 * 16), static_cast<float>(i / 20 * 19)};
}

Ref<Texture> coin()
{
    // Sixteen pixels of four bytes, each byte 200, so the picture is partly transparent and has to
    // be blended.
    return Texture::create(Image(4, 4, Bytes(64, 200)));
}

void fiveHundredSpritesWithActions(benchmark::State& state)
{
    // Declared first and so destroyed last: the scene and the texture let go while the screen
    // still exists.
    Headless screen(32, 48);
    Director& director = Director::get();
    const Ref<Scene> scene = Scene::create();
    const Ref<Texture> texture = coin();
    for (int i = 0; i < kSprites; ++i) {
        const Ref<Sprite> sprite = Sprite::create(texture);
        sprite->setPosition(placeOf(i));
        scene->addChild(sprite);
        // Eased on the way there and even on the way back. The two moves cancel out, so a sprite
        // does not drift however long the benchmark runs.
        const Ref<Action> there = eased(moveBy(1, {30, 20}), easeOut(2));
        sprite->run(forever(sequence({there, moveBy(1, {-30, -20})})));
        sprite->run(forever(rotateBy(1, 360)));
    }
    director.push(scene);
    // Ten frames outside the measurement take the costs that only the first ones have.
    for (int i = 0; i < 10; ++i)
        director.step();
    for (auto _ : state)
        director.step();
    state.counters["draw calls"] = Renderer::get().drawCalls();
    // The director is shared by the whole process, so the scene is taken off before the next
    // benchmark uses it.
    director.endNow();
}
BENCHMARK(fiveHundredSpritesWithActions)->Unit(benchmark::kMicrosecond);

// Nothing runs or moves, so this shows what mere presence costs: 1,000 cells with five sprites
// each are 6,000 nodes below the list. The cells reach up to y = 59,940, far beyond what a screen
// shows.
void aListOfAThousandCellsAtRest(benchmark::State& state)
{
    Headless screen(32, 48);
    Director& director = Director::get();
    const Ref<Scene> scene = Scene::create();
    const Ref<Node> list = Node::create();
    const Ref<Texture> texture = coin();
    for (int i = 0; i < 1000; ++i) {
        const Ref<Node> cell = Node::create();
        cell->setPosition(0, static_cast<float>(i * 60));
        for (int part = 0; part < 5; ++part) {
            const Ref<Sprite> sprite = Sprite::create(texture);
            sprite->setPosition(static_cast<float>(part * 60), 30);
            cell->addChild(sprite);
        }
        list->addChild(cell);
    }
    scene->addChild(list);
    director.push(scene);
    for (int i = 0; i < 10; ++i)
        director.step();
    for (auto _ : state)
        director.step();
    director.endNow();
}
BENCHMARK(aListOfAThousandCellsAtRest)->Unit(benchmark::kMicrosecond);

// One attribute carries everything: xy is the position, already in clip space, and zw the place in
// the texture. The shaders do no arithmetic of their own.
GLuint plainProgram()
{
    const auto compile = [](GLenum kind, const char* text) {
        const GLuint shader = glCreateShader(kind);
        glShaderSource(shader, 1, &text, nullptr);
        glCompileShader(shader);
        return shader;
    };
    const GLuint program = glCreateProgram();
    glAttachShader(program, compile(GL_VERTEX_SHADER,
                                    "attribute vec4 at; varying vec2 uv;"
                                    "void main() { gl_Position = vec4(at.xy, 0.0, 1.0); uv = at.zw; }"));
    glAttachShader(program,
                   compile(GL_FRAGMENT_SHADER, "precision mediump float; uniform sampler2D picture;"
                                               "varying vec2 uv;"
                                               "void main() { gl_FragColor = texture2D(picture, uv); }"));
    // Has to come before linking to take effect. The drawing below relies on location 0.
    glBindAttribLocation(program, 0, "at");
    glLinkProgram(program);
    return program;
}

void fiveHundredQuadsWithBareGl(benchmark::State& state)
{
    struct Vertex {
        float x, y, u, v;
    };
    // Brings the GL context, so it must stand before the first GL call.
    Headless screen(32, 48);
    const Ref<Texture> texture = coin();
    // Six vertices a quad, as two triangles without an index buffer: 3,000 in all. The memory is
    // reused in every frame.
    std::vector<Vertex> vertices(kSprites * 6);
    GLuint buffer = 0;
    glGenBuffers(1, &buffer);
    const GLuint program = plainProgram();
    const GLuint picture = texture->glName();
    int frame = 0;
    for (auto _ : state) {
        // Runs from 1/60 up to 59/60, then falls to 0 at every sixtieth frame and starts again.
        const float part = static_cast<float>(++frame % 60) / 60;
        for (int i = 0; i < kSprites; ++i) {
            // The square root starts fast and slows down: after a quarter of the time, half of the
            // way is done.
            const Point at = placeOf(i) + Point{30, 20} * std::sqrt(part);
            const float cosine = std::cos(part * 2 * kPi), sine = std::sin(part * 2 * kPi);
            // Turns the corner about the quad's middle, moves it into place and maps a field of
            // 320 by 480 to -1..1, so x = 160 becomes 0. Corners of -1 and 1 give texture
            // coordinates 0 and 1.
            const auto corner = [&](float x, float y) {
                return Vertex{(at.x + x * cosine - y * sine) / 160 - 1,
                              (at.y + x * sine + y * cosine) / 240 - 1, x / 2 + 0.5f, y / 2 + 0.5f};
            };
            // The two triangles, a b c and b d c, share the diagonal from b to c.
            const Vertex a = corner(-1, -1), b = corner(1, -1), c = corner(-1, 1), d = corner(1, 1);
            std::ranges::copy(std::array{a, b, c, b, d, c}, vertices.begin() + i * 6);
        }
        glViewport(0, 0, 32, 48);
        glClear(GL_COLOR_BUFFER_BIT);
        glUseProgram(program);
        glEnable(GL_BLEND);
        glBlendFunc(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA);
        glBindTexture(GL_TEXTURE_2D, picture);
        glBindBuffer(GL_ARRAY_BUFFER, buffer);
        // The whole buffer is sent anew each frame, since every vertex has changed.
        glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(vertices.size() * sizeof(Vertex)),
                     vertices.data(), GL_STREAM_DRAW);
        glEnableVertexAttribArray(0);
        // With a buffer bound, the null pointer means offset 0 in it. The binding above has to
        // come first.
        glVertexAttribPointer(0, 4, GL_FLOAT, GL_FALSE, sizeof(Vertex), nullptr);
        glDrawArrays(GL_TRIANGLES, 0, static_cast<GLsizei>(vertices.size()));
        // Passes the commands on without waiting for the pixels, which are not the subject.
        glFlush();
    }
}
BENCHMARK(fiveHundredQuadsWithBareGl)->Unit(benchmark::kMicrosecond);

} // namespace
