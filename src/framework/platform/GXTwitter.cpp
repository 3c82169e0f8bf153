/*
 * Carries sign-in and posting requests to the Java shell and its reports back to one listener.
 * Requests pass through `tell`, which drops them until `initialize` has succeeded. Signing in goes
 * step by step: consumer key, request token, authorize page, verifier, access token, with the
 * listener's reports supplying what the next step needs. Nothing here links the steps: the
 * listener has to pass the access token on to `setAccessToken` itself, and only that makes
 * `isAvailable` true.
 */
#include "framework/platform/GXTwitter.h"

#include "framework/core/java/ShellCall.h"

#include <algorithm>
#include <array>

namespace gorvanBase::Social::Twitter {

namespace {

constexpr char kClass[] = "GXTwitterHelper";
constexpr char kTakesText[] = "(Ljava/lang/String;)V";
constexpr char kTakesTwoTexts[] = "(Ljava/lang/String;Ljava/lang/String;)V";

bool g_initialized = false;
bool g_hasAccess = false;
GXTwitterListener* g_listener = nullptr;

// Gives no sign when it drops a request, so methods that return a result test `g_initialized`
// themselves.
template <typename... Texts>
void tell(const char* method, const char* signature, const Texts&... texts)
{
    if (g_initialized) callShell(kClass, method, signature, texts...);
}

bool isAuthorizationError(int code, int httpStatus, const std::string& detail)
{
    constexpr std::array kSigns = {"No authentication", "Authentication Challenge",
                                   "Received authentication"};
    const auto stands = [&detail](const char* sign) { return detail.find(sign) != std::string::npos; };
    // Both numbers must be -1 and the detail must hold one of the phrases, in the same upper and
    // lower case. With -1, -1 and "No authentication challenges found" this is true; with an HTTP
    // status of 401 and the same text it is false.
    return code == -1 && httpStatus == -1 && std::ranges::any_of(kSigns, stands);
}

} // namespace

GXResult GXTwitter::initialize()
{
    // The flag stays false after a refusal or a missing answer, so a later call asks the shell
    // again; after a success the shell isn't asked twice.
    if (!g_initialized) g_initialized = askShell<bool>(kClass, "initialize", "()Z").value_or(false);
    return g_initialized ? GX_OK : GX_FAILED;
}

void GXTwitter::dispose()
{
    // Must come before the flag is cleared, or `tell` would drop it and the shell would never hear
    // of the end.
    tell("finalization", "()V");
    g_initialized = false;
    g_hasAccess = false;
    // The listener is forgotten too, so after a new `initialize` it has to be set again.
    g_listener = nullptr;
}

void GXTwitter::setListener(GXTwitterListener* listener)
{
    g_listener = listener;
}

bool GXTwitter::isAvailable()
{
    return g_hasAccess;
}

void GXTwitter::setConsumerKey(const std::string& key, const std::string& secret)
{
    tell("setConsumerKey", kTakesTwoTexts, key, secret);
}

void GXTwitter::getOAuthRequestToken(const std::string& callback)
{
    tell("getOAuthRequestToken", kTakesText, callback);
}

void GXTwitter::openAuthorizeURL(const std::string& address)
{
    tell("openAuthorizeURL", kTakesText, address);
}

std::string GXTwitter::getVerifier()
{
    // Needs its own test, as `tell` returns nothing. An empty text means not initialized, no
    // answer, or an empty verifier.
    if (!g_initialized) return {};
    return askShell<std::string>(kClass, "getVerifier", "()Ljava/lang/String;").value_or("");
}

void GXTwitter::getOAuthAccessToken(const std::string& token, const std::string& secret,
                                    const std::string& verifier)
{
    tell("getOAuthAccessToken", "(Ljava/lang/String;Ljava/lang/String;Ljava/lang/String;)V", token, secret,
         verifier);
}

void GXTwitter::setAccessToken(const std::string& token, const std::string& secret)
{
    // Looks only at whether both texts are there; no server is asked. An empty token or secret
    // takes access away again, and the shell is still told, so both sides get the same pair.
    g_hasAccess = g_initialized && !token.empty() && !secret.empty();
    tell("setAccessToken", kTakesTwoTexts, token, secret);
}

void GXTwitter::refreshAuthorization()
{
    tell("refreshAuthorization", "()V");
}

GXResult GXTwitter::statusUpdate(const std::string& text)
{
    // Tested here because `tell` would drop the request silently and the caller would still get
    // GX_OK.
    if (!g_initialized || text.empty()) return GX_FAILED;
    tell("updateStatus", kTakesText, text);
    // The text has been passed on, not yet posted; the outcome is reported to the listener later.
    return GX_OK;
}

GXResult GXTwitter::statusUpdateWithMedia(const std::string& text, const std::string& mediaPath)
{
    // Both are required: a post without a picture has to go through `statusUpdate`. Whether the
    // file exists isn't checked.
    if (!g_initialized || text.empty() || mediaPath.empty()) return GX_FAILED;
    tell("updateStatusWithMedia", kTakesTwoTexts, text, mediaPath);
    return GX_OK;
}

} // namespace gorvanBase::Social::Twitter

