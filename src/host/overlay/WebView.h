#pragma once

#include "engine/ui/scroll_view.h"
#include "host/overlay/Fetch.h"
#include "host/overlay/PageLayout.h"

#include <memory>
#include <set>
#include <string>
#include <vector>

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
    /// Fetches for the page of this visit; the answer is dropped when that is neither shown nor on its way.
    void fetchThen(const PageRequest& request, uint64_t visit,
                   std::function<void(WebView&, const Fetched&)> then);
    void fetchFiles();
    void addFile(const std::string& link, const Fetched& fetched);
    /// After a file has come: asks for the next ones, and soon shows the page with it.
    void goOn();
    /// False for a page that can't be.
    bool layOut();

    struct Page {
        uint64_t visit = 0;
        std::string address;
        std::string html;
        std::unique_ptr<PageLayouter> layouter;
        PageFiles files;
        std::set<std::string> asked; ///< the links of its files, also of those on their way
        size_t sheetLength = 0;      ///< of its style sheets
        int64_t pixels = 0;          ///< of its pictures

        size_t onTheirWay() const { return asked.size() - files.size(); }
    };

    const int number_;
    uint64_t visit_ = 0;                     // the last load; they're counted over all views
    std::unique_ptr<PageLayouter> layouter_; // for the page that is on its way
    Page page_;
};

} // namespace host
