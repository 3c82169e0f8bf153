#pragma once

#include "engine/scene/layer.h"
#include "game/ui/bar/TabBar.h"

/// What surrounds a web page with three tabs: a header, the tabs, and an OK button below the page.
class PageBoard : public engine::Layer {
public:
    /// Where the page lies between them.
    static constexpr engine::Rect kPage{0, 80, 320, 315};

    struct Looks {
        std::string header;
        /// "info_btn_event": with "_current" for the open tab
        std::vector<std::string> tabs;
        int open = 0;
    };
    PageBoard(const Looks& looks, const TabBar::Chosen& chosen, const engine::Callback& closed);

    /// A sign that a page is on its way. Until it's there no tab can be chosen.
    void showIndicatorAnimation();
    void hideIndicatorAnimation();

private:
    enum Tag { kIndicatorTag = 1 };

    TabBar* tabs_ = nullptr; // child
};
