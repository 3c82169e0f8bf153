#pragma once

#include "game/ui/button/MenuItemSpriteButton.h"
#include "game/ui/dialog/ModalLayer.h"
#include "home/main/HomeTopic.h"

/// The home screen's topics: buttons that slide in one after the other and out again, and popups that want to
/// be closed first.
///
///     Ref<MyPagePopup> topics = MyPagePopup::create();
///     topics->showPopup(this);
class MyPagePopup : public ModalLayer {
public:
    /// Where it stands in its parent, as z and as tag.
    static constexpr int kPlace = 9999;

    static engine::Ref<MyPagePopup> create() { return engine::make<MyPagePopup>(); }
    MyPagePopup();

    void showPopup(engine::Node* parent) { showPopup(parent, kPlace, kPlace); }
    void showPopup(engine::Node* parent, int z, int tag);

protected:
    bool init() override;

private:
    static constexpr int kPopupTag = 57; ///< of the layers that stay touchable while a popup is open

    void add(const HomeTopic& topic, float startDelay);
    engine::Ref<engine::Layer> makeButton(const HomeTopic& topic);
    engine::Ref<engine::Layer> makePopup(const HomeTopic& topic);
    void buttonCallback(const HomeTopic& topic, MenuItemSpriteButton* button);
    void closePopup(engine::Node* popup);
    void setButtonsTouchable(bool touchable);

    std::vector<engine::Weak<engine::Layer>> buttons_;
    int openPopups_ = 0;
};
