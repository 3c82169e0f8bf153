#include "tests/play/playground/Pages.h"

#include "engine/files/image.h"
#include "framework/platform/GXWebView.h"
#include "server/http/HttpServer.h"

using namespace gorvanBase;

namespace {

constexpr int kPage = 1;

constexpr char kStyle[] =
    "body { background: #fff8e7; color: #1b1636 } h1 { border-bottom: 2px solid #e0a020 }"
    "td { border: 1px solid #8878c8; padding: 3px } .gap { height: 300px }";

std::string dot()
{
    engine::Bytes pixels;
    for (int i = 0; i < 16 * 16; ++i)
        pixels.insert(pixels.end(), {static_cast<uint8_t>(i), 90, 200, 255});
    const engine::Bytes file = engine::Image(16, 16, pixels).png();
    return {file.begin(), file.end()};
}

server::HttpResponse serve(const server::HttpRequest& request)
{
    if (request.path == "/site/style.css") return {.body = kStyle, .headers = {{"Content-Type", "text/css"}}};
    if (request.path == "/site/dot.png") return {.body = dot()};
    if (request.path == "/site/moved") return {.status = 302, .headers = {{"Location", "second"}}};
    if (request.path == "/site/trap") return {.status = 302, .headers = {{"Location", "game://close"}}};
    const std::string head =
        "<link rel=stylesheet href=style.css><p>visitor: [" + std::string(request.header("X-Visitor")) + "]";
    if (request.path == "/site/second")
        return {.body =
                    head + "<h1>Second page</h1><a href='game://close'>Close</a><p><a href=trap>Trap</a>"};
    return {.body = head + R"(<h1><img src=dot.png> おしらせ</h1>
        <p>こんやは<b>星ふりの夜まつり</b>です。ちょうちんに火をともして、ねぼけた動物たちを起こしましょう。 Words
        break at their blanks, as everywhere.</p>
        <ul><li>ひとつめ<li>ふたつめ</ul><ol><li>one<li>two</ol>
        <table><tr><td>ダイヤ<td>5こ<tr><td>コイン<td>3000</table>
        <div class=gap></div><p><a href=moved>Read on</a>)"};
}

} // namespace

void openPage(engine::Callback closed)
{
    static auto& site = *new server::HttpServer(serve); // its threads run to the end of the process
    setCallbackForWebViewShouldStartLoadWithRequest([closed](const std::string& address, int, int) {
        if (address != "game://close") return true;
        removeWebView(kPage);
        closed();
        return false;
    });
    addWebViewWithHeader({15, 70, 290, 340}, site.url() + "/site/first", {{"X-Visitor", "ゆうき"}},
                         {.number = kPage, .isDesign = true});
}
