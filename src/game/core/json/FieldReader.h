#pragma once

#include "framework/core/util/toInteger.h"
#include "game/core/json/JSON.h"

#include <type_traits>
#include <vector>

namespace JSON {

/// Copies the members of an object into a record, one line a field:
///
///     const FieldReader read(json);
///     read("level", card.level);
///     read("ability_ids", card.abilityIds);                         // a list of numbers
///     read("command_skill", card.commandSkill, createSkillInfo);    // a record, by its own reader
///     read("quest_tickets", user.tickets, createQuestTicketInfo);   // a list of records
///
/// The field's type decides how a member is read; no answer is too wrong to be read. What is missing, or of
/// another kind, becomes 0, false, empty. A record in a record keeps its values when its object is missing.
class FieldReader {
public:
    /// What happens to the field of a missing member: records of data files bring values of their own.
    enum class Missing { Reset, Keep };

    explicit FieldReader(Value object, Missing missing = Missing::Reset)
        : object_(object), keeps_(missing == Missing::Keep)
    {
    }

    template <class Field>
    void operator()(const char* name, Field& field) const
    {
        const Value value = object_.getMember(name);
        if (value || !keeps_) assign(field, value);
    }

    template <class Record, class Reader>
    void operator()(const char* name, Record& record, Reader read) const
    {
        const Value value = object_.getMember(name);
        if (value.isObject()) read(value, record);
    }

    template <class Record, class Reader>
    void operator()(const char* name, std::vector<Record>& records, Reader read) const
    {
        const Value list = object_.getMember(name);
        if (!list && keeps_) return;
        records.clear();
        append(list, records, read);
    }

    /// A list of records that stays as it is when the member is missing or empty; false then.
    template <class Record, class Reader>
    bool unlessEmpty(const char* name, std::vector<Record>& records, Reader read) const
    {
        if (object_.getMember(name).getLength() == 0) return false;
        (*this)(name, records, read);
        return true;
    }

    /// Adds a record for every element of a list.
    template <class Record, class Reader>
    static void append(Value list, std::vector<Record>& records, Reader read)
    {
        records.reserve(records.size() + list.getLength());
        for (Value element : list)
            read(element, records.emplace_back());
    }

private:
    static void assign(int32_t& field, Value value) { field = getInteger32(value); }
    static void assign(int64_t& field, Value value) { field = getInteger64(value); }
    static void assign(uint64_t& field, Value value) { field = getUnsignedInteger64(value); }
    static void assign(bool& field, Value value) { field = getBool(value); }
    static void assign(float& field, Value value) { field = static_cast<float>(getNumber(value)); }
    static void assign(double& field, Value value) { field = getNumber(value); }
    static void assign(std::string& field, Value value) { field = getString(value); }

    /// Kinds and other small numbers are never below 0.
    template <class Small>
    requires std::is_enum_v<Small> || std::unsigned_integral<Small>
    static void assign(Small& field, Value value)
    {
        field = static_cast<Small>(toInteger<uint32_t>(getNumber(value)));
    }

    template <class Element>
    static void assign(std::vector<Element>& field, Value list)
    {
        field.clear();
        field.reserve(list.getLength());
        for (Value value : list) {
            Element element = {};
            assign(element, value);
            field.push_back(std::move(element));
        }
    }

    Value object_;
    bool keeps_;
};

} // namespace JSON
