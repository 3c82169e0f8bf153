#include "host/overlay/WebView.h"

#include "engine/director/director.h"
#include "host/overlay/HtmlPage.h"
#include "host/shell/Shell.h"

#include <limits>

using namespace engine;

namespace host {

namespace {

constexpr int kMostRedirects = 8;
constexpr float kLongestTap = 8; // points that a finger may move and still follow a link

uint64_t g_visits = 0;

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
    fetchThen(request, [address = request.address, redirects](WebView& view, const Fetched& page) {
        if (!page.redirect.empty() && redirects < kMostRedirects) {
            if (Shell::pageMayLoad(view.number_, page.redirect)) view.load({page.redirect}, redirects + 1);
            return;
        }
        std::string problem = page.redirect.empty() ? page.problem : "too many redirects";
        if (problem.empty()) {
            view.address_ = address;
            view.html_ = page.body;
            view.resources_.clear();
            if (!view.layOut()) problem = "it can't be laid out";
            view.setOffset({0, view.farthestOffset().y});
        }
        Shell::pageHasLoaded(view.number_, problem);
    });
}

void WebView::fetchThen(const PageRequest& request, std::function<void(WebView&, const Fetched&)> then)
{
    fetch(request, [number = number_, visit = visit_, then](const Fetched& fetched) {
        const Ref<WebView> view = Director::get().overlay().child<WebView>(number);
        if (view && view->visit_ == visit) then(*view, fetched);
    });
}

const std::string* WebView::resource(const std::string& link)
{
    const auto [known, isNew] = resources_.try_emplace(link);
    if (isNew) {
        fetchThen({resolveLink(address_, link)}, [link](WebView& view, const Fetched& fetched) {
            view.resources_[link] = fetched.body;
            view.layOut();
        });
    }
    return known->second ? &*known->second : nullptr;
}

/// The reader stays as far from the top as before.
bool WebView::layOut()
{
    if (html_.empty()) {
        setContainer(nullptr);
        return true;
    }
    const float read = offset().y - farthestOffset().y;
    const Ref<HtmlPage> page =
        make<HtmlPage>(html_, contentSize(), [this](const std::string& link) { return resource(link); });
    setContainer(page);
    setOffset({0, std::min(0.0f, farthestOffset().y + read)});
    return page->isLaidOut();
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
    if (!link.empty() && !link.starts_with('#')) Shell::followLink(resolveLink(address_, link), number_);
}

} // namespace host
