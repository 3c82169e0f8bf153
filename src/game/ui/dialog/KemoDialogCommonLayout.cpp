#include "game/ui/dialog/KemoDialogCommonLayout.h"

#include "engine/sprite/sprite.h"
#include "game/ui/sprite/Ny9Sprite.h"

#include <algorithm>

using namespace engine;

namespace {

enum Z { kBackZ = 1, kTextZ = 4, kNodeZ = 10000 };

constexpr float kTextLeft = 50;
constexpr float kAboveText = 15;   // from the frame's edge to the text
constexpr float kRoomForText = 66; // in the usual frame
constexpr float kMostRoom = 250;   // then the screen is full, and the text is squeezed

} // namespace

// Layouts
// ----------------------------------------------------------------------------------------------------

void KemoDialogCommonLayout::mCreateLayout(const std::string& message, float height)
{
    mAddBackground(height);
    mAddDescription(message);
    mAddButtons();
}

void KemoDialogCommonLayout::mCreateLayoutWithoutFrame(const std::string& message, float height)
{
    mAddBackground(height);
    mAddDescriptionWithoutFrame(message);
    mAddButtons();
}

void KemoDialogCommonLayout::mCreateLayoutWithTips(const std::string& message, const std::string& tips,
                                                   Colour color)
{
    mAddBackground(kPanelHeight);
    mAddDescriptionWithTips(message, tips, color);
    mAddButtons();
}

void KemoDialogCommonLayout::mCreateLayoutWithTitle(const std::string& message, const std::string& title,
                                                    float height, float titleOffset)
{
    mAddBackground(height);
    mAddDescriptionWithHeaderTitle(message, title, titleOffset);
    mAddButtons();
}

void KemoDialogCommonLayout::mCreateLayoutWithTitleAndNode(const std::string& message,
                                                           const std::string& title, const Ref<Node>& node)
{
    mCreateLayoutWithTitle(message, title);
    if (!node) return;
    node->setPosition(kCentre + Point{0, 10});
    addChild(node, kNodeZ);
}

void KemoDialogCommonLayout::mCreateLayoutWithBaseViewAndTitle(const Ref<Node>& node,
                                                               const std::string& title)
{
    mAddBackground(kTitledPanelHeight);
    mAddNodeWithHeaderTitle(node, title, 95);
    mAddButtons();
}

// Panel and texts
// ----------------------------------------------------------------------------------------------------

void KemoDialogCommonLayout::mAddBackground(float height)
{
    Ref<NineSlice> panel = Ny9Sprite::createWithFile("cmn_popup_bg_scale9.png", 48);
    panel->setContentSize({kPanelWidth, height});
    panel->setPosition(mGetDialogPoint());
    addChild(panel, kBackZ);
}

Ref<KemoLabelTTF> KemoDialogCommonLayout::addText(const std::string& text, const FontDefinition& looks,
                                                  Point topLeft)
{
    Ref<KemoLabelTTF> label = KemoLabelTTF::create(text, looks);
    label->shortenHeight(kRoomForText + kMostRoom);
    label->setAnchor(0, 1);
    label->setPosition(topLeft);
    addChild(label, kTextZ, kTextTag);
    return label;
}

void KemoDialogCommonLayout::mAddDescription(const std::string& message)
{
    const Ref<KemoLabelTTF> text = addText(message, kBody, {kTextLeft, mGetDialogPoint().y + 50});
    mAddMessageFrame(*text);
}

void KemoDialogCommonLayout::mAddDescriptionWithoutFrame(const std::string& message)
{
    const Ref<KemoLabelTTF> text = addText(message, kBody, {kTextLeft, mGetDialogPoint().y + 50});
    needRoom(text->contentSize().height - kRoomForText);
}

void KemoDialogCommonLayout::mAddDescriptionWithTips(const std::string& message, const std::string& tips,
                                                     Colour color)
{
    FontDefinition looks = kBody;
    looks.box = {230, 0};
    const Ref<KemoLabelTTF> text = addText(message, looks, {kTextLeft, mGetDialogPoint().y + 50});
    looks.shadow = std::nullopt;
    looks.colour = color;
    const float height = text->contentSize().height + 10;
    const Ref<KemoLabelTTF> below = addText(tips, looks, text->position() - Point{0, height});
    mAddMessageFrame(text->position().y, height + below->contentSize().height);
}

void KemoDialogCommonLayout::mAddHeaderTitle(const std::string& title, float offset)
{
    Ref<KemoLabelTTF> label = KemoLabelTTF::create(title, kTitle);
    label->shortenWidth(kTitleWidth);
    label->setPosition(kCentre + Point{0, offset});
    addChild(label, kTextZ);
    Ref<Sprite> rule = Sprite::createOrEmpty("cmn_line.png");
    rule->setPosition(label->position() - Point{0, 5 + label->contentSize().height / 2});
    addChild(rule, kTextZ);
}

