#include "gacha/offers/GashaTextList.h"

#include "game/core/text/fill.h"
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

GashaTextList::GashaTextList(const std::string& texts, Heights heights)
    : heights_(heights), texts_(LiteralReader::create(texts))
{
}

std::string GashaTextList::percentText(float percent)
{
    return fill("%2.3f%%", {percent});
}

void GashaTextList::addRule()
{
    addBlank();
    add(Sprite::createOrEmpty("bingo_popup_line.png"));
    addBlank();
}

void GashaTextList::addLine(const std::string& text, Colour colour)
{
    const Ref<Node> item = emptyItem(heights_.line);
    if (!text.empty()) put(item, label(text, colour, kWidth), {0, heights_.line / 2}, Anchor::kLeft);
    add(item);
}

void GashaTextList::addLiteral(std::string_view key, const char* font)
{
    const std::string text = texts_.getString(key);
    if (text.empty()) return;
    add(KemoLabelTTF::create(text,
                             {.font = font, .size = kTextSize, .box = {kWidth, 0}, .align = Align::Left}));
}

void GashaTextList::addRow(const std::string& text, const std::string& value, float end, Colour colour)
{
    constexpr float kNameWidth = 240;
    const Ref<Node> item = emptyItem(heights_.row);
    put(item, label(text, colour, kNameWidth), {0, heights_.row / 2}, Anchor::kLeft);
    if (!value.empty()) put(item, label(value, colour, kWidth), {end, heights_.row / 2}, Anchor::kRight);
    add(item);
}

void GashaTextList::addRarity(const std::string& rarity, float percent)
{
    constexpr float kEnd = 140;
    addRow(rarity + "ユニット", percentText(percent), kEnd);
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
    list_->setMargin(10, margin, 10, margin);
    list_->setItemIntervalV(1);
    list_->setAllowVariableSizeItem(true);
    list_->buildListView();
    return list_;
}
