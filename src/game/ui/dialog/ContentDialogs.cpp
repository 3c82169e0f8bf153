// Dialogs around something that their screen has built. It keeps the place that it was given, in points of
// the screen, so everything here counts from the screen's middle.

#include "engine/sprite/sprite.h"
#include "game/ui/dialog/KemoDialogCommonLayout.h"

using namespace engine;

namespace {

constexpr int kFrontZ = 99999999;

/// A panel of three pieces: `height` points between the ends.
class StretchedLayout : public KemoDialogCommonLayout {
public:
    explicit StretchedLayout(float height) : contextHeight_(height) {}

protected:
    float top() const { return kCentre.y + contextHeight_ / 2; }
    float foot() const { return kCentre.y - contextHeight_ / 2; }
    float contextHeight() const { return contextHeight_; }

    void addPanel(const std::string& pieces, float scaleX)
    {
        const auto add = [&](const char* end, float anchorY, float y, float stretch) {
            Ref<Sprite> piece = Sprite::createOrEmpty(pieces + end);
            piece->setAnchor(0.5f, anchorY);
            piece->setPosition(kCentre.x, y);
            piece->setScale(scaleX, stretch);
            addChild(piece, 1);
        };
        add("_up.png", 0, top(), 1);
        add("_middle.png", 1, top(), 2 * contextHeight_);
        add("_under.png", 1, foot(), 1);
    }

private:
    float contextHeight_;
};

class KemoDialogSpriteMessage : public StretchedLayout {
public:
    using StretchedLayout::StretchedLayout;

    void mCreateLayoutMessagePopup(const std::string& title, const std::string& tips, const Ref<Node>& node,
                                   const std::string& yesImage, const std::string& noImage)
    {
        addPanel("cmn_popup_bg", 1.1f);
        mAddTitle(title);
        mAddTips(tips);
        mSetContext(node);
        mAddMenu(buttons(yesImage, noImage));
    }

protected:
    virtual Items buttons(const std::string& yesImage, const std::string& noImage)
    {
        if (noImage.empty()) return {yesButton(yesImage, {kCentre.x, foot() + 30})};
        const Items items = {noButton(noImage, {kCentre.x - 11, foot() + 28}),
                             yesButton(yesImage, {kCentre.x + 11, foot() + 28})};
        items[0]->setAnchor(1, 0.5f);
        items[1]->setAnchor(0, 0.5f);
        return items;
    }

private:
    void mAddTitle(const std::string& title)
    {
        Ref<KemoLabelTTF> label = KemoLabelTTF::create(title, kTitle);
        label->shortenWidth(240);
        label->setPosition(kCentre.x, top() - 10);
        addChild(label, kFrontZ);
        Ref<Sprite> rule = Sprite::createOrEmpty("cmn_line.png");
        rule->setPosition(kCentre.x, top() - 23);
        addChild(rule, kFrontZ);
    }
    void mAddTips(const std::string& tips)
    {
        if (tips.empty()) return;
        Ref<KemoLabelTTF> label =
            KemoLabelTTF::create(tips, {.font = "TT_NewCezanne-B", .size = 10, .shadow = kStandardShadow});
        label->setPosition(kCentre.x, foot() + 55);
        addChild(label, 5);
    }
    void mSetContext(const Ref<Node>& node)
    {
        Ref<Node> context = frame({kCentre.x, top() - 35}, contextHeight() - 105);
        if (node) context->addChild(node);
        addChild(context, kFrontZ);
    }
};

/// With one button only.
class KemoDialogSpriteNotice : public KemoDialogSpriteMessage {
    using KemoDialogSpriteMessage::KemoDialogSpriteMessage;
    Items buttons(const std::string& image, const std::string&) override
    {
        return {yesButton(image, {kCentre.x, foot() + 20})};
    }
};

class KemoDialogQuestExchangeItemConfirm : public KemoDialogSpriteMessage {
    using KemoDialogSpriteMessage::KemoDialogSpriteMessage;
    Items buttons(const std::string& yesImage, const std::string& noImage) override
    {
        return buttonRow({yesImage}, {noImage}, kCentre.y - 50, 40);
    }
};

class KemoDialogMission : public StretchedLayout {
public:
    using StretchedLayout::StretchedLayout;

