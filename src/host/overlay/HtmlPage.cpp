/*
 * Builds a page's nodes once, in the constructor, from a packed layout. Marks are taken off its
 * front one by one with their texts; `add` makes a node of each, sets the height by it, or notes
 * it as a link or missing file. `placeOf` flips the page's downward y with the current content
 * height, so the page mark has to come before those it places.
 */
#include "host/overlay/HtmlPage.h"

#include "engine/scene/layer.h"
#include "engine/sprite/sprite.h"
#include "engine/text/label.h"

#include <algorithm>
#include <ranges>

using namespace engine;

namespace host {

namespace {

Ref<Node> makeText(const PageMark& mark, const std::string& text, const Rect& place)
{
    const float size = std::clamp<float>(mark.fontSize, 1, 200);
    Ref<Label> label = Label::create(text, "", size);
    label->setFillColour(mark.colour);
    // Bold is an outline in the text's own colour: half a point wide at size 24.
    if (mark.isBold) label->setOutline(mark.colour, size / 48);
    // The layout has measured letter by letter; together they stand a little closer.
    label->setScaleX(std::clamp(place.width / std::max(1.0f, label->contentSize().width), 0.95f, 1.05f));
    label->setAnchor(0, 0.5f);
    label->setPosition(place.x, place.centre().y);
    return label;
}

Ref<Node> makePicture(Texture* texture, const Rect& place)
{
    Ref<Sprite> sprite = Sprite::create(Ref<Texture>(texture));
    sprite->setScale(place.width / texture->size().width, place.height / texture->size().height);
    sprite->setPosition(place.centre());
    return sprite;
}

} // namespace

HtmlPage::HtmlPage(std::string_view layout, Size view, const PageFiles& files)
{
    setContentSize(view);
    std::string_view text;
    // An empty layout adds nothing and leaves the node as large as the view.
    for (PageMark mark; PageMark::take(layout, mark, text);)
        add(mark, std::string(text), files);
}

void HtmlPage::add(const PageMark& mark, const std::string& text, const PageFiles& files)
{
    const Rect place = placeOf(mark);
    switch (mark.kind) {
    case PageMark::kPage:
        // The height only grows: in a view 480 high, a page of 300 stays 480.
        setContentSize({contentSize().width, std::max(contentSize().height, place.height)});
        break;
    case PageMark::kBox: {
        Ref<ColorLayer> box = ColorLayer::create(mark.colour, mark.opacity, place.size());
        box->setPosition(place.corner());
        addChild(box);
        break;
    }
    case PageMark::kText: addChild(makeText(mark, text, place)); break;
    case PageMark::kPicture:
        // A picture that hasn't come, or a link whose file is a style sheet, leaves its place
        // empty.
        if (const auto file = files.find(text); file != files.end() && file->second.picture)
            addChild(makePicture(file->second.picture, place));
        break;
    case PageMark::kLink: links_.emplace_back(place, text); break;
    case PageMark::kFile: missing_.push_back(text); break;
    }
}

/// From the upper left to the lower left.
Rect HtmlPage::placeOf(const PageMark& mark) const
{
    const auto y = static_cast<float>(mark.y), height = static_cast<float>(mark.height);
    // In a page 480 high, a mark at y 10 with height 20 gets its lower edge at 450.
    return Rect(static_cast<float>(mark.x), contentSize().height - y - height, static_cast<float>(mark.width),
                height);
}

std::string HtmlPage::linkAt(Point place) const
{
    // Backwards, because later marks are painted over earlier ones: where links overlap, the upper
    // one wins.
    for (const auto& [area, link] : std::views::reverse(links_))
        if (area.contains(place)) return link;
    return {};
}

} // namespace host
