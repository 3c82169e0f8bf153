/*
 * Passes attribution calls to a Java class through callShell(). Each method first looks for an
 * account in the settings and does nothing without one, so callers need no check of their own. No
 * state is kept here.
 */
#include "game/core/platform/Attribution.h"

#include "framework/core/java/ShellCall.h"
#include "game/core/settings/Deployment.h"

namespace {

constexpr const char* kShellClass = "GXAttributionHelper";

bool hasAccount()
{
    // The token alone decides; start() passes the secret on even when it's empty.
    return !Deployment::get().service("attribution_token").empty();
}

} // namespace

void Attribution::start()
{
    if (!hasAccount()) return;
    const Deployment& settings = Deployment::get();
    // The descriptor has to match the Java method: two strings in, nothing returned.
    callShell(kShellClass, "start", "(Ljava/lang/String;Ljava/lang/String;)V",
              settings.service("attribution_token"), settings.service("attribution_secret"));
}

void Attribution::pause()
{
    if (hasAccount()) callShell(kShellClass, "pause", "()V");
}

void Attribution::resume()
{
    if (hasAccount()) callShell(kShellClass, "resume", "()V");
}

void Attribution::trackEvent(std::string_view token)
{
    if (hasAccount()) callShell(kShellClass, "trackEvent", "(Ljava/lang/String;)V", token);
}

void Attribution::trackPurchase(std::string_view token, const Purchase& purchase)
{
    if (!hasAccount()) return;
    // The arguments follow the descriptor: a string, F for the float price, then three strings. A
    // change of type or order has to be made there and in Java too.
    callShell(kShellClass, "trackPurchase",
              "(Ljava/lang/String;FLjava/lang/String;Ljava/lang/String;Ljava/lang/String;)V", token,
              purchase.price, purchase.currency, purchase.transaction, purchase.product);
}

void Attribution::addSessionCallbackParameter(std::string_view name, std::string_view value)
{
    if (!hasAccount()) return;
    callShell(kShellClass, "addSessionCallbackParameter", "(Ljava/lang/String;Ljava/lang/String;)V", name,
              value);
}
