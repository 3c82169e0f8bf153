#pragma once

#include <functional>
#include <string>
#include <utility>
#include <vector>

/// Web pages that lie over the game. The caller numbers them, and the number names the page from then on.
namespace gorvanBase {

/// From the top left, in pixels of the window.
struct WebViewRect {
    int x = 0, y = 0, width = 0, height = 0;
};

/// How a page may sign in by itself. The first text says whether it shall.
struct tagGXWebViewAuthInfo {
    std::string flag, user, password;
};

/// A new page: its number, and two more that only the shell knows the meaning of.
struct WebViewSettings {
    int number = 0;
    int second = 0;
    int third = 0;
    bool isDesign = false; ///< the rectangle counts in points of the design area
    tagGXWebViewAuthInfo auth;
};

/// Names and values in the order in which they are sent.
using WebViewHeaders = std::vector<std::pair<std::string, std::string>>;

/// False when the shell refuses the page.
bool addWebView(const WebViewRect& rect, const std::string& url, const WebViewSettings& settings);
bool addWebViewWithHeader(const WebViewRect& rect, const std::string& url, const WebViewHeaders& headers,
                          const WebViewSettings& settings);
bool addWebViewWithData(const WebViewRect& rect, const std::string& url, const std::string& data,
                        const WebViewSettings& settings);
void removeWebView(int number);

void requestWebView(const std::string& url, int number, const tagGXWebViewAuthInfo& auth);
void requestWebViewWithHeader(const std::string& url, const WebViewHeaders& headers, int number,
                              const tagGXWebViewAuthInfo& auth);
void requestWebViewWithData(const std::string& url, const std::string& data, int number,
                            const tagGXWebViewAuthInfo& auth);
void reloadWebView(int number);
void executeJsInWebView(const std::string& script, int number);

void enableWebView(bool shown, int number);
void setRectWebView(const WebViewRect& rect, int number);
void setOrderWebView(int order, int number);
/// Whether the page can be pulled beyond its edges.
void bouncesWebView(bool bounces, int number);
void enableCache(bool enabled, int number);
void enableCookie(bool enabled, int number);
void clearCache(int number);
void clearCookie(int number);

/// What happens in the pages, told on the shell's thread. One callback of each kind serves all pages; the
/// last one set counts.
using ShouldStartLoad = std::function<bool(const std::string& url, int, int number)>;
/// Answers whether the page may load the address.
void setCallbackForWebViewShouldStartLoadWithRequest(ShouldStartLoad callback);
void setCallbackForWebViewDidFinishLoad(std::function<void(int number)> callback);
void setCallbackForWebViewDidFailLoadWithError(std::function<void(const std::string& error)> callback);

} // namespace gorvanBase
