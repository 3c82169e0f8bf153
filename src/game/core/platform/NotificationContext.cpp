/*
 * Sends the device's push token to the game server together with the installation's key. create()
 * has to store the key first; the platform's callback then moves to the frame thread, where
 * sendToken() queues the request. The answer clears the key, so later tokens are dropped until
 * create() is called again.
 */
#include "game/core/platform/NotificationContext.h"

#include "engine/director/director.h"
#include "game/core/json/JSON.h"
#include "game/core/net/HttpConnectorTable.h"
#include "game/core/net/HttpManager.h"
#include "game/core/settings/GameData.h"

namespace {

std::string key; // of the installation, until the server knows the address

void sendToken(const std::string& token)
{
    if (key.empty()) return;
    gorvanBase::Data::yajlJson::Generator json;
    json.openObject();
    json.addKeyValue("uuid", key);
    json.addKeyValue("push_notification_token", token);
    json.closeObject();

    auto connector = std::make_shared<HttpConnector>();
    connector->url = GameData::getInstance().toAppUrl("/users/token");
    connector->method = gorvanBase::Net::WebRequest::kPost;
    connector->requestJson = json.getBuffer();
    HttpManager::sendJsonQueue(connector, false, [](const HttpConnectorPtr& answered) {
        HttpConnectorTable::removeConnector(*answered);
        key.clear();
    });
}

} // namespace

bool NotificationContext::create(const std::string& uuid)
{
    key = uuid;
    return !key.empty();
}

void NotificationContext::callbackForRegistNotification(const std::string& token)
{
    // Captured by value, because the task runs later, when the caller's string may be gone.
    if (!token.empty()) engine::Director::get().post([token] { sendToken(token); });
}
