#pragma once

#include "battle/resume/HexRecord.h"
#include "framework/core/json/CXJsonValue.h"
#include "game/core/json/JSON.h"
#include "game/core/records/DatabaseConnector.h"

#include <functional>

/// The table in which a battle is saved: a JSON object in each row.
namespace Zyn::Resume {

inline constexpr std::string_view kTable = "battle_resume";

enum class Row {
    Start = 1,
    Units = 2,
    RoundCount = 3,
    BackgroundName = 4,
    RandomList = 5,
    SentExecute = 6,
    ContinueTransaction = 7,
    Walls = 8,
    RepopUnits = 9,
    LimitBattleMaps = 10,
    // Each list of rewards has three rows: records, texts, content types.
    CharacterRewards = 11,
    TowerRewards = 14,
    ExtraQuestRewards = 17,
    SoulPokerStart = 20,
    SoulPokerRunning = 21,
    RequestKey = 22,
    LeaderSkills = 23,
    QuestSkills = 24,
    Paint = 25,
    TimeAttack = 26,
    BackgroundFlip = 27,
    BackgroundColour = 28,
    ChallengeRewards = 29, // three rows, too
};

/// While it lives, all rows that are written are stored together or not at all.
class Together {
public:
    Together() { database_.begin(); }

private:
    DatabaseConnector database_;
};

/// The members of an object. One function names them, and serves for writing as for reading:
///
///     const auto keys = [&](Keys& key) {
///         key("places", walls.places);        // numbers, flags, texts, and pairs or lists of them
///         key.hex("marks", marks);            // a record, or a list of them
///     };
///     write(Row::Walls, keys);
///
/// A member that is missing reads as 0, false or empty.
class Keys {
public:
    using Json = gorvanApp::util::CXJsonValue;

    explicit Keys(Json::Object& to) : to_(&to) {}
    explicit Keys(JSON::Value from) : from_(from) {}

    bool reads() const { return !to_; }

    template <class Field>
    void operator()(const char* name, Field& field)
    {
        if (reads())
            take(from_.getMember(name), field);
        else
            (*to_)[name] = give(field);
    }

    template <class Record>
    void hex(const char* name, Record& record)
    {
        std::string text = reads() ? "" : serialize(record);
        (*this)(name, text);
        if (reads()) deserialize(text, record);
    }

    template <class Record>
    void hex(const char* name, std::vector<Record>& records)
    {
        std::vector<std::string> texts;
        for (const Record& record : records)
            texts.push_back(serialize(record));
        (*this)(name, texts);
        if (!reads()) return;
        records.clear();
        for (const std::string& text : texts)
            deserialize(text, records.emplace_back());
    }

    /// A list of objects.
    template <class Record>
    void list(const char* name, std::vector<Record>& records, void (*keysOf)(Keys&, Record&))
    {
        if (reads()) {
            records.clear();
            for (JSON::Value element : from_.getMember(name)) {
                Keys keys(element);
                keysOf(keys, records.emplace_back());
            }
            return;
        }
        Json::Array& elements = (*to_)[name].array();
        for (Record& record : records) {
            Keys keys(elements.emplace_back().object());
            keysOf(keys, record);
        }
    }

    /// An object in this one.
    Keys in(const char* name) { return reads() ? Keys(from_.getMember(name)) : Keys((*to_)[name].object()); }

private:
    template <class Field>
    static Json give(const Field& field)
    {
        if constexpr (std::is_enum_v<Field>) {
            return static_cast<int64_t>(field);
        } else if constexpr (std::is_constructible_v<Json, Field>) {
            return field;
        } else if constexpr (requires { field.second; }) {
            return Json::Array{field.first, field.second};
        } else {
            Json::Array elements;
            for (const auto& element : field)
                elements.push_back(give(element));
            return elements;
        }
    }

    template <class Field>
    static void take(JSON::Value value, Field& field)
    {
        if constexpr (std::is_same_v<Field, bool>) {
            field = JSON::getBool(value);
        } else if constexpr (std::is_same_v<Field, std::string>) {
            field = JSON::getString(value);
        } else if constexpr (std::is_integral_v<Field> || std::is_enum_v<Field>) {
            field = static_cast<Field>(JSON::getInteger64(value));
        } else if constexpr (requires { field.second; }) {
            take(value.getValue(0), field.first);
            take(value.getValue(1), field.second);
        } else {
            field.clear();
            for (JSON::Value element : value)
                take(element, field.emplace_back());
        }
    }

    Json::Object* to_ = nullptr;
    JSON::Value from_;
};

using KeysOfRow = std::function<void(Keys&)>;

void write(Row row, const KeysOfRow& keys);
/// False, and nothing is read, when the row is missing, empty or damaged.
bool read(Row row, const KeysOfRow& keys);
void empty(Row row);

// Many rows have only one member.

template <class Field>
void writeOne(Row row, const char* name, Field value)
{
    write(row, [&](Keys& key) { key(name, value); });
}

template <class Field>
Field readOne(Row row, const char* name, Field otherwise = {})
{
    read(row, [&](Keys& key) { key(name, otherwise); });
    return otherwise;
}

template <class Record>
void writeRecords(Row row, const char* name, std::vector<Record> records)
{
    write(row, [&](Keys& key) { key.hex(name, records); });
}

template <class Record>
std::vector<Record> readRecords(Row row, const char* name)
{
    std::vector<Record> records;
    read(row, [&](Keys& key) { key.hex(name, records); });
    return records;
}

} // namespace Zyn::Resume
