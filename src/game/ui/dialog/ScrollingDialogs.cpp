// Dialogs whose message scrolls when it's too long for its frame.

#include "engine/text/fonts.h"
#include "engine/ui/scroll_view.h"
#include "framework/animation/GXSSPlayerKemo.h"
#include "game/ui/dialog/KemoDialogCommonLayout.h"

#include <cmath>

using namespace engine;

namespace {

constexpr float kFrame = 85;
constexpr float kWidth = 230;
constexpr FontDefinition kText{
    .size = 12, .box = {kWidth - 8, 0}, .align = Align::Left, .vertical = VerticalAlign::Top};

/// The message between its frame's edges. It begins and ends with whole lines, and a mark in the corner tells
/// as long as there's more below.
class ScrollingMessage : public Node {
public:
    explicit ScrollingMessage(const std::string& message)
    {
        constexpr float kMostHeight = kFrame + 4;
        const float line = Fonts::lineHeight(kText.font, kText.size);
        const Size seen{kWidth, line > 0 ? std::floor(kMostHeight / line) * line : kMostHeight};

        Ref<KemoLabelTTF> label = KemoLabelTTF::create(message, kText);
        const float height = std::max(label->contentSize().height, seen.height);
        Ref<Node> text = Node::create();
        text->setContentSize({kWidth, height});
        label->setAnchor(0, 1);
        label->setPosition(0, height);
        text->addChild(label);

        view_ = ScrollView::create(seen, text);
        view_->setPosition(4 - kWidth / 2, -seen.height / 2);
        view_->setDirection(ScrollView::Direction::Vertical);
        view_->setOffset(view_->farthestOffset()); // the first lines
        view_->setTouchable(height > seen.height);
        addChild(view_);

        more_ = GXSSPlayerKemo::create("cmn_next_triangle_anime.ssd", 0);
        more_->setPosition(-8,
                           -kFrame / 2 - 14); // on the lower edge; it drops its picture to the upper right
        addChild(more_);
    }
    void onEnter() override
    {
        startUpdate();
        update(0);
    }
    void update(float) override { more_->setVisible(view_->offset().y < -1); }

private:
    Ref<ScrollView> view_;
    Ref<Node> more_;
};

class KemoDialogMessageScroll : public KemoDialogCommonLayout {
protected:
    /// `middle` is the height of the frame's middle.
    void addScrollingMessage(const std::string& message, float middle)
    {
        const Ref<ScrollingMessage> text = make<ScrollingMessage>(message);
        text->setPosition(kCentre.x, middle);
        addChild(text, 4);
        addChild(frame({kCentre.x, middle + kFrame / 2}, kFrame), 1);
    }
};

class KemoDialogMessageScrollSpriteOK : public KemoDialogMessageScroll {
    Items mCreateMenuItems() override
    {
        return {yesButton("cmn_btn_ok.png", {kCentre.x, mGetMenuPositionY() + 20})};
    }
    void mAddDescription(const std::string& message) override { addScrollingMessage(message, 282); }
};

class KemoDialogMessageScrollSpriteYesNo : public KemoDialogMessageScroll {
public:
    explicit KemoDialogMessageScrollSpriteYesNo(bool hasTitle) : hasTitle_(hasTitle) {}

private:
    Items mCreateMenuItems() override { return yesAndNo(hasTitle_ ? 5 : 20); }
    void mAddDescription(const std::string& message) override
    {
        addScrollingMessage(message, hasTitle_ ? 267 : 282);
    }
    void mAddDescriptionWithHeaderTitle(const std::string& message, const std::string& title,
                                        float offset) override
    {
        mAddHeaderTitle(title, offset);
        mAddDescription(message);
    }
    bool hasTitle_;
};

} // namespace

DialogKinds::Dialog DialogKinds::createDialogScrollViewSpriteOK(Text message)
{
    const Ref<KemoDialogMessageScrollSpriteOK> dialog = make<KemoDialogMessageScrollSpriteOK>();
    dialog->mCreateLayout(message);
    return dialog;
}

DialogKinds::Dialog DialogKinds::createDialogScrollViewSpriteYesNo(Text message)
{
    const Ref<KemoDialogMessageScrollSpriteYesNo> dialog = make<KemoDialogMessageScrollSpriteYesNo>(false);
    dialog->mCreateLayout(message);
    return dialog;
}

DialogKinds::Dialog DialogKinds::createDialogScrollViewSpriteYesNoWithTitle(Text message, Text title)
{
    const Ref<KemoDialogMessageScrollSpriteYesNo> dialog = make<KemoDialogMessageScrollSpriteYesNo>(true);
    dialog->mCreateLayoutWithTitle(message, title);
    return dialog;
}
