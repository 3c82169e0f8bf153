#include "game/core/net/ErrorNotice.h"

#include "game/core/json/JSON.h"
#include "game/core/net/HttpConnectorTable.h"
#include "game/core/platform/LinkerKemo.h"
#include "game/core/screen/Notice.h"
#include "game/core/screen/RedirectScene.h"
#include "game/core/settings/GameData.h"
#include "game/core/text/fill.h"

namespace {

/// What the answer of the player does.
enum class Way {
    Leave,   ///< any button leads to the screen
    Support, ///< the second button opens the contact page first
    Retry,   ///< the first button sends the request again
};

struct ErrorNotice {
    Notice notice;
    Way way;
    int redirect;
};

constexpr int kTop = static_cast<int>(Redirect::Top);
constexpr int kStart = static_cast<int>(Redirect::Start);
/// The dialog has room for so much of the player's code.
constexpr size_t kLongestUserCode = 16;

std::string textForSupport()
{
    std::string text =
        "エラーが発生しました。\nお手数ですが、再度ゲームにログイン頂きますようお願い申し上げます。\n"
        "状況が改善しない場合はカスタマーサポートへお問い合わせください。";
    const std::string code = GameData::getInstance().userCode.substr(0, kLongestUserCode);
    return code.empty() ? text : text + "\n[ユーザID] " + code;
}

ErrorNotice general()
{
    return {{.message = "予期しない通信エラーが発生しました。\n"
                        "リトライをしても復旧しない場合はタイトルへ戻るようにお願いします。",
             .buttons = {"リトライをする", "タイトルへ戻る"}},
            Way::Retry,
            kTop};
}

ErrorNotice noticeFor(const HttpConnector& connector)
{
    const std::string message = connector.answer().getValue("message").asString();
    switch (connector.result) {
    case HttpResult::Unauthorized:
        return {{.message = "サーバーとの接続が切断されました。\n"
                            "お手数ですが、再度ゲームにログイン頂きますようお願い申し上げます",
                 .hasFrame = false},
                Way::Support,
                kStart};
    case HttpResult::ServerError:
    case HttpResult::NotFound:
    case HttpResult::TooLarge:
        return {{.message = textForSupport(), .buttons = {"再ログイン", "問い合わせ"}}, Way::Support, kTop};
    case HttpResult::BadRequest:
        return {{.message = "不正なリクエストです。\n"
                            "お手数ですが、再度ゲームにログイン頂きますようお願い申し上げます"},
                Way::Leave,
                kTop};
    case HttpResult::Message:
        if (message.empty()) break;
        return {{.message = message, .buttons = {"リトライ", "問い合わせ"}}, Way::Support, kStart};
    case HttpResult::MessageAndWay: {
        if (message.empty()) break;
        const int64_t redirect = JSON::getInteger64(connector.answer(), "redirect_id");
        if (redirect <= 0) return {{.message = message}, Way::Leave, kTop};
        const std::string button = JSON::getString(connector.answer(), "button");
        return {{.message = message, .buttons = {button.empty() ? "OK" : button}},
                Way::Leave,
                static_cast<int>(redirect)};
    }
    default: break;
    }
    return general();
}

} // namespace

void askToLogInAgain(std::string message, int32_t code, engine::Node* screen)
{
    const std::string user = GameData::getInstance().userCode.substr(0, kLongestUserCode);
    if (!user.empty()) message += fill("\n[ユーザID] %s\n[code] %d", {user, code});
    const auto answered = [](int result) {
        if (result != Notice::kYes) LinkerKemo::linkToFaq();
        HttpConnectorTable::clearConnectorAll();
        RedirectScene::go(Redirect::Start);
    };
    Notice{.message = std::move(message), .buttons = {"再ログイン", "問い合わせ"}, .answered = answered}.show(
        screen);
}

void showErrorNotice(const FailedRequest& failed, engine::Node* screen)
{
    ErrorNotice error = noticeFor(failed.connector());
    const bool asks = error.notice.buttons.size() > 1;
    // The request is held as long as the dialog is.
    error.notice.answered = [failed, asks, way = error.way, redirect = error.redirect](int result) {
        if (way == Way::Retry && result == Notice::kYes) return failed.retry();
        if (way == Way::Support && asks && result != Notice::kYes) LinkerKemo::linkToFaq();
        HttpConnectorTable::clearConnectorAll();
        RedirectScene::go(redirect);
    };
    error.notice.show(screen);
}
