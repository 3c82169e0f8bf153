/*
 * Makes a program that gives each pixel the plain mean of its tinted colours: (0.9, 0.6, 0.3)
 * becomes a grey of 0.6.
 */
#include "game/ui/layer/CommonCustomShader.h"

engine::Ref<engine::Program> CommonCustomShader::createAveratgeColorShader()
{
    return engine::Program::create(R"(
        varying vec4 v_colour;
        varying vec2 v_texel;
        uniform sampler2D u_texture;
        void main()
        {
            vec4 colour = v_colour * texture2D(u_texture, v_texel);
            gl_FragColor = vec4(vec3((colour.r + colour.g + colour.b) / 3.0), colour.a);
        }
    )");
}
