#include "host/layout/Painter.h"

#include "engine/text/fonts.h"
#include "engine/text/line_break.h"
#include "engine/text/utf8.h"
#include "host/overlay/PageMark.h"

#include <algorithm>
#include <cmath>
#include <litehtml/litehtml.h>
#include <litehtml/utf8_strings.h>
#include <set>
#include <utility>
#include <vector>

using namespace engine;

namespace host {

namespace {

// The game draws the page in each frame. What lies on a screenful of it may cover that so many times over.
constexpr int64_t kScreenful = 480; // pixels of height
constexpr int64_t kMostLayers = 100;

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

Colour colourOf(const litehtml::web_color& colour)
{
    return {colour.red, colour.green, colour.blue};
}

bool isBlank(char32_t letter)
{
    return std::u32string_view(U" \t\n\r\f").find(letter) != std::u32string_view::npos;
}

/// Answers the layout's questions, and notes what it paints.
class Painter : public litehtml::document_container {
public:
    using File = PageSource::File;

    explicit Painter(const PageSource& page) : view_(page.view), files_(page.files) {}
    virtual ~Painter() = default;

    std::string paint(const std::string& html)
    {
        litehtml::context browser;
        browser.load_master_stylesheet(kUsualStyle);
        const int width = static_cast<int>(view_.width);
        const auto layOut = [&] {
            auto document = litehtml::document::createFromUTF8(html.c_str(), this, &browser);
            document->render(width);
            return document;
        };
        auto document = layOut();
        if (document->width() > width && keepsWords_) {
            longestWord_ = 0; // the columns of a table may be too narrow for whole ones
            const auto narrower = layOut();
            if (narrower->width() < document->width()) document = narrower;
        }
        all_ = {0, 0, width, std::max(static_cast<int>(view_.height), document->height())};
        painted_.resize(static_cast<size_t>(all_.height / kScreenful + 1));
        add(PageMark::kPage, all_);
        fillBox(all_, {255, 255, 255});
        document->draw(0, 0, 0, &all_);
        endRun();
        if (document->root()) addLinks(*document->root(), "");
        const bool isTooMuch = std::ranges::max(painted_) > kMostLayers * kScreenful * width;
        return isTooMuch ? "" : std::move(marks_);
    }

private:
    struct Font {
        int size;
        bool isBold, isUnderlined;
    };
    /// The layout paints word by word; words that follow one another alike become one text.
    struct Run {
        std::string text;
        litehtml::uint_ptr font = 0;
        litehtml::web_color colour;
        litehtml::position box;
    };

    void add(PageMark mark, const litehtml::position& box, std::string_view text = {})
    {
        mark.x = box.x;
        mark.y = box.y;
        mark.width = box.width;
        mark.height = box.height;
        mark.add(marks_, text);
        if (mark.kind == PageMark::kBox || mark.kind == PageMark::kText || mark.kind == PageMark::kPicture)
            countPixels(box);
    }
    void countPixels(const litehtml::position& box)
    {
        const int64_t bottom = std::min<int64_t>(int64_t{box.y} + box.height, all_.height);
        for (int64_t y = std::max(box.y, 0), end = 0; y < bottom; y = end) {
            const int64_t screenful = y / kScreenful;
            end = std::min(bottom, (screenful + 1) * kScreenful);
            painted_[static_cast<size_t>(screenful)] += (end - y) * std::max(box.width, 0);
        }
    }
    void add(PageMark::Kind kind, const litehtml::position& box, std::string_view text = {})
    {
        add(PageMark{.kind = kind}, box, text);
    }

    void fillBox(const litehtml::position& box, const litehtml::web_color& colour)
    {
        if (colour.alpha == 0 || box.width <= 0 || box.height <= 0) return;
        add({.kind = PageMark::kBox, .colour = colourOf(colour), .opacity = colour.alpha}, box);
    }

    void endRun()
    {
        const Run run = std::exchange(run_, {});
        if (run.text.empty()) return;
        const Font& font = fonts_[run.font - 1];
        add({.kind = PageMark::kText,
             .colour = colourOf(run.colour),
             .fontSize = static_cast<uint16_t>(font.size),
             .isBold = font.isBold},
            run.box, run.text);
        if (font.isUnderlined) fillBox({run.box.x, run.box.bottom() - 2, run.box.width, 1}, run.colour);
    }