extern "C" {

using namespace gorvanBase::Social::Twitter;

// The exported functions run on the shell's thread, and so does the listener's code that they
// call. Without a listener the report is lost, and its strings aren't converted.
JNIEXPORT void JNICALL Java_jp_co_corvex_gorvan_lib_GXTwitterHelper_nativegotOAuthRequestToken(
    JNIEnv* env, jclass, jstring token, jstring secret, jstring address)
{
    if (g_listener)
        g_listener->gotOAuthRequestToken(fromJava(env, token), fromJava(env, secret), fromJava(env, address));
}

JNIEXPORT void JNICALL Java_jp_co_corvex_gorvan_lib_GXTwitterHelper_nativegotOAuthVerifier(JNIEnv* env,
                                                                                           jclass,
                                                                                           jstring verifier)
{
    if (g_listener) g_listener->gotOAuthVerifier(fromJava(env, verifier));
}

JNIEXPORT void JNICALL Java_jp_co_corvex_gorvan_lib_GXTwitterHelper_nativecloseAuthorizeURL(JNIEnv*, jclass,
                                                                                            jint first,
                                                                                            jint second)
{
    // The two numbers go through unchanged, with no meaning given to them here; the same holds for
    // the two status reports below.
    if (g_listener) g_listener->closedAuthorizeURL(first, second);
}

JNIEXPORT void JNICALL Java_jp_co_corvex_gorvan_lib_GXTwitterHelper_nativegotOAuthAccessToken(JNIEnv* env,
                                                                                              jclass,
                                                                                              jstring token,
                                                                                              jstring secret)
{
    if (g_listener) g_listener->gotOAuthAccessToken(fromJava(env, token), fromJava(env, secret));
}

JNIEXPORT void JNICALL Java_jp_co_corvex_gorvan_lib_GXTwitterHelper_nativeupdatedStatus(JNIEnv*, jclass,
                                                                                        jint first,
                                                                                        jint second)
{
    if (g_listener) g_listener->updatedStatus(first, second);
}

JNIEXPORT void JNICALL Java_jp_co_corvex_gorvan_lib_GXTwitterHelper_nativeupdatedStatusWithMedia(JNIEnv*,
                                                                                                 jclass,
                                                                                                 jint first,
                                                                                                 jint second)
{
    if (g_listener) g_listener->updatedStatusWithMedia(first, second);
}

JNIEXPORT void JNICALL Java_jp_co_corvex_gorvan_lib_GXTwitterHelper_nativeonException(
    JNIEnv* env, jclass, jstring message, jint code, jint httpStatus, jstring detailText, jint flag)
{
    if (!g_listener) return;
    const std::string detail = fromJava(env, detailText);
    // The values fill `Problem` by position, so their order has to follow its fields. `detail` was
    // converted beforehand because it is used twice, as a field and in the authorization test.
    g_listener->failed({fromJava(env, message), code, httpStatus, detail, flag == 1,
                        isAuthorizationError(code, httpStatus, detail)});
}

} // extern "C"
