#pragma once

#include "framework/core/Result.h"

#include <string>

namespace gorvanBase::Social::Twitter {

/// What the shell reports, on its own thread.
class GXTwitterListener {
public:
    struct Problem {
        std::string message;
        int code = 0;
        int httpStatus = 0;
        std::string detail;
        bool flag = false;
        /// The player must sign in again.
        bool isAuthorizationError = false;
    };

    virtual ~GXTwitterListener() = default;
    virtual void gotOAuthRequestToken(const std::string& token, const std::string& secret,
                                      const std::string& address)
    {
    }
    virtual void gotOAuthVerifier(const std::string& verifier) {}
    virtual void closedAuthorizeURL(int first, int second) {}
    virtual void gotOAuthAccessToken(const std::string& token, const std::string& secret) {}
    virtual void updatedStatus(int first, int second) {}
    virtual void updatedStatusWithMedia(int first, int second) {}
    virtual void failed(const Problem& problem) {}
};

/// Short messages to the player's followers, sent through the shell. Nothing happens before `initialize`.
class GXTwitter {
public:
    /// A second call changes nothing.
    static GXResult initialize();
    static void dispose();
    /// Isn't kept alive.
    static void setListener(GXTwitterListener* listener);

    /// Whether the player has signed in.
    static bool isAvailable();
    static void setConsumerKey(const std::string& key, const std::string& secret);
    static void getOAuthRequestToken(const std::string& callback);
    static void openAuthorizeURL(const std::string& address);
    static std::string getVerifier();
    static void getOAuthAccessToken(const std::string& token, const std::string& secret,
                                    const std::string& verifier);
    static void setAccessToken(const std::string& token, const std::string& secret);
    static void refreshAuthorization();

    /// Fails for an empty text, and before `initialize`.
    static GXResult statusUpdate(const std::string& text);
    static GXResult statusUpdateWithMedia(const std::string& text, const std::string& mediaPath);
};

} // namespace gorvanBase::Social::Twitter
