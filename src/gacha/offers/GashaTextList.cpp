#include "gacha/offers/GashaTextList.h"

#include "game/core/text/fill.h"
#include "game/core/util/UtilFunc.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"

using namespace engine;

namespace {

constexpr float kTextSize = 10;

struct ElementHeading {
    const char* text;
    Colour colour;
};
/// In the order of `UtilFunc::getElementIndex`.
constexpr ElementHeading kElementHeadings[] = {
    {"◆白属性◆", {255, 255, 204}}, {"◆黒属性◆", {146, 66, 160}}, {"◆緑属性◆", {78, 155, 50}},
    {"◆青属性◆", {40, 161, 209}},  {"◆赤属性◆", {219, 64, 44}},  {"◆金属性◆", {218, 179, 0}},
    {"◆銀属性◆", {170, 170, 181}},
};

Ref<Node> emptyItem(float height)
{
    const Ref<Node> item = Node::create();
    item->setContentSize({200, height});
    return item;
}

Ref<KemoLabelTTF> label(const std::string& text, Colour colour, float width)
{
    const Ref<KemoLabelTTF> label = KemoLabelTTF::create(text, {.size = kTextSize, .colour = colour});
    label->shortenWidth(width);
    return label;
}

} // namespace

GashaTextList::GashaTextList(const std::string& texts, const Looks& looks)
    : looks_(looks), texts_(LiteralReader::create(texts)), list_(GXListView::create({0, 0}, looks.size))
{
}

std::string GashaTextList::percentText(float percent)
{
    return fill("%2.3f%%", {percent});
}

void GashaTextList::addBlank()
{
    add(emptyItem(looks_.blank));
}

void GashaTextList::addRule()
{
    add(emptyItem(looks_.besideRule));
    add(Sprite::createOrEmpty("bingo_popup_line.png"));
    add(emptyItem(looks_.besideRule));
}

void GashaTextList::addLine(const std::string& text, Colour colour)
{
    const Ref<Node> item = emptyItem(looks_.line);
    put(item, label(text, colour, looks_.width), {0, looks_.line / 2}, Anchor::kLeft);
    add(item);
}

void GashaTextList::addText(const std::string& text, const char* font)
{
    if (text.empty()) return;
    add(KemoLabelTTF::create(
        text, {.font = font, .size = kTextSize, .box = {looks_.width, 0}, .align = Align::Left}));
}

void GashaTextList::addRow(const std::string& text, const std::string& value, Colour colour)
{
    addPair(text, value, looks_.width, colour);
}

void GashaTextList::addRarity(const std::string& rarity, float percent)
{
    constexpr float kEnd = 140;
    addPair(rarity + "ユニット", percentText(percent), kEnd, kWhite);
}

void GashaTextList::addPair(const std::string& text, const std::string& value, float end, Colour colour)
{
    constexpr float kNameWidth = 240;
    const Ref<Node> item = emptyItem(looks_.row);
    put(item, label(text, colour, kNameWidth), {0, looks_.row / 2}, Anchor::kLeft);
    if (!value.empty()) put(item, label(value, colour, looks_.width), {end, looks_.row / 2}, Anchor::kRight);
    add(item);
}

void GashaTextList::addUnitsHeading(const char* heading, size_t count)
{
    addBlank();
    addDashes();
    addLine(fill("%s (%d種)", {heading, count}));
}

bool GashaTextList::addElementHeading(int element)
{
    const int index = UtilFunc::getElementIndex(element);
    if (index < 0 || index >= int(std::size(kElementHeadings))) return false;
    addBlank();
    addLine(kElementHeadings[index].text, kElementHeadings[index].colour);
    return true;
}

Ref<GXListView> GashaTextList::build(int margin)
{
    list_->setMargin(10, margin, 10, 0);
    list_->setItemIntervalV(1);
    list_->setAllowVariableSizeItem(true);
    list_->buildListView();
    return list_;
}
