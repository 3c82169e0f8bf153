/*
 * Carries notification requests to the Java shell and brings its reports back to callbacks.
 * Requests go out through `callShell` or `askShell`; reports enter through the exported C
 * functions at the end, which turn Java strings into C++ ones and hand them to the single manager.
 * The callbacks for registration and for local notifications are used up by one report, while
 * those for remote messages and their errors stay until they are replaced.
 */
#include "framework/platform/GXNotificationManager.h"

#include "framework/core/java/ShellCall.h"

#include <utility>

namespace Notification {

namespace {

constexpr char kClass[] = "Notification/GXNotificationManagerHelper";
constexpr char kTakesText[] = "(Ljava/lang/String;)V";

} // namespace

GXNotificationManager& GXNotificationManager::getInstance()
{
    // Created on first use, which may be a request from the game or a report from the shell,
    // whichever comes first.
    static GXNotificationManager manager;
    return manager;
}

GXNotificationManager::GXNotificationManager()
{
    // Runs once, with the first `getInstance`. The answer isn't kept, so later requests go out
    // whatever it was.
    askShell<bool>(kClass, "initialize", "()Z");
}

void GXNotificationManager::registRemoteNotification(TextCallback registered, TextCallback failed)
{
    // Both callbacks are in place before the shell is asked, since its answer comes on another
    // thread and may arrive before this call returns. A new request replaces whatever an earlier
    // one left waiting.
    registered_ = std::move(registered);
    registrationFailed_ = std::move(failed);
    callShell(kClass, "registRemoteNotification", "()V");
}

void GXNotificationManager::setCallbackForReceiveRemoteNotification(TextCallback callback)
{
    remote_ = std::move(callback);
}

void GXNotificationManager::setCallbackForReceiveRemoteNotificationError(TextCallback callback)
{
    remoteError_ = std::move(callback);
}

void GXNotificationManager::setCallbackForReceiveLocalNotification(LocalCallback callback)
{
    local_ = std::move(callback);
}

void GXNotificationManager::registLocalNotification(int64_t fireTime, const std::string& key,
                                                    const std::string& message, const std::string& first,
                                                    const std::string& second, int64_t number)
{
    // The signature lists the arguments in order: J for the time, four strings, J for the number.
    // A change to one side needs the same change to the other and to the Java method.
    callShell(kClass, "registLocalNotification",
              "(JLjava/lang/String;Ljava/lang/String;Ljava/lang/String;Ljava/lang/String;J)V", fireTime, key,
              message, first, second, number);
}

void GXNotificationManager::cancelLocalNotification(const std::string& key)
{
    callShell(kClass, "cancelLocalNotification", kTakesText, key);
}

void GXNotificationManager::createAndroidNotificationChannel(const std::string& id, const std::string& name,
                                                             int importance, bool flag)
{
    callShell(kClass, "createNotificationChannel", "(Ljava/lang/String;Ljava/lang/String;IZ)V", id, name,
              importance, flag);
}

void GXNotificationManager::deleteAndroidNotificationChannel(const std::string& id)
{
    callShell(kClass, "deleteNotificationChannel", kTakesText, id);
}

bool GXNotificationManager::isAndroidAutoInitEnabled() const
{
    // False also stands for a shell that gave no answer.
    return askShell<bool>(kClass, "isAutoInitEnabled", "()Z").value_or(false);
}

void GXNotificationManager::setAndroidAutoInitEnabled(bool enabled)
{
    callShell(kClass, "setAutoInitEnabled", "(Z)V", enabled);
}

void GXNotificationManager::receiveRegisterForRemoteNotification(const std::string& token)
{
    // The exchange empties the member before the call, so a second report finds nothing to run,
    // and the callback may itself register again without its new callbacks being wiped afterwards.
    // `registrationFailed_` isn't touched here and waits on until an error or the next request.
    if (const TextCallback callback = std::exchange(registered_, nullptr)) callback(token);
}

void GXNotificationManager::receiveRegisterForRemoteNotificationError(const std::string& error)
{
    if (const TextCallback callback = std::exchange(registrationFailed_, nullptr)) callback(error);
}

void GXNotificationManager::receiveRemoteNotification(const std::string& payload)
{
    // Called in place and kept, so one callback serves message after message. With none set, the
    // message is dropped, not stored for later.
    if (remote_) remote_(payload);
}

void GXNotificationManager::receiveRemoteNotificationError(const std::string& error)
{
    if (remoteError_) remoteError_(error);
}

void GXNotificationManager::receiveLocalNotification(const std::string& key, const std::string& message)
{
    // Emptied first, so that the callback can set its successor from inside; a notification that
    // comes while none is set is lost.
    if (const LocalCallback callback = std::exchange(local_, nullptr)) callback(key, message);
}

} // namespace Notification

extern "C" {

using Notification::GXNotificationManager;

// Java finds these functions by name, which spells out package, class and method. Renaming either
// side breaks the link, and that shows only when Java makes the call.
JNIEXPORT void JNICALL
Java_jp_co_corvex_gorvan_lib_Notification_GXNotificationManagerHelper_nativeCallbackFuncForReceiveRegistRemoteNotification(
    JNIEnv* env, jclass, jstring token)
{
    GXNotificationManager::getInstance().receiveRegisterForRemoteNotification(fromJava(env, token));
}

JNIEXPORT void JNICALL
Java_jp_co_corvex_gorvan_lib_Notification_GXNotificationManagerHelper_nativeCallbackFuncForReceiveRegistRemoteNotificationError(
    JNIEnv* env, jclass, jstring error)
{
    GXNotificationManager::getInstance().receiveRegisterForRemoteNotificationError(fromJava(env, error));
}

JNIEXPORT void JNICALL
Java_jp_co_corvex_gorvan_lib_Notification_GXNotificationManagerHelper_nativeCallbackFuncForReceiveRemoteNotification(
    JNIEnv* env, jclass, jstring payload)
{
    GXNotificationManager::getInstance().receiveRemoteNotification(fromJava(env, payload));
}

JNIEXPORT void JNICALL
Java_jp_co_corvex_gorvan_lib_Notification_GXNotificationManagerHelper_nativeCallbackFuncForReceiveRemoteNotificationError(
    JNIEnv* env, jclass, jstring error)
{
    GXNotificationManager::getInstance().receiveRemoteNotificationError(fromJava(env, error));
}

JNIEXPORT void JNICALL
Java_jp_co_corvex_gorvan_lib_Notification_GXNotificationManagerHelper_nativeCallbackFuncForReceiveLocalNotification(
    JNIEnv* env, jclass, jstring key, jstring message)
{
    GXNotificationManager::getInstance().receiveLocalNotification(fromJava(env, key), fromJava(env, message));
}

} // extern "C"
