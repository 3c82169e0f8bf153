// The dialogs that show a message, and those made for one purpose.

#include "engine/sprite/sprite.h"
#include "framework/core/log/Log.h"
#include "game/ui/dialog/KemoDialogCommonLayout.h"

using namespace engine;

namespace {

/// A button with a text on an empty picture.
Ref<Node> labelled(const char* picture, const std::string& text)
{
    constexpr FontDefinition kLook{.font = "TT_NewCezanne-B", .size = 13, .stroke = 1.5f};
    constexpr float kMargin = 22;
    Ref<Sprite> image = Sprite::createOrEmpty(picture);
    Ref<KemoLabelTTF> label = KemoLabelTTF::create(text, kLook);
    const Size size = image->contentSize();
    label->setPosition(size.width / 2, size.height / 2 + 1);
    label->shortenWidth(size.width - kMargin);
    image->addChild(label);
    return image;
}

class KemoDialogSpriteYesNo : public KemoDialogCommonLayout {
public:
    explicit KemoDialogSpriteYesNo(bool hasTitle) : hasTitle_(hasTitle) {}

private:
    Items mCreateMenuItems() override { return yesAndNo(hasTitle_ ? 5 : 20); }
    bool hasTitle_;
};

class KemoDialogSpriteYesNoAndTokusho : public KemoDialogCommonLayout {
    Items mCreateMenuItems() override
    {
        Items items = yesAndNo(20);
        Ref<MenuItemSpriteButton> notice = MenuItemSpriteButton::create(
            "cmn_btn_tokusho.png", bind(this, &KemoDialogSpriteYesNoAndTokusho::mCallBackTokushoButton));
        notice->setIsRapid(true);
        notice->setTag(kTokushoTag);
        notice->setPosition(kCentre.x, mGetMenuPositionY() - 25);
        items.push_back(notice);
        return items;
    }
};

class KemoDialogLabelYesNo : public KemoDialogCommonLayout {
public:
    KemoDialogLabelYesNo(const std::string& yes, const std::string& no) : yes_(yes), no_(no) {}

private:
    Items mCreateMenuItems() override
    {
        const float y = mGetMenuPositionY() + 5;
        return {button(labelled("cmn_btn_base_blue.png", yes_), {kCentre.x + 55, y}, kYes),
                button(labelled("cmn_btn_base_red.png", no_), {kCentre.x - 55, y}, kNo)};
    }
    std::string yes_, no_;
};

class KemoDialogSpriteOK : public KemoDialogCommonLayout {
public:
    explicit KemoDialogSpriteOK(bool hasTitle = false) : hasTitle_(hasTitle) {}

private:
    Items mCreateMenuItems() override
    {
        return {yesButton("cmn_btn_ok.png", {kCentre.x, mGetMenuPositionY() + (hasTitle_ ? 7 : 20)})};
    }
    bool hasTitle_;
};

class KemoDialogLabelOK : public KemoDialogCommonLayout {
public:
    explicit KemoDialogLabelOK(const std::string& label) : label_(label) {}

private:
    Items mCreateMenuItems() override
    {
        return {button(labelled("cmn_btn_base_blue.png", label_), {kCentre.x, mGetMenuPositionY()}, kYes)};
    }
    std::string label_;
};

class KemoDialogSpriteShop : public KemoDialogCommonLayout {
public:
    explicit KemoDialogSpriteShop(const std::string& shopType) : shopType_(shopType) {}

private:
    const char* picture() const
    {
        if (shopType_ == "stamina") return "cmn_btn_recovery.png";
        if (shopType_ == "unitbox" || shopType_ == "saveddeck") return "cmn_btn_extension.png";
        return "cmn_btn_buy.png";
    }
    Items mCreateMenuItems() override
    {
        const float y = mGetMenuPositionY() + 5;
        return {yesButton(picture(), {kCentre.x + 55, y}),
                noButton("cmn_btn_cancel.png", {kCentre.x - 55, y})};
    }
    std::string shopType_;
};

class KemoDialogSpriteWithoutButton : public KemoDialogCommonLayout {
    bool keyBackClicked() override
    {
        GX_independence_log(kLogTrace, "KemoDialogSpriteWithoutButton", "keyBackClicked");
        return takesInput();
    }
};

class KemoDialogItemExchangeConfirm : public KemoDialogCommonLayout {
public:
    void mCreateLayoutWithTitleAndAttention(const std::string& message, const std::string& title,
                                            const std::string& attention)
    {
        constexpr float kTitleOffset = 115, kTextFrame = 106, kRoomForAttention = 20;
        constexpr FontDefinition kAttention{.size = 11,
                                            .box = {230, 0},
                                            .align = Align::Left,
                                            .vertical = VerticalAlign::Top,
                                            .shadow = kStandardShadow};
        mAddBackground(240);
        mAddHeaderTitle(title, kTitleOffset);
        const Ref<KemoLabelTTF> text = addText(message, kBody, {50, kTitleOffset + 200});
        mAddMessageFrame(*text, kTextFrame);
        text->setPosition(text->position() + Point{0, 6});
        const Ref<KemoLabelTTF> below =
            addText(attention, kAttention, {50, kTitleOffset + 207 - kTextFrame - extraRoom()});
        needRoom(below->contentSize().height - kRoomForAttention);
        mAddButtons();
    }

private:
    Items mCreateMenuItems() override
    {
        const float y = mGetMenuPositionY() - 13;
        return {yesButton("cmn_btn_ok.png", {kCentre.x + 55, y}),
                noButton("unit_support_btn_cancel.png", {kCentre.x - 55, y})};
    }
};

class KemoDialogTutorial : public KemoDialogCommonLayout {
public:
    void mCreateLayoutForTutorial(const std::string& message)
    {
        constexpr FontDefinition kSpeech{.font = "TT_TelopMin-H",
                                         .size = 14,
                                         .box = {274, 0},
                                         .align = Align::Left,
                                         .vertical = VerticalAlign::Top,
                                         .colour = kBlack,
                                         .shadow = FontDefinition::Shadow{.colour = kWhite}};
        constexpr float kRoom = 80;
        Ref<Sprite> panel = Sprite::createOrEmpty("tutorial_popup.png");
        panel->setPosition(kCentre - Point{0, 10});
        addChild(panel, 1);
        Ref<KemoLabelTTF> text = KemoLabelTTF::create(message, kSpeech);
        text->shortenHeight(kRoom);
        text->setAnchor(0, 0);
        text->setPosition(23, mGetDialogPoint().y - 35);
        addChild(text, 4, kTextTag);
        mAddButtons();
    }

private:
    Items mCreateMenuItems() override
    {
        return {yesButton("cmn_btn_yes.png", {kCentre.x + 35, mGetMenuPositionY()}),
                noButton("cmn_btn_no.png", {kCentre.x - 75, mGetMenuPositionY()})};
    }
};

/// Texts instead of pictures, on a stretched panel.
class KemoDialogLabelOld : public KemoDialog {
public:
    void mCreateLayoutDialog(const std::string& message, const std::string& yes, const std::string& no)
    {
        constexpr Size kBox{300, 200};
        constexpr Point kMiddle = View::kCentre + Point{0, 20};
        constexpr int kLines = 6;
        Ref<Sprite> panel = Sprite::createOrEmpty("mypage_topics_ marquee.png"); // the space belongs there
        if (const Size size = panel->contentSize(); size.width > 0)
            panel->setScale(kBox.width / size.width, kBox.height / size.height);
        panel->setPosition(kMiddle);
        addChild(panel, 2, 1);
        Ref<KemoLabelTTF> text = KemoLabelTTF::create(message, kFont, kFontSize, {kBox.width - 40, 0});
        text->setAnchor(0.5f, 1);
        text->setPosition(kMiddle + Point{0, kBox.height / 2 - 20});
        addChild(text, 4, kTextTag);

        const float y = text->position().y - (kLines + 1) * kFontSize;
        if (no.empty()) return mAddMenu({label(yes, {kMiddle.x, y}, kYes)});
        mAddMenu({label(yes, {kBox.width * 2 / 3, y}, kYes), label(no, {kBox.width / 3, y}, kNo)});
    }

private:
    static constexpr char kFont[] = "TT_NewCezanne-B";
    static constexpr float kFontSize = 12;

