/*
 * Builds GL programs from shader sources and keeps the values of their uniforms outside GL. `set`
 * only stores a value; `use` builds the program if the context has changed, makes it current and
 * sends what hasn't been sent. That's how the values outlive a lost context.
 */
#include "engine/render/program.h"

#include "engine/base/log.h"
#include "engine/render/renderer.h"

#include <GLES2/gl2.h>

namespace engine {

namespace {

constexpr const char* kVertexShader = R"(
attribute vec4 a_position;
attribute vec4 a_colour;
attribute vec2 a_texel;
varying vec4 v_colour;
varying vec2 v_texel;
void main()
{
    gl_Position = a_position;
    v_colour = a_colour;
    v_texel = a_texel;
}
)";

constexpr const char* kPrecision = R"(
#ifdef GL_FRAGMENT_PRECISION_HIGH
precision highp float;
#else
precision mediump float;
#endif
)";

/// How GL is asked whether a step of the building went well.
struct BuildStep {
    GLenum status;
    decltype(&glGetShaderiv) get;
    decltype(&glGetShaderInfoLog) getReason;
    decltype(&glDeleteShader) remove;
    const char* problem;
};
constexpr BuildStep kCompiling{GL_COMPILE_STATUS, glGetShaderiv, glGetShaderInfoLog, glDeleteShader,
                               "A shader doesn't compile: "};
constexpr BuildStep kLinking{GL_LINK_STATUS, glGetProgramiv, glGetProgramInfoLog, glDeleteProgram,
                             "A program doesn't link: "};

/// What was made, or 0 and a line in the log.
GLuint checked(GLuint made, const BuildStep& step)
{
    // Stays false if GL writes nothing, so silence counts as a failure.
    GLint good = GL_FALSE;
    step.get(made, step.status, &good);
    if (good) return made;

    char reason[1024] = "";
    step.getReason(made, sizeof reason, nullptr, reason);
    log(std::string(step.problem) + reason);
    step.remove(made);
    return 0;
}

GLuint compile(GLenum kind, const std::string& source)
{
    // GLSL ES has no default float precision in fragment shaders, so those lines go first. Vertex
    // shaders get an empty text in their place.
    const char* texts[] = {kind == GL_FRAGMENT_SHADER ? kPrecision : "", source.c_str()};
    GLuint shader = glCreateShader(kind);
    glShaderSource(shader, 2, texts, nullptr);
    glCompileShader(shader);
    return checked(shader, kCompiling);
}

GLuint link(GLuint vertex, GLuint fragment)
{
    GLuint program = glCreateProgram();
    glAttachShader(program, vertex);
    glAttachShader(program, fragment);
    const char* attributes[] = {"a_position", "a_colour", "a_texel", "a_mixed", "a_bounds"};
    // A binding only counts for a later link, so this comes before `glLinkProgram`. The index in
    // the list is the attribute's number; names that a shader doesn't have are ignored.
    for (GLuint i = 0; i < std::size(attributes); ++i)
        glBindAttribLocation(program, i, attributes[i]);
    glLinkProgram(program);
    return checked(program, kLinking);
}

void send(int place, const std::vector<float>& value)
{
    // The count of floats picks the GL call. Sixteen are read column by column; other counts send
    // nothing.
    switch (value.size()) {
    case 1: glUniform1fv(place, 1, value.data()); break;
    case 2: glUniform2fv(place, 1, value.data()); break;
    case 3: glUniform3fv(place, 1, value.data()); break;
    case 4: glUniform4fv(place, 1, value.data()); break;
    case 16: glUniformMatrix4fv(place, 1, GL_FALSE, value.data()); break;
    default: break;
    }
}

} // namespace

Program::Program(std::string vertexShader, std::string fragmentShader)
    : vertexShader_(std::move(vertexShader)), fragmentShader_(std::move(fragmentShader))
{
}

Program::~Program()
{
    // The name means nothing in another context, or could belong to another program there.
    if (glName_ && context_ == Renderer::get().context()) glDeleteProgram(glName_);
}

Ref<Program> Program::create(std::string fragmentShader)
{
    return create(kVertexShader, std::move(fragmentShader));
}

Ref<Program> Program::create(std::string vertexShader, std::string fragmentShader)
{
    return make<Program>(std::move(vertexShader), std::move(fragmentShader));
}

void Program::set(const std::string& name, std::initializer_list<float> value)
{
    Uniform& uniform = uniforms_[name];
    // An equal value neither empties the batch nor is sent again. Lengths count too: {1} and {1,
    // 0} differ.
    if (std::equal(value.begin(), value.end(), uniform.value.begin(), uniform.value.end())) return;
    Renderer::get().flush(); // what was drawn so far keeps the old value
    uniform.value = value;
    uniform.sent = false;
}

void Program::build()
{
    glName_ = 0;
    GLuint vertex = compile(GL_VERTEX_SHADER, vertexShader_);
    GLuint fragment = compile(GL_FRAGMENT_SHADER, fragmentShader_);
    if (vertex && fragment) glName_ = link(vertex, fragment);
    // The program keeps its attached shaders until it's deleted itself. A shader that failed is 0
    // here, which GL ignores.
    glDeleteShader(vertex);
    glDeleteShader(fragment);
    // A newly linked program knows none of the values that the old one was given.
    for (auto& [name, uniform] : uniforms_)
        uniform.sent = false;
}

bool Program::use()
{
    // The context is noted before building, so a program that fails isn't tried again until the
    // next context.
    if (uint32_t context = Renderer::get().context(); context != context_) {
        context_ = context;
        if (context)
            build();
        else
            glName_ = 0;
    }
    if (!glName_) return false;
    glUseProgram(glName_);
    // `glUniform` calls go to the current program, so they have to follow `glUseProgram`. Places
    // are asked for again, since they hold for one linked program only.
    for (auto& [name, uniform] : uniforms_) {
        if (uniform.sent) continue;
        uniform.place = glGetUniformLocation(glName_, name.c_str());
        send(uniform.place, uniform.value);
        uniform.sent = true;
    }
    return true;
}

} // namespace engine
