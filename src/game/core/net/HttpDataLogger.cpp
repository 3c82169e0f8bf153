#include "game/core/net/HttpDataLogger.h"

#include "framework/core/crypto/JsonEnvelope.h"
#include "game/core/json/kemoJsonWriter.h"
#include "game/core/net/XWHttpConnector.h"
#include "game/core/records/PersonalDatabase.h"
#include "game/core/records/TutorialDatabase.h"
#include "game/core/settings/GameData.h"
#include "game/core/settings/GorvanKeyKemo.h"

namespace {

constexpr int kMostTries = 4;

/// Any answer will do, also an error: the server has had the record.
void post(const std::string& record, int triesLeft)
{
    // The session may have ended meanwhile, and its key with it.
    if (triesLeft == 0 || PersonalDatabase::getInstance()->getSession().empty()) return;
    const auto connector = XWHttpConnector::create(GameData::getInstance().toAppUrl("/client_logs"),
                                                   gorvanBase::Net::WebRequest::kPost);
    connector->setRequestBody(gorvanBase::Data::JsonEnvelope::close(record, *GorvanKeyKemo::getNetworkKey()));
    connector->setAsyncErrorCallback([=](const XWHttpError&) { post(record, triesLeft - 1); });
    connector->connect();
}

} // namespace

void HttpDataLogger::send(const std::string& record)
{
    post(record, kMostTries);
}

void HttpDataLogger::tutorial(int64_t progress)
{
    if (!TutorialDatabase::getInstance()->isTuteePlayer) return;
    kemoJson::kemoJsonWriter record;
    record.set_value_str("log.type", "tutorial");
    record.set_value_num("log.message.progress", progress);
    send(record.get_jsondata());
}
