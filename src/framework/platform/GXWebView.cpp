#include "framework/platform/GXWebView.h"

#include "engine/director/view.h"
#include "framework/core/java/ShellCall.h"

#include <algorithm>

namespace gorvanBase {

namespace {

constexpr char kClass[] = "GXWebViewDispatcherNotify";
constexpr char kTakesFlag[] = "(ZI)V";
constexpr char kTakesNumber[] = "(I)V";

ShouldStartLoad g_shouldStartLoad;
std::function<void(int)> g_didFinishLoad;
std::function<void(const std::string&)> g_didFailLoad;

/// From the design area to the window, where it lies in the middle and as large as it fits.
WebViewRect toWindow(const WebViewRect& rect)
{
    const engine::Size frame = engine::View::get().window();
    const engine::Size design = engine::View::kDesign;
    const float scale = std::min(frame.width / design.width, frame.height / design.height);
    const auto x = static_cast<float>(rect.x) * scale + (frame.width - design.width * scale) / 2;
    const auto y = static_cast<float>(rect.y) * scale + (frame.height - design.height * scale) / 2;
    return {static_cast<int>(x), static_cast<int>(y),
            static_cast<int>(static_cast<float>(rect.width) * scale),
            static_cast<int>(static_cast<float>(rect.height) * scale)};
}

void add(ShellCall& call, const tagGXWebViewAuthInfo& auth)
{
    call.add(!auth.flag.empty());
    call.add(auth.user);
    call.add(auth.password);
}

void add(ShellCall& call, const WebViewHeaders& headers)
{
    std::vector<std::string> names;
    std::vector<std::string> values;
    for (const auto& [name, value] : headers) {
        names.push_back(name);
        values.push_back(value);
    }
    call.add(names);
    call.add(values);
}

void add(ShellCall& call, const std::string& data)
{
    call.add(data);
}

template <typename... Content>
bool addPage(const char* signature, const WebViewRect& given, const std::string& url,
             const WebViewSettings& settings, const Content&... content)
{
    const WebViewRect rect = settings.isDesign ? toWindow(given) : given;
    ShellCall call(kClass, "addWebView", signature);
    for (const int number : {rect.x, rect.y, rect.width, rect.height})
        call.add(number);
    call.add(url);
    (add(call, content), ...);
    for (const int number : {settings.number, settings.second, settings.third})
        call.add(number);
    add(call, settings.auth);
    bool added = false;
    return call.run(added) && added;
}

template <typename... Content>
void request(const char* signature, const std::string& url, int number, const tagGXWebViewAuthInfo& auth,
             const Content&... content)
{
    ShellCall call(kClass, "requestWebView", signature);
    call.add(url);
    (add(call, content), ...);
    call.add(number);
    add(call, auth);
    std::nullptr_t nothing = nullptr;
    call.run(nothing);
}

} // namespace

bool addWebView(const WebViewRect& rect, const std::string& url, const WebViewSettings& settings)
{
    return addPage("(IIIILjava/lang/String;IIIZLjava/lang/String;Ljava/lang/String;)Z", rect, url, settings);
}

bool addWebViewWithHeader(const WebViewRect& rect, const std::string& url, const WebViewHeaders& headers,
                          const WebViewSettings& settings)
{
    return addPage("(IIIILjava/lang/String;[Ljava/lang/String;[Ljava/lang/String;IIIZLjava/lang/String;"
                   "Ljava/lang/String;)Z",
                   rect, url, settings, headers);
}

bool addWebViewWithData(const WebViewRect& rect, const std::string& url, const std::string& data,
                        const WebViewSettings& settings)
{
    return addPage("(IIIILjava/lang/String;Ljava/lang/String;IIIZLjava/lang/String;Ljava/lang/String;)Z",
                   rect, url, settings, data);
}

void removeWebView(int number)
{
    callShell(kClass, "removeWebView", kTakesNumber, number);
}

void requestWebView(const std::string& url, int number, const tagGXWebViewAuthInfo& auth)
{
    request("(Ljava/lang/String;IZLjava/lang/String;Ljava/lang/String;)V", url, number, auth);
}

void requestWebViewWithHeader(const std::string& url, const WebViewHeaders& headers, int number,
                              const tagGXWebViewAuthInfo& auth)
{
    request(
        "(Ljava/lang/String;[Ljava/lang/String;[Ljava/lang/String;IZLjava/lang/String;Ljava/lang/String;)V",
        url, number, auth, headers);
}

void requestWebViewWithData(const std::string& url, const std::string& data, int number,
                            const tagGXWebViewAuthInfo& auth)
{
    request("(Ljava/lang/String;Ljava/lang/String;IZLjava/lang/String;Ljava/lang/String;)V", url, number,
            auth, data);
}

void reloadWebView(int number)
{
    callShell(kClass, "reloadWebView", kTakesNumber, number);
}

void executeJsInWebView(const std::string& script, int number)
{
    callShell(kClass, "executeJsInWebView", "(Ljava/lang/String;I)V", script, number);
}

void enableWebView(bool shown, int number)
{
    callShell(kClass, "enableWebView", kTakesFlag, shown, number);
}

void setRectWebView(const WebViewRect& rect, int number)
{
    callShell(kClass, "setRectWebView", "(IIIII)V", rect.x, rect.y, rect.width, rect.height, number);
}

void setOrderWebView(int order, int number)
{
    callShell(kClass, "setOrderWebView", "(II)V", order, number);
}

void bouncesWebView(bool bounces, int number)
{
    callShell(kClass, "bouncesWebView", kTakesFlag, bounces, number);
}

void enableCache(bool enabled, int number)
{
    callShell(kClass, "enableCache", kTakesFlag, enabled, number);
}

void enableCookie(bool enabled, int number)
{
    callShell(kClass, "enableCookie", kTakesFlag, enabled, number);
}

void clearCache(int number)
{
    callShell(kClass, "clearCache", kTakesNumber, number);
}

void clearCookie(int number)
{
    callShell(kClass, "clearCookie", kTakesNumber, number);
}

void setCallbackForWebViewShouldStartLoadWithRequest(ShouldStartLoad callback)
{
    g_shouldStartLoad = std::move(callback);
}

void setCallbackForWebViewDidFinishLoad(std::function<void(int)> callback)
{
    g_didFinishLoad = std::move(callback);
}

void setCallbackForWebViewDidFailLoadWithError(std::function<void(const std::string&)> callback)
{
    g_didFailLoad = std::move(callback);
}

} // namespace gorvanBase

extern "C" {

/// True tells the shell that the game has dealt with the address and the page shan't load it.
JNIEXPORT jboolean JNICALL
Java_jp_co_corvex_gorvan_lib_GXWebView_nativeCallbackFuncForWebViewShouldStartLoadWithRequest(JNIEnv* env,
                                                                                              jclass,
                                                                                              jstring url,
                                                                                              jint number)
{
    return gorvanBase::g_shouldStartLoad && !gorvanBase::g_shouldStartLoad(fromJava(env, url), 0, number);
}

JNIEXPORT void JNICALL
Java_jp_co_corvex_gorvan_lib_GXWebView_nativeCallbackFuncForWebViewDidFinishLoad(JNIEnv*, jclass, jint number)
{
    if (gorvanBase::g_didFinishLoad) gorvanBase::g_didFinishLoad(number);
}

JNIEXPORT void JNICALL
Java_jp_co_corvex_gorvan_lib_GXWebView_nativeCallbackFuncForWebViewDidFailLoadWithError(JNIEnv* env, jclass,
                                                                                        jstring error)
{
    if (gorvanBase::g_didFailLoad) gorvanBase::g_didFailLoad(fromJava(env, error));
}

} // extern "C"
