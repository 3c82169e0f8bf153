#include "host/overlay/WebView.h"

#include "engine/director/director.h"
#include "engine/files/decoders.h"
#include "host/overlay/HtmlPage.h"
#include "host/shell/Shell.h"

#include <algorithm>
#include <limits>

using namespace engine;

namespace host {

namespace {

constexpr float kLongestTap = 8; // points that a finger may move and still follow a link

// A page may name any number of files, and is laid out anew as they come.
constexpr float kBetweenLayouts = 0.25f; // seconds, while more are on their way
constexpr size_t kMostFiles = 200;
constexpr size_t kMostOnTheirWay = 6;      // each may be a huge picture
constexpr size_t kLongestSheets = 4 << 20; // together; what is longer can't be laid out in time
constexpr auto kLongestWork = std::chrono::seconds(4);

uint64_t g_visits = 0;

/// Other links are commands to the game, which only the player's tap may give.
bool isPage(const std::string& address)
{
    return address.starts_with("https://") || address.starts_with("http://");
}

} // namespace

WebView::WebView(int number) : number_(number)
{
    setDirection(Direction::Vertical);
    setBounces(false);
    setTouchPriority(std::numeric_limits<int>::min()); // nothing of the game lies over it
    setSwallowsTouches(true);
}

void WebView::setPlace(const Rect& place)
{
    setPosition(place.x, place.y);
    setContentSize(place.size());
    layOut();
}

void WebView::load(const PageRequest& request, int redirects)
{
    visit_ = ++g_visits;
    if (!layouter_) layouter_ = std::make_unique<PageLayouter>(); // starts while the page is fetched
    fetchThen(request, visit_, [address = request.address, redirects](WebView& view, const Fetched& page) {
        if (isPage(page.redirect) && redirects < kMostRedirects) {
            if (Shell::pageMayLoad(view.number_, page.redirect)) view.load({page.redirect}, redirects + 1);
            return;
        }
        std::string problem = page.redirect.empty() ? page.problem : "it leads nowhere";
        if (problem.empty()) {
            view.page_ = {view.visit_, address, page.body, std::move(view.layouter_)};
            if (!view.layOut()) problem = "it can't be laid out";
            view.setOffset({0, view.farthestOffset().y});
        }
        Shell::pageHasLoaded(view.number_, problem);
    });
}

void WebView::fetchThen(const PageRequest& request, uint64_t visit,
                        std::function<void(WebView&, const Fetched&)> then)
{
    fetch(request, [number = number_, visit, then](const Fetched& fetched) {
        const Ref<WebView> view = Director::get().overlay().child<WebView>(number);
        if (view && (visit == view->visit_ || visit == view->page_.visit)) then(*view, fetched);
    });
}

/// Each file once, and a few at a time.
void WebView::fetchFiles()
{
    const auto* page = as<HtmlPage>(container());
    if (!page) return;
    for (const std::string& link : page->missing()) {
        if (page_.asked.size() >= kMostFiles || page_.onTheirWay() >= kMostOnTheirWay) return;
        if (!page_.asked.insert(link).second) continue;
        fetchThen({.address = resolveLink(page_.address, link), .isFile = true}, page_.visit,
                  [link](WebView& view, const Fetched& fetched) {
                      view.addFile(link, fetched);
                      view.goOn();
                  });
    }
}

void WebView::addFile(const std::string& link, const Fetched& fetched)
{
    PageFile& file = page_.files[link];
    page_.sheetLength += fetched.body.size();
    if (page_.sheetLength <= kLongestSheets) file.sheet = fetched.body;
    if (page_.pixels >= kMostPixels) return;
    page_.pixels += int64_t{fetched.picture.width()} * fetched.picture.height();
    file.picture = Texture::create(fetched.picture);
}

/// A page of many files would soon have used up its time if it were laid out for each. Half of it is kept for
/// the last, so that a slow connection costs no pictures either.
void WebView::goOn()
{
    const auto work = page_.layouter->computed();
    if (work >= kLongestWork) return;
    fetchFiles();
    if (page_.onTheirWay() == 0)
        after<&WebView::layOut>(0);
    else if (work < kLongestWork / 2 && !isTiming<&WebView::layOut>())
        after<&WebView::layOut>(kBetweenLayouts);
}

/// The reader stays as far from the top as before.
bool WebView::layOut()
{
    if (page_.html.empty()) {
        setContainer(nullptr);
        return true;
    }
    const float read = offset().y - farthestOffset().y;
    const auto layout = page_.layouter->layOut(page_.html, contentSize(), page_.files);
    const Ref<HtmlPage> page = make<HtmlPage>(layout.value_or(""), contentSize(), page_.files);
    setContainer(page);
    setOffset({0, std::min(0.0f, farthestOffset().y + read)});
    fetchFiles();
    if (!layout) page_.html.clear(); // nor would there be one the next time
    return layout.has_value();
}

bool WebView::touchBegan(Touch* touch)
{
    if (!isVisible() || !bounds().contains(touch->location())) return false;
    ScrollView::touchBegan(touch);
    return true;
}

void WebView::touchEnded(Touch* touch)
{
    ScrollView::touchEnded(touch);
    const auto* page = as<HtmlPage>(container());
    if (!page || (touch->location() - touch->start()).length() > kLongestTap) return;
    const std::string link = page->linkAt(page->toLocal(touch->location()));
    if (!link.empty() && !link.starts_with('#')) Shell::followLink(resolveLink(page_.address, link), number_);
}

} // namespace host
