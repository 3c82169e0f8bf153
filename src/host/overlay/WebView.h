#pragma once

#include "engine/ui/scroll_view.h"
#include "host/overlay/Fetch.h"

#include <map>
#include <optional>
#include <string>

namespace host {

/// A web page over the game: fetches it with its pictures and style sheets, lets a finger scroll it, and
/// tells the shell when it has come and which link the player taps. Its tag is its number.
class WebView : public engine::ScrollView {
public:
    explicit WebView(int number);

    void setPlace(const engine::Rect& place);
    /// The old page stays until the new one has come.
    void load(const PageRequest& request, int redirects = 0);

    bool touchBegan(engine::Touch* touch) override;
    void touchEnded(engine::Touch* touch) override;

private:
    /// Fetches for the present page; the answer is dropped when another has been asked for since.
    void fetchThen(const PageRequest& request, std::function<void(WebView&, const Fetched&)> then);
    const std::string* resource(const std::string& link);
    /// False for a page that can't be.
    bool layOut();

    const int number_;
    uint64_t visit_ = 0; // counts the loads of all views
    std::string address_;
    std::string html_;
    std::map<std::string, std::optional<std::string>> resources_; // by link; nothing while it's on its way
};

} // namespace host
