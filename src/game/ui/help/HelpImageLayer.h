#pragma once

#include "game/ui/dialog/ModalLayer.h"

/// A page of the help as one large picture. It grows out of the middle of the screen, and the screen waits
/// until it's closed:
///
///     HelpImageLayer::create(HelpImageLayer::kFrogPool)->showHelp(this);
///
/// At a first visit the button that closes it can come some seconds later.
class HelpImageLayer : public ModalLayer {
public:
    static constexpr const char* kAbilityHelpUnitLimit = "ability_help_0001.png";
    static constexpr const char* kAbilityHelpDeckEdit = "ability_help_0002.png";
    static constexpr const char* kAbilityHelpStageList = "ability_help_0003.png";
    static constexpr const char* kBonusGasha = "zov_gasha_help_bonus.png";
    static constexpr const char* kBonusSSRGasha = "zov_gasha_help_ssrelected.png";
    static constexpr const char* kBonusTrialGasha = "gasha_help_select.png";
    static constexpr const char* kBonusTrialNarrowGasha = "gasha_help_select_compensation.png";
    static constexpr const char* kBonusPickUpUnitGasha = "zov_gasha_help_pickup.png";
    static constexpr const char* kBonusSSRPickUpUnitGasha = "zov_gasha_help_pickup_ssr.png";
    static constexpr const char* kBonusPaymentPackGasha = "zov_gasha_help_bonusitem_10.png";
    static constexpr const char* kBlueStampExchange = "help_qst_4_bluestamp.png";
    static constexpr const char* kTimeAttackExchange = "timeattack_exchange_help.png";
    static constexpr const char* kBeginnersGasha = "gasha_help_omake.png";
    static constexpr const char* kTowerBattle = "help_towerbattle.png";
    static constexpr const char* kRequiemTowerBattle = "help_requiemtowerbattle.png";
    static constexpr const char* kFrogPool = "help_frogpool.png";
    static constexpr const char* kBoxGashaHelpImageFileName = "gasha_help_box.png";
    static constexpr const char* kSoulPoker = "quest_help_soulpoker.png";
    static constexpr const char* kTimeAttack = "quest_help_timeattack.png";
    static constexpr const char* kVariable = "help_variable.png";
    static constexpr const char* kAssistAbilitySlot = "help_assist.png";

    /// The player's level from which the list of stages offers its page.
    static constexpr int kAbilityHelpStageListLevel = 10;

    /// Where it stands in its parent, as z and as tag.
    static constexpr int kPlace = 10000;
    /// Layers with this tag stay touchable below it.
    static constexpr int kTouchableTag = 10003;

    static constexpr engine::Point kCloseButton{160, 45};

    /// A page with a text that scrolls on it; both are pictures.
    static void showText(engine::Node* parent, const std::string& page, const std::string& text);
    static engine::Ref<HelpImageLayer> create(const std::string& picture, float closeDelay = 0);
    HelpImageLayer(const std::string& picture, float closeDelay, engine::Point closeButton = kCloseButton);

    /// `scrolling` lies on the picture: a text that is longer than the page. `closed` is called when the
    /// picture has gone; the layer then goes by itself.
    void showHelp(engine::Node* parent, const engine::Ref<engine::Layer>& scrolling = nullptr,
                  const engine::Callback& closed = {});
    void removeHelpLayer();

    bool backKey() override;

private:
    enum Tag { kGrayOutTag = 9999, kPictureTag = 10000, kScrollTag = 10001, kCloseTag = 10002 };

    void showGrayOut();
    void showHelpImage(const engine::Ref<engine::Layer>& scrolling);
    void showNonActiveCloseButton();
    void showActiveCloseButton();
    void removeHelpImage();
    void removeCallback();

    const std::string picture_;
    const float closeDelay_;
    const engine::Point closeButton_;
    engine::Callback closed_;
    bool isClosing_ = false;
};
