#include "host/overlay/HtmlPage.h"

#include "engine/files/image.h"
#include "engine/scene/layer.h"
#include "engine/sprite/sprite.h"
#include "engine/text/fonts.h"
#include "engine/text/label.h"

#include <algorithm>
#include <cctype>
#include <cmath>
#include <deque>
#include <gumbo.h>
#include <litehtml/litehtml.h>
#include <map>
#include <set>

using namespace engine;

namespace host {

namespace {

/// What a browser assumes of a page that says nothing.
constexpr char kUsualStyle[] = R"(
    html, body, div, p, h1, h2, h3, h4, ul, ol, dl, dt, dd, hr, section, article, header, footer, nav, main,
    blockquote, pre, center, form { display: block }
    head, style, script, title, meta, link { display: none }
    body { margin: 8px; color: black }
    p, ul, ol, dl, pre, blockquote { margin: 1em 0 }
    h1, h2, h3, h4, b, strong, th, dt { font-weight: bold }
    h1 { font-size: 1.6em; margin: 0.6em 0 }
    h2 { font-size: 1.3em; margin: 0.7em 0 }
    h3, h4 { font-size: 1.1em; margin: 0.8em 0 }
    small { font-size: 0.8em }
    ul, ol, dd, blockquote { padding-left: 2em }
    ul { list-style-type: disc }
    ol { list-style-type: decimal }
    li { display: list-item }
    br { display: block }
    img { display: inline-block }
    pre { white-space: pre }
    center, th { text-align: center }
    hr { margin: 0.5em 0; border-top: 1px solid gray }
    a { color: #1a4fd0; text-decoration: underline }
    table { display: table; border-spacing: 2px }
    thead { display: table-header-group }
    tbody { display: table-row-group }
    tr { display: table-row }
    td, th { display: table-cell; padding: 1px; vertical-align: middle })";

constexpr int kUsualFontSize = 13;
constexpr int kBoldWeight = 600;

// Pages come from outside, and the layout knows no limits.
constexpr size_t kLongestPage = 256 * 1024;
constexpr int kDeepest = 200;           // elements in elements; for each the layout calls itself
constexpr double kMostWork = 2'000'000; // looks at an element, which take some 200 ms

/// They hold nothing, or end where the next of their kind begins, wherever they stand.
const std::set<std::string> kNeverNested = {"br", "hr", "img", "li", "meta", "p"};

/// Where a tag ends that goes on at `at`, behind its name. A '>' in quotes doesn't end it.
size_t endOfTag(std::string_view html, size_t at)
{
    constexpr std::string_view kSpaces = " \t\n\f\r", kEnds = " \t\n\f\r>";
    for (bool hasName = false; at < html.size() && html[at] != '>'; ++at) {
        if (html[at] != '=' || !hasName) {
            hasName = html[at] != '/' && (hasName || kSpaces.find(html[at]) == kSpaces.npos);
            continue;
        }
        at = html.find_first_not_of(kSpaces, at + 1);
        if (at >= html.size()) break;
        const bool isQuoted = html[at] == '"' || html[at] == '\'';
        at = isQuoted ? html.find(html[at], at + 1) : html.find_first_of(kEnds, at) - 1;
        if (at >= html.size()) break;
        hasName = false;
    }
    return std::min(at, html.size());
}

/// The parser looks through the open elements at each tag, and opens some anew with all their attributes.
/// Then each element is held against each rule of the styles. That takes minutes, or all memory, when a page
/// opens thousands and ends none, or has thousands of attributes or rules.
bool isTangled(const std::string& html)
{
    constexpr size_t kMostLooks = 500'000;
    std::map<std::string, std::vector<size_t>> open; // the weights of those that haven't ended, by name
    size_t all = 0, looks = 0, tags = 0, rules = 0;
    for (size_t at = html.find('<'); at != html.npos; at = html.find('<', at)) {
        const bool ends = html.compare(++at, 1, "/") == 0;
        std::string name;
        for (at += ends; at < html.size() && std::isalnum(static_cast<unsigned char>(html[at])); ++at)
            name += static_cast<char>(std::tolower(static_cast<unsigned char>(html[at])));
        if (name == "style" && !ends)
            rules += std::ranges::count_if(std::string_view(html).substr(at, html.find("</style", at) - at),
                                           [](char c) { return c == '{' || c == ','; });
        const size_t weight = 1 + (endOfTag(html, at) - at) / 8;
        looks += all + weight * weight / 64;
        if (looks > kMostLooks || ++tags * rules > kMostLooks) return true;

        if (name.empty() || kNeverNested.contains(name)) continue;
        std::vector<size_t>& same = open[name];
        if (!ends) {
            same.push_back(weight);
            all += weight;
        } else if (!same.empty()) {
            all -= same.back();
            same.pop_back();
        }
    }
    return false;
}

bool isTooDeep(const std::string& html)
{
    const auto release = [](GumboOutput* page) { gumbo_destroy_output(&kGumboDefaultOptions, page); };
    const std::unique_ptr<GumboOutput, decltype(release)> page(gumbo_parse(html.c_str()), release);
    std::vector<std::pair<const GumboNode*, int>> left = {{page->root, 1}};
    while (!left.empty()) {
        const auto [node, depth] = left.back();
        left.pop_back();
        if (depth > kDeepest) return true;
        if (node->type != GUMBO_NODE_ELEMENT && node->type != GUMBO_NODE_TEMPLATE) continue;
        const GumboVector& children = node->v.element.children;
        for (unsigned i = 0; i < children.length; ++i)
            left.emplace_back(static_cast<const GumboNode*>(children.data[i]), depth + 1);
    }
    return false;
}

/// How often the layout looks at what is in an element. It tries three widths for a table, so that a table in
/// a table is looked at nine times.
double workOf(const litehtml::element& element, double looks = 1)
{
    const litehtml::style_display display = element.get_display();
    if (display == litehtml::display_table || display == litehtml::display_inline_table) looks *= 3;
    double work = looks;
    for (size_t i = 0; i < element.get_children_count(); ++i)
        work += workOf(*element.get_child(static_cast<int>(i)), looks);
    return work;
}

Colour colourOf(const litehtml::web_color& colour)
{
    return {colour.red, colour.green, colour.blue};
}

litehtml::context& browser()
{
    static litehtml::context context = [] {
        litehtml::context made;
        made.load_master_stylesheet(kUsualStyle);
        return made;
    }();
    return context;
}

/// Marks that no line begins with.
bool closes(std::string_view letter)
{
    return std::string_view("、。，．！？）」』】ー…っゃゅょッャュョ").find(letter) != std::string_view::npos;
}

} // namespace

/// Answers the layout's questions, and turns what it would paint into nodes. Its y counts from the top.
class HtmlPage::Painter : public litehtml::document_container {
public:
    Painter(Node& page, Size view, Source source) : page_(page), view_(view), source_(std::move(source)) {}
    virtual ~Painter() = default;

