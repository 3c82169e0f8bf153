#pragma once

#include "engine/sprite/sprite.h"
#include "game/ui/bar/CustomFilterLayer.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"

/// The bar above the global footer: the way back, which the back key takes too, an option of the screen on
/// the right, and a line of advice that scrolls by.
///
///     Ref<BottomNavibarLayer> foot = BottomNavibarLayer::create();
///     foot->showBackGround();
///     foot->showBackButton(bind(this, &PresentScene::leave));
///     foot->showMarquee("menu", "present");
///     addChild(foot, 1, kFootTag);
///
/// Lists of units are sorted and filtered from here: beside their option button lies the dial of the player's
/// own filters.
class BottomNavibarLayer : public engine::Layer {
public:
    static constexpr const char* MARQUEE_BG_IMAGE = "cmn_bg_marquee.png";
    static constexpr const char* BACK_BUTTON_IMAGE = "cmn_btn_back.png";

    static engine::Ref<BottomNavibarLayer> create() { return engine::make<BottomNavibarLayer>(); }
    /// Of the bar's ground.
    static engine::Size getSize();
    /// The free room below a list's last row that lets it come out from behind the bar. `listFoot` is the
    /// height at which the list ends.
    static int roomBelowRows(float listFoot);

    /// A picture for the bar's ground, or for a higher one in its place. What scrolls by behind it takes no
    /// taps there.
    static engine::Ref<engine::Sprite> createGround(const std::string& picture);

    // Each takes the place of what was shown before. `tag` is the button's.
    void showBackGround();
    void removeBackGround() { removeChild(kGroundTag); }
    void showBackButton(const engine::Callback& tapped, int tag = engine::kNoTag);
    void showOptionButton(const std::string& picture, const engine::Callback& tapped,
                          int tag = engine::kNoTag);
    /// For a button that says what it will do next. It stays the same button, so it can be tapped on and on.
    void changeOptionPicture(const std::string& picture);
    void removeOptionButton() { removeChild(kOptionTag); }

    void setBackButtonEnable(bool enable) { setEnabled(kBackTag, enable); }
    void setOptionButtonEnable(bool enable) { setEnabled(kOptionTag, enable); }
    void setTouchEnabledMenu(bool enable);

    // The dial

    /// What the dial filters: `chosen` hears of each choice, as `CustomFilterLayer` tells it. `sceneTag` says
    /// whose choice of filter it is.
    struct Filtered {
        engine::Callback chosen;
        int sceneTag = 0;
    };
    /// An option button with the dial beside it, while the player has filters switched on. Nothing close to
    /// the button falls through to the list.
    void showOptionButton(const engine::Ref<engine::Sprite>& picture, const engine::Callback& tapped,
                          const Filtered& filtered);
    /// Some lists of team editing have none: there it would only be in the way.
    static bool hasDial(int sceneTag) { return sceneTag != 3 && sceneTag != 4; }
    /// Null while it isn't shown.
    CustomFilterLayer* getCustomFilterLayer() const { return child<CustomFilterLayer>(kDialTag); }
    void removeCustomFilterLayer() { removeChild(kDialTag); }
    /// The player's filters have changed.
    void refreshCustomFilterLayer();

    /// Which filter the dial shows when it opens next: one of the player's, by its place, or one of these.
    static constexpr int kStoredFilter = -2;
    static constexpr int kLastFilter = -1;
    int getIconIndex() const { return iconIndex_; }
    void setIconIndex(int index) { iconIndex_ = index; }
    /// The player has used the dial. It shows so when it opens next, with the list as it now is.
    void filterChosen(bool isOn) { openEffect_ = isOn ? OpenEffect::SwitchedOn : OpenEffect::SwitchedOff; }

    // The line of advice

    /// The text of that name in "navigation_text_GROUP.json"; without a name there's no line.
    void showMarquee(const std::string& group, const std::string& name);
    void showMarqueeText(const std::string& text);
    void removeMarquee() { removeChild(kMarqueeTag); }
    /// Lowers the bar's ground where there is no line.
    void downMarquee();
    /// Up to the option button, where there is one.
    float marqueeAreaWidth() const;

    bool backKey() override;

private:
    enum Tag { kGroundTag = 0, kBackTag = 1, kOptionTag = 2, kMarqueeTag = 3, kDialTag = 4 };

    enum class OpenEffect { None, SwitchedOn, SwitchedOff };

    void setEnabled(int tag, bool enable);
    engine::Ref<MenuSpriteButtonKemo> makeOptionMenu(const engine::Ref<engine::Sprite>& picture,
                                                     const engine::Callback& tapped, int tag);
    void showCustomFilterLayer();
    void playOpenEffect(CustomFilterLayer& dial);
    void restoreFilter(CustomFilterLayer& dial);

    engine::Callback back_;
    engine::Ref<MenuItemSpriteButton> backButton_;
    engine::Weak<MenuItemSpriteButton> optionButton_;
    Filtered filtered_;
    engine::Rect optionArea_; ///< where the option button is
    int iconIndex_ = kStoredFilter;
    OpenEffect openEffect_ = OpenEffect::None;
};
