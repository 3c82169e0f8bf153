#pragma once

#include "engine/sprite/sprite.h"
#include "engine/text/label.h"

class KemoDialog;

/// All kinds of dialogs. `KemoDialog` inherits the functions: write `KemoDialog::createDialogOK("…")`.
///
/// Texts wrap by themselves, and a panel grows with a long message. Yes stands on the right and gives 1, no
/// on the left and gives 0.
struct DialogKinds {
    using Text = const std::string&;
    using Dialog = engine::Ref<KemoDialog>;

    struct ButtonInitParameter {
        std::string image;
        engine::Point offset{}; ///< from where the button would stand
    };
    struct ColorMessage {
        std::string text;
        engine::Colour color = engine::kWhite;
    };

    // Yes or no
    static Dialog createDialog(Text message);
    static Dialog createDialogWithTitle(Text message, Text title);
    static Dialog createDialog(Text message, Text yesLabel, Text noLabel);
    static Dialog createDialogWithTitle(Text message, Text title, Text yesLabel, Text noLabel);
    /// The node stands over the message.
    static Dialog createDialogWithTitleAndNode(Text message, Text title,
                                               const engine::Ref<engine::Node>& node);
    /// The node stands in its place.
    static Dialog createDialogWithBaseViewAndTitle(const engine::Ref<engine::Node>& node, Text title);
    /// With a third button that shows the notice required by the law on commercial transactions.
    static Dialog createDialogWithTitleAndTokusho(Text message, Text title);

    // OK
    static Dialog createDialogOK(Text message);
    static Dialog createDialogOK(Text message, Text buttonLabel);
    static Dialog createDialogOKWithTitle(Text message, Text title);
    static Dialog createDialogOKWithTips(Text message, Text tips, engine::Colour color);
    static Dialog createDialogOKWithoutFrame(Text message);
    static Dialog createDialogOKWithoutFrame(Text message, Text buttonLabel);

    /// Stays until its owner removes it.
    static Dialog createDialogWithoutButton(Text message, Text title);

    // With a message that scrolls
    static Dialog createDialogScrollViewSpriteOK(Text message);
    static Dialog createDialogScrollViewSpriteYesNo(Text message);
    static Dialog createDialogScrollViewSpriteYesNoWithTitle(Text message, Text title);

    // For one purpose
    /// `shopType`: "stamina" recovers it, "unitbox" and "saveddeck" extend them, all else is bought.
    static Dialog createDialogWithTitleShop(Text message, Text title, int count, Text shopType);
    static Dialog createDialogTutorial(Text message);
    static Dialog createDialogItemExchangeConfirm(Text message, Text title, Text attention);

    // What something costs. The larger `height`, the higher the title stands.
    struct Price {
        std::string title;
        std::string message;
        std::string label;  ///< "所持ダイヤ： "
        ColorMessage value; ///< "12 個"
        ColorMessage error; ///< a line that warns, or stays empty
    };
    /// Their images. An empty one for no leaves the yes button alone, and the way to the shop is hidden from
    /// who may not pay.
    struct Buttons {
        std::string yes;
        std::string no;
    };
    static Dialog createDialogGashaConfirm(const Price& price,
                                           const Buttons& buttons = {"gasha_btn.png", "gasha_btn_cancel.png"},
                                           float height = 65);
    /// With a note below the message.
    static Dialog createDialogTrialGashaConfirm(const Price& price, const ColorMessage& note,
                                                const Buttons& buttons, float height = 65);
    static Dialog createDialogSoulChipRecovery(const Price& price,
                                               const Buttons& buttons = {"cmn_btn_yes.png", "cmn_btn_no.png"},
                                               float height = 65);
    static Dialog createDialogOKwithTipsAndErr(const Price& price, Text buttonImage, float height = 65);

    // A framed heading with the small print below it, which `offset` raises
    static Dialog createDialogTipsYesNo(Text title, Text heading, Text message,
                                        const ButtonInitParameter& yes, const ButtonInitParameter& no,
                                        engine::Align alignment, float offset, float height);
    static Dialog createDialogTipsOK(Text title, Text heading, Text message, engine::Align alignment,
                                     float offset, float height);

    // Around something that the screen has built. It keeps its place, in points of the screen; `height` is
    // that of the panel between its ends, around the middle of the screen.
    static Dialog createDialogMessage(Text title, Text tips, Text buttonImage,
                                      const engine::Ref<engine::Node>& node, float height);
    static Dialog createDialogMessage(Text title, Text tips, Text yesImage, Text noImage,
                                      const engine::Ref<engine::Node>& node, float height);
    static Dialog createDialogExchangeConfirm(Text title, Text tips, Text yesImage, Text noImage,
                                              const engine::Ref<engine::Node>& node, float height);
    /// A mission and its reward, which may be null. Yes leads there.
    static Dialog createDialogMission(Text title, Text message, const engine::Ref<engine::Sprite>& reward,
                                      Text rewardName, float height);

    // Of the early days
    static Dialog createDialogOld(Text message, Text yesLabel, Text noLabel);
    static Dialog createDialogOKOld(Text message, Text yesLabel = "OK");
};
