#pragma once

#include "game/core/net/XWHttpConnector.h"

#include <functional>
#include <string>

/// The purchases' way to the game server: one request, one reply, whatever happens. It isn't tried again
/// here, since only the purchase itself knows how far it has come.
class HttpConnectionPaymentAsync {
public:
    /// A longer answer is none.
    static constexpr size_t kLongestAnswer = 5'242'879;

    /// `id` is the one of the request. Without success the text is "{ error: code=…}", with the status, or
    /// below 0 when there was no answer that can be read.
    using Reply = std::function<void(int id, const std::string& text, bool success)>;
    /// The one in the text of a reply without success.
    static int errorCode(const std::string& text);

    /// The body is sent as it is. The reply comes on the frame thread.
    static void connect(int id, XWHttpConnector::Method method, const std::string& url,
                        const std::string& body, Reply reply);
};
