#include "shop/purchase/XWPaymentServer.h"

#include "framework/core/crypto/JsonEnvelope.h"
#include "framework/core/json/CXJsonValue.h"
#include "framework/platform/GXAppPlatform.h"
#include "game/core/json/JSON.h"
#include "game/core/net/HttpConnectionPaymentAsync.h"
#include "game/core/net/HttpConnector.h"
#include "game/core/net/Refusal.h"
#include "game/core/settings/GameData.h"
#include "game/core/settings/GorvanKeyKemo.h"
#include "game/core/text/fill.h"

#include <optional>

using gorvanApp::util::CXJsonValue;
using gorvanBase::Data::JsonEnvelope;

namespace XWPaymentServer {

namespace {

using Answered = std::function<void(bool ok, const std::string& text)>;

Connection post(int32_t pointId, const std::string& step, const std::string& json, Answered answered)
{
    const std::string path = fill("/dpoint/points/%d/android/purchase_transactions", {pointId}) + step;
    const std::string body = json.empty() ? "" : JsonEnvelope::close(json, *GorvanKeyKemo::getNetworkKey());
    const Connection connection = std::make_shared<int>();
    HttpConnectionPaymentAsync::connect(
        0, XWHttpConnector::Method::kPost, GameData::getInstance().toAppUrl(path), body,
        [connection = std::weak_ptr(connection), answered = std::move(answered)](int, const std::string& text,
                                                                                 bool ok) {
            if (!connection.expired()) answered(ok, text);
        });
    return connection;
}

Connection report(const Record& purchase, const char* step, const std::string& json, Answered answered)
{
    const std::string& id = purchase.transactionId;
    return post(purchase.pointId, "/" + (id.empty() ? Record::kNoTransaction : id) + step, json,
                std::move(answered));
}

/// Bad requests and unknown paths say nothing of the purchase: they also come from a server that is being
/// updated, or one that the player has to log in to again.
Verdict verdictOf(bool ok, const std::string& text)
{
    if (ok) return Verdict::Accepted;
    const HttpResult result = resultOfStatus(HttpConnectionPaymentAsync::errorCode(text));
    return result == HttpResult::Message || result == HttpResult::MessageAndWay ? Verdict::Refused
                                                                                : Verdict::None;
}

/// For who only wants to know whether the server has heard it.
Answered heard(Reply reply)
{
    return [reply = std::move(reply)](bool ok, const std::string& text) { reply(verdictOf(ok, text)); };
}

} // namespace

Connection startTransaction(int32_t pointId, std::function<void(bool ok, const Transaction&)> reply)
{
    return post(pointId, "", "", [reply = std::move(reply)](bool ok, const std::string& text) {
        Transaction transaction;
        if (const std::optional<JSON::Parser> json = JSON::parse(text)) {
            const JSON::Value answer = json->getRoot();
            if (answer.getValue("transaction_id").isNumber())
                transaction.id = std::to_string(JSON::getInteger64(answer, "transaction_id"));
            transaction.deferred = JSON::getBool(answer, "deferred");
        }
        reply(ok, transaction);
    });
}

Connection updateTransactionStart(const Record& purchase, Reply reply)
{
    return report(purchase, "/start", "", heard(std::move(reply)));
}

Connection updateTransactionSuccess(const Record& purchase, Reply reply)
{
    return report(purchase, "/purchase_success", "", heard(std::move(reply)));
}

Connection updateTransactionCancel(const Record& purchase, Reply reply)
{
    return report(purchase, "/purchase_cancel", "", heard(std::move(reply)));
}

Connection updateTransactionError(const Record& purchase, const std::string& error, Reply reply)
{
    return report(purchase, "/purchase_error", error, heard(std::move(reply)));
}

Connection updateTransactionDeferred(const Record& purchase, Reply reply)
{
    return report(purchase, "/purchase_deferred", "", heard(std::move(reply)));
}

Connection validateReceipt(const Record& purchase, Reply reply)
{
    CXJsonValue::Object json = {
        {"purchase", CXJsonValue::Object{{"android_purchase_data", purchase.receipt.value_or("")},
                                         {"android_product_id", purchase.productId},
                                         {"android_data_signature", purchase.signature.value_or("")}}},
        {"currency_unit", purchase.currencyCode},
    };
    if (const std::string& country = gorvanBase::GXAppPlatform::instance().countryCode; !country.empty())
        json["country_code"] = country;
    if (!purchase.priceString.empty()) json["price"] = purchase.priceString;
    return report(purchase, "/completion", CXJsonValue(json).serialize().value_or(""),
                  [reply = std::move(reply)](bool ok, const std::string& text) {
                      const std::optional<JSON::Parser> answer = JSON::parse(text);
                      const bool isRefused = ok && answer && Refusal::in(answer->getRoot());
                      reply(isRefused ? Verdict::Refused : verdictOf(ok, text));
                  });
}

} // namespace XWPaymentServer
