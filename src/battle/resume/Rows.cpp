#include "battle/resume/Rows.h"

namespace Zyn::Resume {

void write(Row row, const KeysOfRow& keysOfRow)
{
    Keys::Json object;
    Keys keys(object.object());
    keysOfRow(keys);
    // A battle that can't be saved is played on all the same.
    DatabaseConnector().write(kTable, static_cast<int64_t>(row), object.serialize().value_or(""));
}

bool read(Row row, const KeysOfRow& keysOfRow)
{
    std::string text;
    DatabaseConnector().read(kTable, static_cast<int64_t>(row), text);
    const std::optional<JSON::Parser> object = text.empty() ? std::nullopt : JSON::parse(text);
    if (!object) return false;
    Keys keys(object->getRoot());
    keysOfRow(keys);
    return true;
}

void empty(Row row)
{
    DatabaseConnector().write(kTable, static_cast<int64_t>(row), "");
}

} // namespace Zyn::Resume
