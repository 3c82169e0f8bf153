// Dialogs whose message scrolls when it's too long for its frame.

#include "engine/ui/scroll_view.h"
#include "game/ui/dialog/KemoDialogCommonLayout.h"

using namespace engine;

namespace {

constexpr Size kScrollViewSize{230, 80};
constexpr float kFrame = 85;

class KemoDialogMessageScroll : public KemoDialogCommonLayout {
protected:
    /// `middle` is the height of the view's middle.
    void addScrollingMessage(const std::string& message, float middle)
    {
        constexpr FontDefinition kText{.size = 12,
                                       .box = {kScrollViewSize.width - 8, 0},
                                       .align = Align::Left,
                                       .vertical = VerticalAlign::Top};
        Ref<KemoLabelTTF> label = KemoLabelTTF::create(message, kText);
        label->setAnchor(0, 0);
        Ref<Node> text = Node::create();
        text->setContentSize(
            {kScrollViewSize.width, std::max(label->contentSize().height, kScrollViewSize.height)});
        label->setPosition(0, text->contentSize().height - label->contentSize().height);
        text->addChild(label);

        Ref<ScrollView> view = ScrollView::create(kScrollViewSize, text);
        view->setPosition(kCentre.x - kScrollViewSize.width / 2 + 4, middle - kScrollViewSize.height / 2);
        view->setDirection(ScrollView::Direction::Vertical);
        view->setOffset(view->farthestOffset()); // the first lines
        view->setTouchable(label->contentSize().height > kScrollViewSize.height);
        addChild(view, 4);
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