    /// False for a page that can't be laid out.
    bool build(const std::string& html)
    {
        page_.setContentSize(view_);
        if (html.size() > kLongestPage || isTangled(html) || isTooDeep(html)) return false;
        document_ = litehtml::document::createFromUTF8(html.c_str(), this, &browser());
        if (document_->root() && workOf(*document_->root()) > kMostWork) return false;
        const int width = static_cast<int>(view_.width);
        document_->render(width);
        page_.setContentSize({view_.width, std::max(view_.height, static_cast<float>(document_->height()))});
        const litehtml::position all(0, 0, width, static_cast<int>(page_.contentSize().height));
        fillBox(all, {255, 255, 255});
        document_->draw(0, 0, 0, &all);
        endRun();
        return true;
    }

    std::string linkAt(Point place) const
    {
        const int x = static_cast<int>(place.x), y = static_cast<int>(page_.contentSize().height - place.y);
        const litehtml::element::ptr root = document_->root();
        for (auto element = root ? root->get_element_by_point(x, y, x, y) : nullptr; element;
             element = element->parent())
            if (element->get_tagName() == std::string_view("a")) return element->get_attr("href", "");
        return {};
    }

private:
    struct Font {
        float size;
        bool isBold, isUnderlined;
    };
    /// The layout paints word by word; words that follow one another alike become one label.
    struct Run {
        std::string text;
        litehtml::uint_ptr font = 0;
        litehtml::web_color colour;
        litehtml::position box;
    };

