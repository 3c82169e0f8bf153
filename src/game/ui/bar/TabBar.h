#pragma once

#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/label/KemoLabelTTF.h"

#include <functional>
#include <string>
#include <vector>

/// Tabs of which one is chosen. It tells when the player chooses another:
///
///     addChild(TabBar::create({{"tab_list_on.png", "tab_list_off.png", {80, 392}},
///                              {"tab_search_on.png", "tab_search_off.png", {240, 392}}},
///                             0, [this](int tab) { showPage(tab); }));
///
/// The function may hold the bar's parent: it's called by the bar alone.
class TabBar : public MenuSpriteButtonKemo {
public:
    struct Tab {
        std::string on, off; ///< its pictures
        engine::Point place; ///< of its middle
        std::string caption{};
    };
    /// How captions are written.
    struct Captions {
        FontDefinition looks{.font = "TT_NewCezanne-B"};
        engine::Colour offColour{153, 153, 153};
    };
    using Chosen = std::function<void(int tab)>;

    static engine::Ref<TabBar> create(const std::vector<Tab>& tabs, int chosen, const Chosen& changed);
    static engine::Ref<TabBar> create(const std::vector<Tab>& tabs, int chosen, const Chosen& changed,
                                      const Captions& captions);

    int chosen() const { return chosen_; }
    /// Tells nobody.
    void choose(int tab);
    /// A badge with the number on the tab's upper right corner; none for 0.
    void setCount(int tab, int32_t count);

private:
    void tap(int tab);

    std::vector<engine::MenuItem*> items_; // children
    int chosen_ = 0;
    Chosen changed_;
};