    /// What lies in a line counts word by word: a link can begin in one line and end in another.
    void addLinks(const litehtml::element& element, std::string_view link)
    {
        if (element.get_tagName() == std::string_view("a")) link = element.get_attr("href", "");
        if (!link.empty() && element.get_display() != litehtml::display_inline)
            add(PageMark::kLink, element.get_placement(), link);
        for (size_t i = 0; i < element.get_children_count(); ++i)
            addLinks(*element.get_child(static_cast<int>(i)), link);
    }

    /// Null for one that hasn't come.
    const File* file(const std::string& link)
    {
        const auto found = files_.find(link);
        if (found != files_.end()) return &found->second;
        if (missing_.insert(link).second) add(PageMark::kFile, {}, link);
        return nullptr;
    }

    // --- Text

    litehtml::uint_ptr create_font(const char*, int size, int weight, litehtml::font_style,
                                   unsigned decoration, litehtml::font_metrics* metrics) override
    {
        const Font& font = fonts_.emplace_back(Font{std::clamp(size, 1, 200), weight >= kBoldWeight,
                                                    (decoration & litehtml::font_decoration_underline) != 0});
        metrics->height = static_cast<int>(std::ceil(Fonts::lineHeight("", static_cast<float>(font.size))));
        metrics->descent = metrics->height / 5;
        metrics->ascent = metrics->height - metrics->descent;
        metrics->x_height = size / 2;
        return fonts_.size();
    }

    int text_width(const char* text, litehtml::uint_ptr font) override
    {
        // Between two marks, because a label leaves out the blanks at its ends.
        const auto width = [&](const std::string& some) {
            return Fonts::measure(some, "", static_cast<float>(fonts_[font - 1].size)).width;
        };
        return static_cast<int>(std::lround(width('|' + std::string(text) + '|') - width("||")));
    }

    /// Japanese has no blanks: lines end before words, as in the game's own texts.
    void split_text(const char* whole, const std::function<void(const char*)>& onWord,
                    const std::function<void(const char*)>& onSpace) override
    {
        const std::u32string text = charactersOf(whole);
        const auto give = [&](const auto& on, size_t first, size_t end) {
            on(litehtml::wchar_to_utf8({text.begin() + first, text.begin() + end}));
        };
        for (size_t first = 0, end = 0; first < text.size(); first = end) {
            end = first + 1;
            if (isBlank(text[first])) {
                give(onSpace, first, end);
                continue;
            }
            while (end < text.size() && !isBlank(text[end]) && !startsWord(text, end))
                ++end;
            const bool isParted = end - first > longestWord_;
            for (size_t i = first + 1; i < end; ++i) {
                if (!mayBreak(text, i)) continue;
                if (isParted) give(onWord, std::exchange(first, i), i);
                keepsWords_ |= !isParted;
            }
            give(onWord, first, end);
        }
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
        const File* picture = file(link);
        size.width = picture ? static_cast<int>(picture->size.width) : 0;
        size.height = picture ? static_cast<int>(picture->size.height) : 0;
    }

    void draw_background(litehtml::uint_ptr, const litehtml::background_paint& ground) override
    {
        endRun();
        fillBox(ground.is_root ? all_ : ground.clip_box, ground.color);
        if (ground.image.empty() || !file(ground.image)) return;
        add(PageMark::kPicture,
            {ground.position_x, ground.position_y, ground.image_size.width, ground.image_size.height},
            ground.image);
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
        if (const File* named = file(link)) text = named->sheet;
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

    const Size view_;
    const std::map<std::string_view, File>& files_;
    std::vector<Font> fonts_; // the layout knows them by their place, from 1
    std::set<std::string> missing_;
    litehtml::position all_;
    std::vector<int64_t> painted_; // pixels on each screenful
    size_t longestWord_ = 12;      // half a line; a longer one is parted where its line is full
    bool keepsWords_ = false;      // that could be parted
    Run run_;
    std::string marks_;
};

} // namespace

std::string paint(const PageSource& page)
{
    return Painter(page).paint(std::string(page.html));
}

} // namespace host
