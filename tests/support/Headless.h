#pragma once

#include "engine/director/view.h"
#include "engine/render/renderer.h"
#include "engine/scene/node.h"

#include <EGL/egl.h>
#include <EGL/eglext.h>
#include <GLES2/gl2.h>
#include <GLES2/gl2ext.h>
#include <cstdlib>
#include <string>

/// An OpenGL ES 2 context without a window, drawn in software, with a picture of any size for the frames.
/// While it lives, all that the engine draws can be read back.
///
///     Headless screen(640, 960);
///     Ref<Node> scene = ...;
///     const Image picture = screen.shoot(scene);
class Headless {
public:
    Headless(int width, int height)
    {
        setenv("LIBGL_ALWAYS_SOFTWARE", "1", 0);
        const EGLint wanted[] = {EGL_SURFACE_TYPE, 0, EGL_RENDERABLE_TYPE, EGL_OPENGL_ES2_BIT, EGL_NONE};
        EGLint count = 0;
        display_ = eglGetPlatformDisplay(EGL_PLATFORM_SURFACELESS_MESA, EGL_DEFAULT_DISPLAY, nullptr);
        eglInitialize(display_, nullptr, nullptr);
        eglChooseConfig(display_, wanted, &config_, 1, &count);
        open();
        resize(width, height);
        engine::Renderer::get().contextCreated();
    }
    ~Headless() { close(); }
    Headless(const Headless&) = delete;
    Headless& operator=(const Headless&) = delete;

    /// As when a player pulls at the window's corner.
    void resize(int width, int height)
    {
        glBindRenderbuffer(GL_RENDERBUFFER, pixels_);
        glRenderbufferStorage(GL_RENDERBUFFER, GL_RGBA8_OES, width, height);
        width_ = width;
        height_ = height;
        engine::View::get().setWindow({static_cast<float>(width), static_cast<float>(height)});
    }

    /// The context is gone with all that it held, and a new one is current. The engine isn't told.
    void loseContext()
    {
        close();
        open();
        resize(width_, height_);
    }

    engine::Image shoot(const engine::Ref<engine::Node>& scene)
    {
        return shoot([&](engine::Renderer& renderer) { scene->visit(renderer); });
    }
    template <class F>
    requires std::invocable<F, engine::Renderer&> engine::Image shoot(F draw)
    {
        engine::Renderer& renderer = engine::Renderer::get();
        renderer.beginFrame(engine::Target::of(engine::View::get()));
        draw(renderer);
        renderer.endFrame();
        return keep(renderer.readFrame());
    }

    /// Everything that was shot is saved for a look at it when the environment names a folder in SHOTS.
    static engine::Image keep(engine::Image picture, std::string name = {})
    {
        static int number = 0;
        if (name.empty()) name = std::to_string(++number);
        if (const char* folder = std::getenv("SHOTS"))
            picture.save(std::string(folder) + "/" + name + ".png");
        return picture;
    }

private:
    void open()
    {
        const EGLint version[] = {EGL_CONTEXT_CLIENT_VERSION, 2, EGL_NONE};
        eglBindAPI(EGL_OPENGL_ES_API);
        context_ = eglCreateContext(display_, config_, EGL_NO_CONTEXT, version);
        eglMakeCurrent(display_, EGL_NO_SURFACE, EGL_NO_SURFACE, context_);
        GLuint frame = 0;
        glGenRenderbuffers(1, &pixels_);
        glGenFramebuffers(1, &frame);
        glBindRenderbuffer(GL_RENDERBUFFER, pixels_);
        glBindFramebuffer(GL_FRAMEBUFFER, frame);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, pixels_);
    }
    void close()
    {
        engine::Renderer::get().contextDestroyed();
        eglMakeCurrent(display_, EGL_NO_SURFACE, EGL_NO_SURFACE, EGL_NO_CONTEXT);
        eglDestroyContext(display_, context_);
    }

    EGLDisplay display_ = nullptr;
    EGLConfig config_ = nullptr;
    EGLContext context_ = nullptr;
    GLuint pixels_ = 0;
    int width_ = 0;
    int height_ = 0;
};