void KemoDialogCommonLayout::mAddDescriptionWithHeaderTitle(const std::string& message,
                                                            const std::string& title, float offset)
{
    mAddHeaderTitle(title, offset);
    const Ref<KemoLabelTTF> text = addText(message, kBody, {kTextLeft, offset + 200});
    mAddMessageFrame(*text);
}

void KemoDialogCommonLayout::mAddNodeWithHeaderTitle(const Ref<Node>& node, const std::string& title,
                                                     float offset)
{
    mAddHeaderTitle(title, offset);
    if (!node) return;
    // A plain node has its texts around and above its origin; all else lies in the middle of the frame.
    const Point middle = kCentre + Point{0, 25};
    node->setPosition(node->anchor().y == 0 ? kCentre : middle);
    addChild(node, kTextZ, kTextTag);
    const float height = node->contentSize().height + 12;
    addChild(frame(middle + Point{0, height / 2}, height), kBackZ);
}

// Frames
// ----------------------------------------------------------------------------------------------------

void KemoDialogCommonLayout::needRoom(float more)
{
    extraRoom_ = std::clamp(extraRoom_ + more, extraRoom_, kMostRoom);
}

void KemoDialogCommonLayout::mAddMessageFrame(float top, float textHeight, float height)
{
    needRoom(textHeight - (height - kFrameHeight + kRoomForText));
    addChild(frame({kCentre.x, top + kAboveText}, height + extraRoom_), kBackZ);
}

Ref<Node> KemoDialogCommonLayout::frame(Point top, float height)
{
    Ref<Node> frame = Node::create();
    const auto add = [&](const char* picture, Point anchor, float y, float stretch) {
        Ref<Sprite> piece = Sprite::createOrEmpty(picture);
        piece->setAnchor(anchor);
        piece->setPosition(top.x, y);
        piece->setScaleY(stretch);
        frame->addChild(piece);
    };
    add("cmn_txtarea_0001.png", {0.5f, 0}, top.y, 1);
    add("cmn_txtarea_0002.png", {0.5f, 1}, top.y, height);
    add("cmn_txtarea_0003.png", {0.5f, 1}, top.y - height, 1);
    return frame;
}

// Buttons
// ----------------------------------------------------------------------------------------------------

Ref<MenuItem> KemoDialogCommonLayout::button(const Ref<Node>& image, Point place, int result)
{
    Ref<MenuItemSpriteButton> button = MenuItemSpriteButton::create(
        image, bind(this, result == kYes ? &KemoDialogCommonLayout::mCallBackYes
                                         : &KemoDialogCommonLayout::mCallBackNo));
    button->setIsRapid(true);
    button->setPosition(place);
    button->setTag(result == kYes ? kYesTag : kNoTag);
    return button;
}

Ref<MenuItem> KemoDialogCommonLayout::yesButton(const std::string& picture, Point place)
{
    return button(picture.empty() ? nullptr : Sprite::create(picture), place, kYes);
}

Ref<MenuItem> KemoDialogCommonLayout::noButton(const std::string& picture, Point place)
{
    return button(picture.empty() ? nullptr : Sprite::create(picture), place, kNo);
}

KemoDialog::Items KemoDialogCommonLayout::yesAndNo(float height)
{
    return {yesButton("cmn_btn_yes.png", {kCentre.x + 55, mGetMenuPositionY() + height}),
            noButton("cmn_btn_no.png", {kCentre.x - 55, mGetMenuPositionY() + height})};
}

KemoDialog::Items KemoDialogCommonLayout::buttonRow(const ButtonInitParameter& yes,
                                                    const ButtonInitParameter& no, float y, float margin)
{
    Items items;
    if (!no.image.empty())
        items.emplace_back(noButton(no.image, Point{margin, y} + no.offset))->setAnchor(0, 1);
    const bool isAlone = items.empty();
    const float x = isAlone ? kCentre.x : View::kDesign.width - margin;
    items.emplace_back(yesButton(yes.image, Point{x, y} + yes.offset))->setAnchor(isAlone ? 0.5f : 1, 1);
    return items;
}

void KemoDialogCommonLayout::mAddButtons()
{
    mAddMenu(mCreateMenuItems());
    makeRoom();
}

/// The panel's middle stays where it is: the buttons move down by half of the extra room, all else up by as
/// much.
void KemoDialogCommonLayout::makeRoom()
{
    const Point half{0, extraRoom_ / 2};
    for (Node* part : children()) {
        if (as<NineSlice>(part))
            part->setContentSize({part->contentSize().width, part->contentSize().height + extraRoom_});
        else if (part->tag() == kMenuTag)
            part->setPosition(part->position() - half);
        else
            part->setPosition(part->position() + half);
    }
}