    Rect toRect(const litehtml::position& box) const
    {
        return Rect(box.x, page_.contentSize().height - box.bottom(), box.width, box.height);
    }

    void fillBox(const litehtml::position& box, const litehtml::web_color& colour)
    {
        if (colour.alpha == 0 || box.width <= 0 || box.height <= 0) return;
        Ref<ColorLayer> layer = ColorLayer::create(colourOf(colour), colour.alpha, toRect(box).size());
        layer->setPosition(toRect(box).x, toRect(box).y);
        page_.addChild(layer);
    }

    void endRun()
    {
        const Run run = std::exchange(run_, {});
        if (run.text.empty()) return;
        const Font& font = fonts_[run.font - 1];
        Ref<Label> label = Label::create(run.text, "", font.size);
        label->setFillColour(colourOf(run.colour));
        if (font.isBold) label->setOutline(colourOf(run.colour), font.size / 48);
        // The layout has measured letter by letter; together they stand a little closer.
        label->setScaleX(
            std::clamp(toRect(run.box).width / std::max(1.0f, label->contentSize().width), 0.95f, 1.05f));
        label->setAnchor(0, 0.5f);
        label->setPosition(toRect(run.box).x, toRect(run.box).centre().y);
        page_.addChild(label);
        if (font.isUnderlined) fillBox({run.box.x, run.box.bottom() - 2, run.box.width, 1}, run.colour);
    }

    Texture* picture(const std::string& link)
    {
        auto [known, isNew] = pictures_.try_emplace(link);
        if (const std::string* bytes = isNew ? source_(link) : nullptr)
            if (const Image image = Image::decode({bytes->begin(), bytes->end()}))
                known->second = Texture::create(image);
        return known->second;
    }

    // --- Text

    litehtml::uint_ptr create_font(const char*, int size, int weight, litehtml::font_style,
                                   unsigned decoration, litehtml::font_metrics* metrics) override
    {
        const Font& font =
            fonts_.emplace_back(Font{static_cast<float>(std::clamp(size, 1, 200)), weight >= kBoldWeight,
                                     (decoration & litehtml::font_decoration_underline) != 0});
        metrics->height = static_cast<int>(std::ceil(Fonts::lineHeight("", font.size)));
        metrics->descent = metrics->height / 5;
        metrics->ascent = metrics->height - metrics->descent;
        metrics->x_height = size / 2;
        return fonts_.size();
    }

    int text_width(const char* text, litehtml::uint_ptr font) override
    {
        // Between two marks, because a label leaves out the blanks at its ends.
        const auto width = [&](const std::string& some) {
            return Fonts::measure(some, "", fonts_[font - 1].size).width;
        };
        return static_cast<int>(std::lround(width('|' + std::string(text) + '|') - width("||")));
    }

    /// Japanese has no blanks: a line may end after nearly any of its letters.
    void split_text(const char* whole, const std::function<void(const char*)>& onWord,
                    const std::function<void(const char*)>& onSpace) override
    {
        std::string word;
        bool wasWide = false;
        const auto endWord = [&] {
            if (!word.empty()) onWord(std::exchange(word, {}).c_str());
        };
        for (std::string_view text = whole; !text.empty();) {
            size_t length = 1;
            while (length < text.size() && (text[length] & 0xC0) == 0x80)
                ++length;
            const std::string letter(text.substr(0, length));
            text.remove_prefix(length);
            const bool isWide = length > 2, isBlank = letter.find_first_of(" \t\n\r\f") == 0;
            if (isBlank || (isWide ? !closes(letter) : wasWide)) endWord();
            isBlank ? onSpace(letter.c_str()) : void(word += letter);
            wasWide = isWide;
        }
        endWord();
    }

    void draw_text(litehtml::uint_ptr, const char* text, litehtml::uint_ptr font, litehtml::web_color colour,
                   const litehtml::position& box) override
    {
        const bool goesOn = font == run_.font && colourOf(colour) == colourOf(run_.colour) &&
                            box.y == run_.box.y && box.x == run_.box.right();
        if (!goesOn) {
            endRun();
            run_ = {{}, font, colour, {box.x, box.y, 0, box.height}};
        }
        run_.text += text;
        run_.box.width += box.width;
    }

