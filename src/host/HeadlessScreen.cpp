#include "engine/base/log.h"
#include "engine/director/view.h"
#include "host/Screen.h"

#include <EGL/egl.h>
#include <EGL/eglext.h>
#include <GLES2/gl2.h>
#include <GLES2/gl2ext.h>
#include <cstdlib>

namespace host {

namespace {

/// Two pixels a point, as the pictures have.
constexpr WindowSize kSharpest{640, 960};

class HeadlessScreen : public Screen {
public:
    explicit HeadlessScreen(WindowSize size) : size_(size) {}
    ~HeadlessScreen() override
    {
        dropContext();
        eglTerminate(display_);
    }

    bool open()
    {
        // The same pictures on every machine, whatever graphics card it has.
        setenv("LIBGL_ALWAYS_SOFTWARE", "1", 0);
        auto getDisplay =
            reinterpret_cast<PFNEGLGETPLATFORMDISPLAYEXTPROC>(eglGetProcAddress("eglGetPlatformDisplayEXT"));
        display_ =
            getDisplay ? getDisplay(EGL_PLATFORM_SURFACELESS_MESA, EGL_DEFAULT_DISPLAY, nullptr) : nullptr;
        const EGLint wanted[] = {EGL_SURFACE_TYPE, 0, EGL_RENDERABLE_TYPE, EGL_OPENGL_ES2_BIT, EGL_NONE};
        EGLint count = 0;
        if (!display_ || !eglInitialize(display_, nullptr, nullptr) ||
            !eglChooseConfig(display_, wanted, &config_, 1, &count) || count == 0 || !makeContext()) {
            engine::log("There is no way to draw without a display here (EGL error " +
                        std::to_string(eglGetError()) + ")");
            return false;
        }
        engine::View::get().setWindow({static_cast<float>(size_.width), static_cast<float>(size_.height)});
        return true;
    }

    /// No display holds the game back here, so that the driver would gather gigabytes of frames to draw.
    void present() override
    {
        if (++frames_ % 60 == 0) glFinish();
    }

    bool renewContext() override
    {
        dropContext();
        return makeContext();
    }

private:
    bool makeContext()
    {
        const EGLint version[] = {EGL_CONTEXT_CLIENT_VERSION, 2, EGL_NONE};
        eglBindAPI(EGL_OPENGL_ES_API);
        context_ = eglCreateContext(display_, config_, EGL_NO_CONTEXT, version);
        if (!context_ || !eglMakeCurrent(display_, EGL_NO_SURFACE, EGL_NO_SURFACE, context_)) return false;
        GLuint picture = 0;
        GLuint frame = 0;
        glGenRenderbuffers(1, &picture);
        glBindRenderbuffer(GL_RENDERBUFFER, picture);
        glRenderbufferStorage(GL_RENDERBUFFER, GL_RGBA8_OES, size_.width, size_.height);
        glGenFramebuffers(1, &frame);
        glBindFramebuffer(GL_FRAMEBUFFER, frame);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, picture);
        return glCheckFramebufferStatus(GL_FRAMEBUFFER) == GL_FRAMEBUFFER_COMPLETE;
    }

    void dropContext()
    {
        eglMakeCurrent(display_, EGL_NO_SURFACE, EGL_NO_SURFACE, EGL_NO_CONTEXT);
        if (context_) eglDestroyContext(display_, context_);
        context_ = nullptr;
    }

    const WindowSize size_;
    int frames_ = 0;
    EGLDisplay display_ = nullptr;
    EGLConfig config_ = nullptr;
    EGLContext context_ = nullptr;
};

} // namespace

std::unique_ptr<Screen> Screen::openHeadless(std::optional<WindowSize> size)
{
    auto screen = std::make_unique<HeadlessScreen>(size.value_or(kSharpest));
    return screen->open() ? std::move(screen) : nullptr;
}

} // namespace host
