// What the shell's HostWindow does: the desktop's clipboard and browser, and the game's own fonts.
#include "engine/text/fonts.h"
#include "framework/core/java/ShellCall.h"

#include <SDL.h>
#include <array>
#include <cmath>

namespace {

constexpr float kPixelsPerPoint = 2;

/// Without a window there is no desktop either: the clipboard is the game's own.
std::string g_clipboard;

bool hasDesktop()
{
    return SDL_WasInit(SDL_INIT_VIDEO);
}

} // namespace

extern "C" {

JNIEXPORT void JNICALL Java_jp_co_corvex_gorvan_desktop_HostWindow_setClipboard(JNIEnv* env, jobject,
                                                                                jstring text)
{
    g_clipboard = fromJava(env, text);
    if (hasDesktop()) SDL_SetClipboardText(g_clipboard.c_str());
}

JNIEXPORT jstring JNICALL Java_jp_co_corvex_gorvan_desktop_HostWindow_clipboard(JNIEnv* env, jobject)
{
    if (hasDesktop()) {
        char* text = SDL_GetClipboardText();
        g_clipboard = text;
        SDL_free(text);
    }
    return g_clipboard.empty() ? nullptr : toJava(env, g_clipboard);
}

JNIEXPORT void JNICALL Java_jp_co_corvex_gorvan_desktop_HostWindow_openAddress(JNIEnv* env, jobject,
                                                                               jstring address)
{
    if (hasDesktop()) SDL_OpenURL(fromJava(env, address).c_str());
}

JNIEXPORT void JNICALL Java_jp_co_corvex_gorvan_desktop_HostWindow_allowSleep(JNIEnv*, jobject,
                                                                              jboolean allowed)
{
    if (hasDesktop()) allowed ? SDL_EnableScreenSaver() : SDL_DisableScreenSaver();
}

JNIEXPORT jintArray JNICALL Java_jp_co_corvex_gorvan_desktop_HostWindow_measure(JNIEnv* env, jobject,
                                                                                jstring text, jstring font,
                                                                                jfloat size, jfloat limit)
{
    const engine::Size drawn = engine::Fonts::measure(fromJava(env, text), fromJava(env, font),
                                                      size / kPixelsPerPoint, {limit / kPixelsPerPoint, 0});
    const std::array<jint, 2> pixels = {static_cast<jint>(std::ceil(drawn.width * kPixelsPerPoint)),
                                        static_cast<jint>(std::ceil(drawn.height * kPixelsPerPoint))};
    jintArray result = env->NewIntArray(pixels.size());
    env->SetIntArrayRegion(result, 0, pixels.size(), pixels.data());
    return result;
}

} // extern "C"
