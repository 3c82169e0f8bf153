#include "shop/purchase/XWPaymentCompletionHandler.h"

#include "framework/ui/CXToast.h"
#include "game/core/net/HttpConnectionPaymentAsync.h"
#include "game/core/settings/GameData.h"
#include "game/ui/bar/HeaderData.h"

using pym::payment::PaymentResult;

namespace {

const char* textFor(PaymentResult result)
{
    switch (result) {
    case PaymentResult::Failed: return "ダイヤを購入できませんでした";
    case PaymentResult::Cancelled: return "ダイヤの購入がキャンセルされました";
    default: return "ダイヤの購入が完了しました";
    }
}

/// The header shows the new diamonds, whatever the player is doing.
void syncUserData()
{
    HttpConnectionPaymentAsync::connect(
        0, XWHttpConnector::Method::kGet, GameData::getInstance().toAppUrl("/users/info"), "",
        [](int, const std::string& text, bool ok) {
            const std::optional<JSON::Parser> answer = ok ? JSON::parse(text) : std::nullopt;
            if (answer) HeaderData::takeCurrentUser(answer->getRoot());
        });
}

} // namespace

void XWPaymentCompletionHandler::handleCompletion(PaymentResult result)
{
    gorvanApp::ui::CXToast::showMessage(textFor(result));
    if (result == PaymentResult::Success) syncUserData();
}