    Ref<MenuItem> label(const std::string& text, Point place, int result)
    {
        Ref<MenuItem> item = MenuItem::create(KemoLabelTTF::create(text, kFont, kFontSize));
        item->onTap(bind(this, result == kYes ? &KemoDialogLabelOld::mCallBackYes
                                              : &KemoDialogLabelOld::mCallBackNo));
        item->setTag(result == kYes ? kYesTag : kNoTag);
        item->setAnchor(0.5f, 1);
        item->setPosition(place);
        return item;
    }
};

} // namespace

using Dialog = DialogKinds::Dialog;

Dialog DialogKinds::createDialog(Text message)
{
    const Ref<KemoDialogSpriteYesNo> dialog = make<KemoDialogSpriteYesNo>(false);
    dialog->mCreateLayout(message);
    return dialog;
}

Dialog DialogKinds::createDialogWithTitle(Text message, Text title)
{
    const Ref<KemoDialogSpriteYesNo> dialog = make<KemoDialogSpriteYesNo>(true);
    dialog->mCreateLayoutWithTitle(message, title);
    return dialog;
}

Dialog DialogKinds::createDialogWithTitleAndNode(Text message, Text title, const Ref<Node>& node)
{
    const Ref<KemoDialogSpriteYesNo> dialog = make<KemoDialogSpriteYesNo>(true);
    dialog->mCreateLayoutWithTitleAndNode(message, title, node);
    return dialog;
}

