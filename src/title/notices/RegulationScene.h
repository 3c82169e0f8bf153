#pragma once

#include "game/ui/web/PageBoard.h"
#include "game/ui/web/WebPageScene.h"

/// The terms of use, the privacy policy and the rights of others, over the screen that opened it. The first
/// two are pages of the publisher.
class RegulationScene : public WebPageScene<RegulationScene> {
public:
    RegulationScene();
    ~RegulationScene() override;
    void initScene() override;
    bool backKey() override;

    /// Only the three pages themselves, so that nobody strays from here into the web.
    static bool mayLoad(const std::string& url);

private:
    enum Tab { kTerms, kPrivacy, kCopyright };
    static std::string urlOf(int tab);
    static bool isTab(const std::string& url);

    void willLoad(const std::string& url) override;
    void didLoad() override { board_->hideIndicatorAnimation(); }

    PageBoard* board_ = nullptr; // child
};