    void mCreateLayoutMissionPopup(const std::string& title, const std::string& message,
                                   const Ref<Sprite>& reward, const std::string& rewardName)
    {
        addPanel("cmn_frame", 1);
        mAddTitle(title);
        mAddDescription(message);
        mAddContent(reward);
        mAddContentName(rewardName);
        mAddMenu({yesButton("cmn_btn_mission.png", {205, mGetMenuPositionY() - 40}),
                  noButton("cmn_btn_cancel.png", {75, mGetMenuPositionY() - 40})});
    }

private:
    void mAddTitle(const std::string& title)
    {
        Ref<KemoLabelTTF> label = KemoLabelTTF::create(
            title, {.font = "TT_TelopMin-H", .size = 13, .colour = {233, 205, 3}, .shadow = kStandardShadow});
        label->shortenWidth(13 * 22);
        label->setPosition(kCentre.x, top() - 10);
        addChild(label, kFrontZ);
    }
    void mAddDescription(const std::string& message) override
    {
        constexpr FontDefinition kText{.size = 13,
                                       .box = {270, 0},
                                       .align = Align::Left,
                                       .vertical = VerticalAlign::Top,
                                       .shadow = kStandardShadow};
        addText(message, kText, {30, mGetDialogPoint().y + 70});
    }
    void mAddContent(const Ref<Sprite>& reward)
    {
        constexpr float kRewardWidth = 43;
        Ref<Node> content = Node::create();
        Ref<Sprite> plate = Sprite::createOrEmpty("msn_frame_reward.png");
        plate->setAnchor(0.5f, 0);
        plate->setPosition(kCentre.x, top() - 180);
        content->addChild(plate);
        if (reward && reward->contentSize().width > 0) {
            reward->setPosition(kCentre.x / 3, top() - 155);
            reward->setScale(kRewardWidth / reward->contentSize().width);
            content->addChild(reward);
        }
        addChild(content, 3);
    }
    void mAddContentName(const std::string& name)
    {
        if (name.empty()) return;
        constexpr FontDefinition kName{.font = "TT_NewCezanne-B",
                                       .size = 12,
                                       .box = {204, 0},
                                       .align = Align::Left,
                                       .shadow = kStandardShadow};
        Ref<KemoLabelTTF> label = KemoLabelTTF::create(name, kName);
        label->setAnchor(0, 0.5f);
        label->setPosition(kCentre.x - 80, top() - 155);
        addChild(label, 5);
    }
};

template <class Kind>
Ref<KemoDialog> messagePopup(const std::string& title, const std::string& tips, const std::string& yesImage,
                             const std::string& noImage, const Ref<Node>& node, float height)
{
    const Ref<Kind> dialog = make<Kind>(height);
    dialog->mCreateLayoutMessagePopup(title, tips, node, yesImage, noImage);
    return dialog;
}

} // namespace

using Dialog = DialogKinds::Dialog;

Dialog DialogKinds::createDialogMessage(Text title, Text tips, Text yesImage, Text noImage,
                                        const Ref<Node>& node, float height)
{
    return messagePopup<KemoDialogSpriteMessage>(title, tips, yesImage, noImage, node, height);
}

Dialog DialogKinds::createDialogMessage(Text title, Text tips, Text buttonImage, const Ref<Node>& node,
                                        float height)
{
    return messagePopup<KemoDialogSpriteNotice>(title, tips, buttonImage, "", node, height);
}

Dialog DialogKinds::createDialogExchangeConfirm(Text title, Text tips, Text yesImage, Text noImage,
                                                const Ref<Node>& node, float height)
{
    return messagePopup<KemoDialogQuestExchangeItemConfirm>(title, tips, yesImage, noImage, node, height);
}

Dialog DialogKinds::createDialogMission(Text title, Text message, const Ref<Sprite>& reward, Text rewardName,
                                        float height)
{
    const Ref<KemoDialogMission> dialog = make<KemoDialogMission>(height);
    dialog->mCreateLayoutMissionPopup(title, message, reward, rewardName);
    return dialog;
}