    /// Numbered lists come as text; these are the dots.
    void draw_list_marker(litehtml::uint_ptr, const litehtml::list_marker& marker) override
    {
        fillBox(marker.pos, marker.color);
    }

    // --- Boxes and pictures

    void get_image_size(const char* link, const char*, litehtml::size& size) override
    {
        const Texture* texture = picture(link);
        size.width = texture ? texture->width() : 0;
        size.height = texture ? texture->height() : 0;
    }

    void draw_background(litehtml::uint_ptr, const litehtml::background_paint& ground) override
    {
        endRun();
        const litehtml::position all(0, 0, static_cast<int>(view_.width),
                                     static_cast<int>(page_.contentSize().height));
        fillBox(ground.is_root ? all : ground.clip_box, ground.color);
        Texture* texture = ground.image.empty() ? nullptr : picture(ground.image);
        if (!texture) return;
        const Rect box =
            toRect({ground.position_x, ground.position_y, ground.image_size.width, ground.image_size.height});
        Ref<Sprite> sprite = Sprite::create(Ref<Texture>(texture));
        sprite->setScale(box.width / texture->size().width, box.height / texture->size().height);
        sprite->setPosition(box.centre());
        page_.addChild(sprite);
    }

    void draw_borders(litehtml::uint_ptr, const litehtml::borders& edges, const litehtml::position& box,
                      bool) override
    {
        const auto draw = [this](const litehtml::border& edge, const litehtml::position& line) {
            if (edge.style > litehtml::border_style_hidden) fillBox(line, edge.color);
        };
        draw(edges.top, {box.x, box.y, box.width, edges.top.width});
        draw(edges.bottom, {box.x, box.bottom() - edges.bottom.width, box.width, edges.bottom.width});
        draw(edges.left, {box.x, box.y, edges.left.width, box.height});
        draw(edges.right, {box.right() - edges.right.width, box.y, edges.right.width, box.height});
    }

    // --- The browser

    void import_css(std::string& text, const std::string& link, std::string&) override
    {
        if (const std::string* sheet = source_(link)) text = *sheet;
    }
    void get_client_rect(litehtml::position& client) const override
    {
        client = {0, 0, static_cast<int>(view_.width), static_cast<int>(view_.height)};
    }
    void get_media_features(litehtml::media_features& media) const override
    {
        media.type = litehtml::media_type_screen;
        media.width = media.device_width = static_cast<int>(view_.width);
        media.height = media.device_height = static_cast<int>(view_.height);
        media.color = 8;
        media.resolution = 96;
    }
    void get_language(std::string& language, std::string&) const override { language = "ja"; }
    int pt_to_px(int points) const override { return points * 4 / 3; }
    int get_default_font_size() const override { return kUsualFontSize; }
    const char* get_default_font_name() const override { return ""; }

    // What a page here does without.
    void delete_font(litehtml::uint_ptr) override {}
    void load_image(const char*, const char*, bool) override {}
    void set_caption(const char*) override {}
    void set_base_url(const char*) override {}
    void link(const litehtml::document::ptr&, const litehtml::element::ptr&) override {}
    void on_anchor_click(const char*, const litehtml::element::ptr&) override {}
    void set_cursor(const char*) override {}
    void transform_text(std::string&, litehtml::text_transform) override {}
    void set_clip(const litehtml::position&, const litehtml::border_radiuses&, bool, bool) override {}
    void del_clip() override {}
    litehtml::element::ptr create_element(const char*, const litehtml::string_map&,
                                          const litehtml::document::ptr&) override
    {
        return nullptr;
    }

    Node& page_;
    const Size view_;
    const Source source_;
    std::deque<Font> fonts_; // the layout knows them by their place, from 1
    std::map<std::string, Ref<Texture>> pictures_;
    Run run_;
    litehtml::document::ptr document_; // last: it calls this object as it goes
};

HtmlPage::HtmlPage(const std::string& html, Size view, Source source)
    : painter_(std::make_unique<Painter>(*this, view, std::move(source))), isLaidOut_(painter_->build(html))
{
}

HtmlPage::~HtmlPage() = default;

std::string HtmlPage::linkAt(Point place) const
{
    return isLaidOut_ ? painter_->linkAt(place) : std::string();
}

} // namespace host
