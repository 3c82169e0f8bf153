/*
 * Converts texts between UTF-8 and Java's UTF-16 and carries out single calls into Java.
 * Constructing a ShellCall attaches the thread, opens a frame for local references and looks the
 * method up. Arguments are then added in the order of the signature, the call is run, and the
 * destructor closes the frame. A failed lookup leaves the method null, and then nothing is called.
 */
#include "framework/core/java/ShellCall.h"

#include "framework/core/codec/Utf8.h"
#include "framework/core/log/Log.h"

namespace {

constexpr char kPackage[] = "jp/co/corvex/gorvan/lib/";
constexpr char32_t kUnreadable = 0xfffd;

void appendUtf8(std::string& text, char32_t character)
{
    static constexpr unsigned char kLead[] = {0, 0xc0, 0xe0, 0xf0};
    // Number of bytes after the first. U+20AC needs 2: the first is 0xe0 | 0x2 = 0xe2, then 0x82
    // and 0xac carry six bits each.
    int more = character < 0x80 ? 0 : character < 0x800 ? 1 : character < 0x10000 ? 2 : 3;
    text += static_cast<char>(kLead[more] | character >> (6 * more));
    while (more-- > 0) {
        text += static_cast<char>(0x80 | ((character >> (6 * more)) & 0x3f));
    }
}

} // namespace

jstring toJava(JNIEnv* env, std::string_view text)
{
    std::u16string java;
    while (!text.empty()) {
        const std::optional<char32_t> whole = gorvanBase::m17n::takeCharacter(text);
        // Drops one byte when no character can be read, so that the loop moves on; U+FFFD takes
        // its place.
        if (!whole) text.remove_prefix(1);
        char32_t character = whole.value_or(kUnreadable);
        if (character >= 0x10000) {
            // U+1F600 becomes 0xd83d and 0xde00: the upper ten bits of 0xf600, then the lower ten.
            java += static_cast<char16_t>(0xd800 + ((character - 0x10000) >> 10));
            character = 0xdc00 + (character & 0x3ff);
        }
        java += static_cast<char16_t>(character);
    }
    return env->NewString(reinterpret_cast<const jchar*>(java.data()), static_cast<jsize>(java.size()));
}

std::string fromJava(JNIEnv* env, jstring text)
{
    std::string result;
    if (!text) return result;
    std::u16string java(env->GetStringLength(text), u'\0');
    env->GetStringRegion(text, 0, static_cast<jsize>(java.size()), reinterpret_cast<jchar*>(java.data()));
    for (size_t i = 0; i < java.size(); ++i) {
        char32_t character = java[i];
        bool paired =
            (character & 0xfc00) == 0xd800 && i + 1 < java.size() && (java[i + 1] & 0xfc00) == 0xdc00;
        if (paired)
            character = 0x10000 + ((character & 0x3ff) << 10) + (java[++i] & 0x3ff);
        else if ((character & 0xf800) == 0xd800)
            character = kUnreadable; // half a character, as a text that was cut by length ends with
        appendUtf8(result, character);
    }
    return result;
}

ShellCall::ShellCall(const char* className, const char* method, const char* signature) : name_(method)
{
    begin();
    if (!env_) return;
    const std::string name(className);
    class_ = env_->FindClass(name.starts_with("jp/") ? className : (kPackage + name).c_str());
    if (class_) method_ = env_->GetStaticMethodID(class_, method, signature);
    // A failed lookup leaves an exception pending, which has to be cleared before further JNI
    // calls.
    threw();
}

ShellCall::ShellCall(jobject object, const char* method, const char* signature)
    : object_(object), name_(method)
{
    begin();
    if (!env_ || !object) return;
    method_ = env_->GetMethodID(env_->GetObjectClass(object), method, signature);
    threw();
}

void ShellCall::begin()
{
    attachThread();
    env_ = GX_android_get_current_JNIEnv();
    constexpr jint kReferences = 16;
    // Without a frame there is nothing to pop, so env_ goes null and the destructor does nothing.
    if (env_ && env_->PushLocalFrame(kReferences) != 0) env_ = nullptr;
}

ShellCall::~ShellCall()
{
    // Ends the call's local references, its result among them, so a returned text must be
    // converted before this.
    if (env_) env_->PopLocalFrame(nullptr);
}

void ShellCall::add(std::string_view text)
{
    add(env_ ? static_cast<jobject>(toJava(env_, text)) : nullptr);
}

void ShellCall::add(const std::vector<std::string>& texts)
{
    if (!env_) return;
    jobjectArray array =
        env_->NewObjectArray(static_cast<jsize>(texts.size()), env_->FindClass("java/lang/String"), nullptr);
    for (size_t i = 0; i < texts.size(); ++i) {
        jstring text = toJava(env_, texts[i]);
        env_->SetObjectArrayElement(array, static_cast<jsize>(i), text);
        // Dropped at once because the frame promises room for only 16 references; the array keeps
        // the text alive.
        env_->DeleteLocalRef(text);
    }
    add(static_cast<jobject>(array));
}

bool ShellCall::threw()
{
    jthrowable problem = env_->ExceptionOccurred();
    if (!problem) return false;
    // Cleared first, since toString() can't be called while an exception is pending.
    env_->ExceptionClear();
    jmethodID toString = env_->GetMethodID(env_->GetObjectClass(problem), "toString", "()Ljava/lang/String;");
    auto text = static_cast<jstring>(env_->CallObjectMethod(problem, toString));
    GX_independence_log(kLogError, "Shell", "%s: %s", name_, fromJava(env_, text).c_str());
    return true;
}
