#pragma once

#include "engine/base/object.h"

#include <initializer_list>
#include <map>
#include <string>
#include <vector>

namespace engine {

/// A GL program of the game's own, for pictures (Paint, Sprite::setProgram) or for code inside `raw`.
///
/// The vertex shader gets attributes 0 `a_position` (ready for gl_Position), 1 `a_colour`, the tint with the
/// opacity as alpha, and 2 `a_texel`. The sampler of the picture is `u_texture`. It's built when it's first
/// used, and again after the context was lost.
class Program : public Object {
public:
    /// With the engine's vertex shader, which hands on `v_colour` and `v_texel`. The fragment shader needs no
    /// precision line.
    static Ref<Program> create(std::string fragmentShader);
    static Ref<Program> create(std::string vertexShader, std::string fragmentShader);
    Program(std::string vertexShader, std::string fragmentShader);
    ~Program() override;

    /// One to four floats, or a matrix of sixteen. The value stays until it's set again.
    void set(const std::string& uniform, std::initializer_list<float> value);

    /// Makes it GL's current program with all its values; false when it doesn't build (logged once).
    bool use();

private:
    struct Uniform {
        std::vector<float> value;
        int place = -1;
        bool sent = false;
    };
    void build();

    const std::string vertexShader_;
    const std::string fragmentShader_;
    std::map<std::string, Uniform> uniforms_;
    unsigned glName_ = 0;
    uint32_t context_ = 0; // the one that glName_ belongs to
};

} // namespace engine
