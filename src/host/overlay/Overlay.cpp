/*
 * Puts toasts, questions and web pages on the director's overlay node and finds toasts and pages
 * there again by tag, so it keeps no pointers of its own. Pages lie lowest, questions over them,
 * toasts on top. A page has to be placed before it can be loaded, shown or removed; until then
 * those calls do nothing.
 */
#include "host/overlay/Overlay.h"

#include "engine/director/director.h"
#include "host/overlay/Question.h"
#include "host/overlay/Toasts.h"
#include "host/overlay/WebView.h"

namespace host::Overlay {

namespace {

constexpr int kPageZ = 0, kQuestionZ = 1, kToastZ = 2;
constexpr int kToastTag = -2; // pages have their numbers

WebView* page(int number)
{
    return engine::Director::get().overlay().child<WebView>(number);
}

} // namespace

void showToast(const std::string& text, int anchor, bool isLong)
{
    engine::Node& overlay = engine::Director::get().overlay();
    // Later toasts go to the same node, whose queue keeps them from overlapping.
    if (!overlay.child(kToastTag)) overlay.addChild(engine::make<Toasts>(), kToastZ, kToastTag);
    overlay.child<Toasts>(kToastTag)->add({text, anchor == 1, isLong});
}

void ask(const std::string& text, const std::string& yes, const std::string& no,
         std::function<void(bool agrees)> answered)
{
    engine::Director::get().overlay().addChild(engine::make<Question>(text, yes, no, std::move(answered)),
                                               kQuestionZ);
}

void placePage(int number, const engine::Rect& place)
{
    // Placing a number again moves its page instead of making a second one.
    if (!page(number))
        engine::Director::get().overlay().addChild(engine::make<WebView>(number), kPageZ, number);
    page(number)->setPlace(place);
}

void loadPage(int number, const PageRequest& request)
{
    if (WebView* view = page(number)) view->load(request);
}

void showPage(int number, bool shown)
{
    if (WebView* view = page(number)) view->setVisible(shown);
}

void removePage(int number)
{
    if (WebView* view = page(number)) view->remove();
}

} // namespace host::Overlay
