// What the shell's HostWindow does: the desktop's clipboard and browser, the game's own fonts, toasts,
// questions, notifications and web pages.
#include "engine/director/view.h"
#include "engine/text/fonts.h"
#include "framework/core/java/ShellCall.h"
#include "host/overlay/Overlay.h"
#include "host/shell/Notifications.h"

#include <SDL.h>
#include <array>
#include <cmath>
#include <glib.h>
#include <memory>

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

JNIEXPORT jboolean JNICALL Java_jp_co_corvex_gorvan_desktop_HostWindow_openAddress(JNIEnv* env, jobject,
                                                                                   jstring address)
{
    if (!hasDesktop()) return true;
    // SDL leaves it to this program, and doesn't tell when it's missing.
    const std::unique_ptr<char, void (*)(void*)> opener(g_find_program_in_path("xdg-open"), g_free);
    return opener && SDL_OpenURL(fromJava(env, address).c_str()) == 0;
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

JNIEXPORT void JNICALL Java_jp_co_corvex_gorvan_desktop_HostWindow_showToast(JNIEnv* env, jobject,
                                                                             jstring text, jint anchor,
                                                                             jboolean isLong)
{
    host::Overlay::showToast(fromJava(env, text), anchor, isLong);
}

JNIEXPORT void JNICALL Java_jp_co_corvex_gorvan_desktop_HostWindow_showQuestion(JNIEnv* env, jobject window,
                                                                                jstring text, jstring yes,
                                                                                jstring no)
{
    host::Overlay::ask(fromJava(env, text), fromJava(env, yes), fromJava(env, no),
                       [asks = env->NewGlobalRef(window)](bool agrees) {
                           callShell(asks, "answer", "(Z)V", agrees);
                           GX_android_get_current_JNIEnv()->DeleteGlobalRef(asks);
                       });
}

JNIEXPORT void JNICALL Java_jp_co_corvex_gorvan_desktop_HostWindow_planNotification(JNIEnv* env, jobject,
                                                                                    jstring key, jlong time,
                                                                                    jstring message)
{
    host::Notifications::get().plan(fromJava(env, key), time, fromJava(env, message));
}

JNIEXPORT void JNICALL Java_jp_co_corvex_gorvan_desktop_HostWindow_cancelNotification(JNIEnv* env, jobject,
                                                                                      jstring key)
{
    host::Notifications::get().cancel(fromJava(env, key));
}

JNIEXPORT void JNICALL Java_jp_co_corvex_gorvan_desktop_HostWindow_placePage(JNIEnv*, jobject, jint number,
                                                                             jint x, jint y, jint width,
                                                                             jint height)
{
    const engine::View& view = engine::View::get();
    const engine::Point foot = view.toPoint(engine::Point(x, y + height));
    const engine::Point top = view.toPoint(engine::Point(x + width, y));
    host::Overlay::placePage(number, {foot.x, foot.y, top.x - foot.x, top.y - foot.y});
}

JNIEXPORT jboolean JNICALL Java_jp_co_corvex_gorvan_desktop_HostWindow_loadPage(
    JNIEnv* env, jobject, jint number, jstring address, jobjectArray names, jobjectArray values, jstring data)
{
    host::PageRequest request{.address = fromJava(env, address), .data = fromJava(env, data)};
    const auto text = [env](jobjectArray texts, jsize index) {
        return fromJava(env, static_cast<jstring>(env->GetObjectArrayElement(texts, index)));
    };
    for (jsize i = 0; i < env->GetArrayLength(names); ++i)
        request.headers.emplace_back(text(names, i), text(values, i));
    host::Overlay::loadPage(number, request);
    return true;
}

JNIEXPORT void JNICALL Java_jp_co_corvex_gorvan_desktop_HostWindow_showPage(JNIEnv*, jobject, jint number,
                                                                            jboolean shown)
{
    host::Overlay::showPage(number, shown);
}

JNIEXPORT void JNICALL Java_jp_co_corvex_gorvan_desktop_HostWindow_removePage(JNIEnv*, jobject, jint number)
{
    host::Overlay::removePage(number);
}

} // extern "C"
