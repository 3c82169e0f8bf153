#include "framework/platform/SystemDispatchers.h"

#include "framework/core/java/ShellCall.h"
#include "framework/platform/GXFontLoader.h"

#include <array>

namespace gorvanBase {

namespace {

constexpr char kTakesText[] = "(Ljava/lang/String;)V";

std::function<void(int)> g_updateChecked;

} // namespace

void setStringToClipboard(const std::string& text)
{
    callShell("GXClipboardDispatcherNotify", "setStringToClipboard", kTakesText, text);
}

std::optional<std::string> getStringFromClipboard()
{
    return askShell<std::string>("GXClipboardDispatcherNotify", "getStringFromClipboard",
                                 "()Ljava/lang/String;");
}

std::optional<DrawSize> getDrawSize(const std::string& text, const std::string& font, float size, float limit)
{
    ShellCall call(
        "GXFontUtil", "getDrawSize",
        "(Ljava/lang/String;Ljava/lang/String;FF)Ljp/co/corvex/gorvan/lib/GXFontUtil$TextProperty;");
    call.add(text);
    call.add(GXFontLoader::getTypeface(font).value_or(font));
    call.add(size);
    call.add(limit);
    jobject property = nullptr;
    if (!call.run(property) || !property) return std::nullopt;

    JNIEnv* env = call.env();
    std::array<jint, 3> values;
    constexpr std::array kFields = {"m_width", "m_height", "m_stringLength"};
    for (size_t i = 0; i < values.size(); ++i) {
        const jfieldID field = env->GetFieldID(env->GetObjectClass(property), kFields[i], "I");
        env->ExceptionClear();
        if (!field) return std::nullopt;
        values[i] = env->GetIntField(property, field);
    }
    return DrawSize{static_cast<float>(values[0]), static_cast<float>(values[1]),
                    static_cast<unsigned>(values[2])};
}

void setDeviceSleep(bool allowed)
{
    callShell("GXSleepSettingDispatcherNotify", "setDeviceSleep", "(Z)V", allowed);
}

void setUserInteractionEnabled(bool enabled, int tag)
{
    callShell("GXTouchDispatcherNotify", "setUserInteractionEnabled", "(ZI)V", enabled, tag);
}

void checkUpdate(bool flag, int number, const std::string& text)
{
    callShell("GXUpdateDispatcherNotify", "checkUpdate", "(ZILjava/lang/String;)V", flag, number, text);
}

void setCallbackForCheckUpdate(std::function<void(int)> callback)
{
    g_updateChecked = std::move(callback);
}

void execUpdate(const std::string&, const std::string& storeAddress)
{
    callShell("GXUpdateDispatcherNotify", "execUpdate", kTakesText, storeAddress);
}

void execReview(const std::string&, const std::string& address)
{
    callShell("GXUpdateDispatcherNotify", "execReview", kTakesText, address);
}

void execUrlScheme(const std::string& address)
{
    callShell("GXUrlSchemeDispatcherNotify", "execUrlScheme", kTakesText, address);
}

void execOpenApplicationDetailsSettings()
{
    callShell("GXUrlSchemeDispatcherNotify", "execOpenApplicationDetailsSettings", "()V");
}

} // namespace gorvanBase

extern "C" JNIEXPORT void JNICALL
Java_jp_co_corvex_gorvan_lib_GXUpdate_nativeCallbackFuncForCheckUpdate(JNIEnv*, jclass, jint result)
{
    if (const auto checked = gorvanBase::g_updateChecked) checked(result); // held, as it may set another one
}
