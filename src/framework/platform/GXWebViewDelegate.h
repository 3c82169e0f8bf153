#pragma once

#include "engine/base/geometry.h"
#include "framework/platform/GXWebView.h"

#include <algorithm>
#include <map>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace gorvanBase {

/// Base of a screen T that shows web pages: closes those that are still open when the screen goes.
///
/// T has the static functions `callbackForWebViewShouldStartLoadWithRequest(url, int, int)`,
/// `callbackForWebViewDidFinishLoad(number)` and `callbackForWebViewDidFailLoadWithError(error)`.
template <class T>
class GXWebViewDelegate {
public:
    GXWebViewDelegate() = default;
    GXWebViewDelegate(const GXWebViewDelegate&) = delete;
    GXWebViewDelegate& operator=(const GXWebViewDelegate&) = delete;
    ~GXWebViewDelegate() { deleteAllWebView(); }

    /// Lets T hear what happens in the pages. To be called again when another screen has done so meanwhile.
    static void attach()
    {
        setCallbackForWebViewShouldStartLoadWithRequest(&T::callbackForWebViewShouldStartLoadWithRequest);
        setCallbackForWebViewDidFinishLoad(&T::callbackForWebViewDidFinishLoad);
        setCallbackForWebViewDidFailLoadWithError(&T::callbackForWebViewDidFailLoadWithError);
    }

    bool createWebView(const engine::Rect& rect, const std::string& url,
                       const std::map<std::string, std::string>& headers, const WebViewSettings& settings)
    {
        const WebViewRect whole{static_cast<int>(rect.x), static_cast<int>(rect.y),
                                static_cast<int>(rect.width), static_cast<int>(rect.height)};
        if (!addWebViewWithHeader(whole, url, {headers.begin(), headers.end()}, settings)) return false;
        webViews_.push_back(settings.number);
        return true;
    }

    /// Loads another address into an open page; nothing without headers.
    void requestWebView(const std::string& url, const std::map<std::string, std::string>& headers, int number,
                        const tagGXWebViewAuthInfo& auth)
    {
        if (!headers.empty()) requestWebViewWithHeader(url, {headers.begin(), headers.end()}, number, auth);
    }

    void deleteWebView(int number)
    {
        removeWebView(number);
        std::erase(webViews_, number);
    }

    void deleteAllWebView()
    {
        for (const int number : std::exchange(webViews_, {}))
            removeWebView(number);
    }

private:
    std::vector<int> webViews_;
};

/// Base of a screen T whose pages can call it by links: name://argument, or name:argument.
template <class T>
class GXWebViewNativeCallDelegate {
public:
    using NativeCall = bool (T::*)(const std::string& argument);

    /// The first function of a name stays.
    void setNativeCall(const std::string& name, NativeCall call) { calls_.emplace(name, call); }

    /// Answers whether the page may load the link: true for one that isn't a call.
    bool executeNativeCall(std::string_view url)
    {
        const auto found = calls_.find(takePart(url, ":/"));
        if (found == calls_.end()) return true;
        return (static_cast<T*>(this)->*found->second)(takePart(url, "/"));
    }

private:
    /// Up to the next of these signs. Those before it count for nothing.
    static std::string takePart(std::string_view& url, std::string_view signs)
    {
        url.remove_prefix(std::min(url.find_first_not_of(signs), url.size()));
        const std::string part(url.substr(0, url.find_first_of(signs)));
        url.remove_prefix(std::min(part.size() + 1, url.size()));
        return part;
    }

    std::map<std::string, NativeCall> calls_;
};

} // namespace gorvanBase
