#pragma once

#include "engine/base/callback.h"
#include "engine/director/director.h"
#include "engine/director/view.h"
#include "game/core/screen/GXScene.h"
#include "game/ui/web/KemoWebViewNativeCallDelegate.h"

/// Who asks for a page. The login goes to the game's own server alone: whoever has it is the player.
std::map<std::string, std::string> pageHeaders(const std::string& url);
/// For a page that couldn't be loaded. Calls back when the player has read it.
void tellOfBrokenPage(engine::Node* screen, const engine::Callback& read);

/// Base of a screen T that shows one web page:
///
///     class RulesScene : public WebPageScene<RulesScene> {
///         void initScene() override
///         {
///             openPage({0, 80, 320, 315}, GameData::getInstance().toAppUrl("/rules"));
///         }
///     };
///
/// The page lies over everything that the game draws, hides while another screen covers this one, and goes
/// with it. Its shell speaks on a thread of its own, so the screen hears of it in the next frame; only
/// `mayLoad` answers at once, from the address alone.
template <class T>
class WebPageScene : public gorvanBase::GXScene<T>,
                     public gorvanBase::GXWebViewDelegate<T>,
                     public KemoWebViewNativeCallDelegate<T> {
public:
    /// Whether the page may go to an address. Commands to the game are none.
    static bool mayLoad(const std::string& url) { return url.starts_with("http"); }

    static bool callbackForWebViewShouldStartLoadWithRequest(const std::string& url, int, int)
    {
        tell([url](WebPageScene& screen) { screen.willLoad(url); });
        return T::mayLoad(url);
    }
    static void callbackForWebViewDidFinishLoad(int)
    {
        tell([](WebPageScene& screen) { screen.didLoad(); });
    }
    static void callbackForWebViewDidFailLoadWithError(const std::string&)
    {
        tell([](WebPageScene& screen) { screen.didFail(); });
    }

    void onEnter() override
    {
        if (number_ == 0) return;
        this->attach();
        gorvanBase::enableWebView(true, number_);
    }
    void onExit() override
    {
        if (number_ != 0) gorvanBase::enableWebView(false, number_);
    }

protected:
    /// `place` is in points of the screen.
    void openPage(const engine::Rect& place, const std::string& url)
    {
        static int sLastNumber = 0;
        number_ = ++sLastNumber; // the next screen opens its page before this one's is gone
        this->attach();
        const engine::Rect fromTop{place.x, engine::View::kDesign.height - place.y - place.height,
                                   place.width, place.height};
        this->createWebView(fromTop, url, pageHeaders(url), {.number = number_, .isDesign = true});
        gorvanBase::clearCache(number_);
        gorvanBase::enableCache(false, number_);
    }
    void loadPage(const std::string& url) { this->requestWebView(url, pageHeaders(url), number_, {}); }

    /// The player or the page wants to go there. Links that are commands run here.
    virtual void willLoad(const std::string& url) { this->executeNativeCall(url); }
    virtual void didLoad() {}
    virtual void didFail()
    {
        gorvanBase::enableWebView(false, number_); // it would lie over the dialog
        tellOfBrokenPage(this, engine::bind(this, [] { gorvanBase::GXScene<T>::popScene(); }));
    }

private:
    template <class F>
    static void tell(F what)
    {
        engine::Director::get().post([what] {
            T* screen = T::thisInstance();
            // Without a page of its own it hears the one of a screen that has gone.
            if (screen && screen->isSceneLive() && screen->number_ != 0) what(*screen);
        });
    }

    int number_ = 0;
};
