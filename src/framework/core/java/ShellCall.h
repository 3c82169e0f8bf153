#pragma once

#include "framework/core/java/JavaVm.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

/// Java texts are UTF-16; everything on this side is UTF-8. A null text is empty here.
jstring toJava(JNIEnv* env, std::string_view text);
std::string fromJava(JNIEnv* env, jstring text);

/// One call of a static method of a shell class, or of a method of an object, with the Java references that
/// it needs for so long. Attaches the calling thread. callShell() below is how it's used.
class ShellCall {
public:
    /// `className` without the package that all of them share; a name with another one begins with "jp/".
    ShellCall(const char* className, const char* method, const char* signature);
    /// `object` is a global reference; with null nothing is called.
    ShellCall(jobject object, const char* method, const char* signature);
    ~ShellCall();
    ShellCall(const ShellCall&) = delete;
    ShellCall& operator=(const ShellCall&) = delete;

    /// Whether the shell has the method.
    explicit operator bool() const { return method_; }

    void add(bool value) { arguments_.push_back({.z = value}); }
    void add(int32_t value) { arguments_.push_back({.i = value}); }
    void add(int64_t value) { arguments_.push_back({.j = value}); }
    void add(float value) { arguments_.push_back({.f = value}); }
    void add(jobject value) { arguments_.push_back({.l = value}); }
    void add(std::string_view text);
    void add(const char* text) { add(std::string_view(text)); }
    void add(const std::string& text) { add(std::string_view(text)); }
    void add(const std::vector<std::string>& texts);

    /// Calls the method; false when it threw, which is logged.
    template <typename Result>
    bool run(Result& result)
    {
        if (!method_) return false;
        const jvalue* arguments = arguments_.data();
        if constexpr (std::is_same_v<Result, std::nullptr_t>) {
            object_ ? env_->CallVoidMethodA(object_, method_, arguments)
                    : env_->CallStaticVoidMethodA(class_, method_, arguments);
        } else if constexpr (std::is_same_v<Result, bool>) {
            result = object_ ? env_->CallBooleanMethodA(object_, method_, arguments)
                             : env_->CallStaticBooleanMethodA(class_, method_, arguments);
        } else if constexpr (std::is_same_v<Result, int32_t>) {
            result = object_ ? env_->CallIntMethodA(object_, method_, arguments)
                             : env_->CallStaticIntMethodA(class_, method_, arguments);
        } else if constexpr (std::is_same_v<Result, int64_t>) {
            result = object_ ? env_->CallLongMethodA(object_, method_, arguments)
                             : env_->CallStaticLongMethodA(class_, method_, arguments);
        } else if constexpr (std::is_same_v<Result, float>) {
            result = object_ ? env_->CallFloatMethodA(object_, method_, arguments)
                             : env_->CallStaticFloatMethodA(class_, method_, arguments);
        } else {
            static_assert(std::is_same_v<Result, jobject>);
            result = object_ ? env_->CallObjectMethodA(object_, method_, arguments)
                             : env_->CallStaticObjectMethodA(class_, method_, arguments);
        }
        return !threw();
    }

    JNIEnv* env() const { return env_; }

private:
    /// For the references of one call.
    void begin();
    bool threw();

    JNIEnv* env_ = nullptr;
    jclass class_ = nullptr;
    jobject object_ = nullptr;
    jmethodID method_ = nullptr;
    const char* name_;
    std::vector<jvalue> arguments_;
};

/// Calls a static method of the shell:
///
///     callShell("CXToastManager", "showMessage", "(Ljava/lang/String;II)V", text, 0, 1);
///
/// or, with an object in the place of the class's name, one of its methods. False when the shell lacks the
/// method or it threw.
template <typename Target, typename... Arguments>
bool callShell(Target target, const char* method, const char* signature, const Arguments&... arguments)
{
    ShellCall call(target, method, signature);
    (call.add(arguments), ...);
    std::nullptr_t nothing = nullptr;
    return call.run(nothing);
}

/// The same for a method with an answer (bool, int32_t, int64_t, float or std::string):
///
///     int rate = askShell<int>("GXJNIHelper", "getAudioSampleRate", "()I").value_or(-1);
///
/// Nothing when the shell lacks the method, it threw, or its text is null.
template <typename Result, typename Target, typename... Arguments>
std::optional<Result> askShell(Target target, const char* method, const char* signature,
                               const Arguments&... arguments)
{
    ShellCall call(target, method, signature);
    (call.add(arguments), ...);
    if constexpr (std::is_same_v<Result, std::string>) {
        jobject text = nullptr;
        if (!call.run(text) || !text) return std::nullopt;
        return fromJava(call.env(), static_cast<jstring>(text));
    } else {
        Result result{};
        return call.run(result) ? std::optional(result) : std::nullopt;
    }
}