Dialog DialogKinds::createDialogWithBaseViewAndTitle(const Ref<Node>& node, Text title)
{
    const Ref<KemoDialogSpriteYesNo> dialog = make<KemoDialogSpriteYesNo>(true);
    dialog->mCreateLayoutWithBaseViewAndTitle(node, title);
    return dialog;
}

Dialog DialogKinds::createDialogWithTitleAndTokusho(Text message, Text title)
{
    const Ref<KemoDialogSpriteYesNoAndTokusho> dialog = make<KemoDialogSpriteYesNoAndTokusho>();
    dialog->mCreateLayoutWithTitle(message, title, 250, 110);
    return dialog;
}

Dialog DialogKinds::createDialog(Text message, Text yesLabel, Text noLabel)
{
    const Ref<KemoDialogLabelYesNo> dialog = make<KemoDialogLabelYesNo>(yesLabel, noLabel);
    dialog->mCreateLayout(message, 200);
    return dialog;
}

Dialog DialogKinds::createDialogWithTitle(Text message, Text title, Text yesLabel, Text noLabel)
{
    const Ref<KemoDialogLabelYesNo> dialog = make<KemoDialogLabelYesNo>(yesLabel, noLabel);
    dialog->mCreateLayoutWithTitle(message, title);
    return dialog;
}

Dialog DialogKinds::createDialogOK(Text message)
{
    const Ref<KemoDialogSpriteOK> dialog = make<KemoDialogSpriteOK>();
    dialog->mCreateLayout(message);
    return dialog;
}

Dialog DialogKinds::createDialogOK(Text message, Text buttonLabel)
{
    const Ref<KemoDialogLabelOK> dialog = make<KemoDialogLabelOK>(buttonLabel);
    dialog->mCreateLayout(message, 200);
    return dialog;
}

Dialog DialogKinds::createDialogOKWithTitle(Text message, Text title)
{
    const Ref<KemoDialogSpriteOK> dialog = make<KemoDialogSpriteOK>(true);
    dialog->mCreateLayoutWithTitle(message, title);
    return dialog;
}

Dialog DialogKinds::createDialogOKWithTips(Text message, Text tips, Colour color)
{
    const Ref<KemoDialogSpriteOK> dialog = make<KemoDialogSpriteOK>();
    dialog->mCreateLayoutWithTips(message, tips, color);
    return dialog;
}

Dialog DialogKinds::createDialogOKWithoutFrame(Text message)
{
    const Ref<KemoDialogSpriteOK> dialog = make<KemoDialogSpriteOK>();
    dialog->mCreateLayoutWithoutFrame(message);
    return dialog;
}

Dialog DialogKinds::createDialogOKWithoutFrame(Text message, Text buttonLabel)
{
    const Ref<KemoDialogLabelOK> dialog = make<KemoDialogLabelOK>(buttonLabel);
    dialog->mCreateLayoutWithoutFrame(message, 200);
    return dialog;
}

Dialog DialogKinds::createDialogWithoutButton(Text message, Text title)
{
    const Ref<KemoDialogSpriteWithoutButton> dialog = make<KemoDialogSpriteWithoutButton>();
    dialog->mCreateLayoutWithTitle(message, title, 160, 75);
    return dialog;
}

Dialog DialogKinds::createDialogWithTitleShop(Text message, Text title, int, Text shopType)
{
    const Ref<KemoDialogSpriteShop> dialog = make<KemoDialogSpriteShop>(shopType);
    dialog->mCreateLayoutWithTitle(message, title);
    return dialog;
}

Dialog DialogKinds::createDialogTutorial(Text message)
{
    const Ref<KemoDialogTutorial> dialog = make<KemoDialogTutorial>();
    dialog->mCreateLayoutForTutorial(message);
    return dialog;
}

Dialog DialogKinds::createDialogItemExchangeConfirm(Text message, Text title, Text attention)
{
    const Ref<KemoDialogItemExchangeConfirm> dialog = make<KemoDialogItemExchangeConfirm>();
    dialog->mCreateLayoutWithTitleAndAttention(message, title, attention);
    return dialog;
}

Dialog DialogKinds::createDialogOld(Text message, Text yesLabel, Text noLabel)
{
    const Ref<KemoDialogLabelOld> dialog = make<KemoDialogLabelOld>();
    dialog->mCreateLayoutDialog(message, yesLabel, noLabel);
    return dialog;
}

Dialog DialogKinds::createDialogOKOld(Text message, Text yesLabel)
{
    return createDialogOK(message, yesLabel);
}
