#pragma once

#include "game/core/net/HttpJsonloaderDelegate.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/ui/web/PageBoard.h"
#include "game/ui/web/WebPageScene.h"

/// The notices: what is important, the events, and what runs today. Their pages lead to screens of the game
/// and to the player's browser.
class InformationScene : public WebPageScene<InformationScene>,
                         public HttpJsonloaderDelegate<InformationScene> {
public:
    InformationScene();
    ~InformationScene() override;
    void initScene() override;
    bool backKey() override;

    /// Where a link of the pages leads.
    struct Target {
        const char* name;
        const char* screen; ///< null: nowhere
        int part = 0;       ///< with which the list of stages opens
        /// A tab's screen leaves none below, as when the tab is tapped.
        ScreenChange change = ScreenChange::Replace;
    };
    /// Null for a name that stands for nothing.
    static const Target* getTargetScene(std::string_view name);

private:
    void httpRefusedCallback(const Refusal& refusal) override;
    void showBoard(JSON::Value answer);
    void showAnimations();
    static std::string urlOf(int tab);
    void changeTab(int tab);

    void willLoad(const std::string& url) override;
    void didLoad() override { board_->hideIndicatorAnimation(); }

    PageBoard* board_ = nullptr; // child
};
