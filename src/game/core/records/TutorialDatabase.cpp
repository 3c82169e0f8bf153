#include "game/core/records/TutorialDatabase.h"

#include "framework/core/time/Clock.h"
#include "game/core/json/JSON.h"
#include "game/core/json/kemoJsonWriter.h"
#include "game/core/records/DatabaseConnector.h"

namespace {

constexpr const char* kTable = "tutorial";
constexpr int64_t kFirstCardRow = 8, kPlayerRow = 9;

bool write(int64_t row, kemoJson::kemoJsonWriter& content)
{
    content.set_value_str("updated_at", std::to_string(gorvanBase::Clock::milliseconds()));
    return DatabaseConnector().write(kTable, row, content.get_jsondata());
}

} // namespace

void TutorialDatabase::beginFor(const std::string& userCode)
{
    DatabaseConnector records;
    std::string row;
    if (records.find(kTable, kPlayerRow, row) == DatabaseConnector::Row::Unreadable) return;
    const auto content = JSON::parse(row);
    const std::string former = content ? JSON::getString(content->getRoot(), "user_code") : "";
    if (userCode.empty() || former == userCode) return;

    records.begin();
    if (!former.empty()) // else they are of a version that didn't note whose they were
        for (int64_t step = kFirstUnit; step <= kFirstCardRow; ++step)
            records.remove(kTable, step);
    kemoJson::kemoJsonWriter player;
    player.set_value_str("user_code", userCode);
    write(kPlayerRow, player);
}

bool TutorialDatabase::isTutee(kPKey step) const
{
    std::string row;
    if (!DatabaseConnector().read(kTable, step, row)) return false;
    const auto content = JSON::parse(row);
    return !content || JSON::getBool(content->getRoot(), "tutee");
}

bool TutorialDatabase::updateTutee(kPKey step, bool isTutee)
{
    kemoJson::kemoJsonWriter content;
    content.set_value_bool("tutee", isTutee);
    return write(step, content);
}

int32_t TutorialDatabase::getFirstCardId() const
{
    std::string row;
    DatabaseConnector().read(kTable, kFirstCardRow, row);
    const auto content = JSON::parse(row);
    return content ? JSON::getInteger32(content->getRoot(), "card_id") : 0;
}

bool TutorialDatabase::setFirstCardId(int32_t cardId)
{
    kemoJson::kemoJsonWriter content;
    content.set_value_num("card_id", cardId);
    return write(kFirstCardRow, content);
}
