#pragma once

#include "framework/core/json/Generator.h"
#include "framework/core/json/Parser.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace gorvanBase::Data::GX159 {
class GorvanKey;
}

/// How the game reads answers of the server and its own data files.
///
/// A member that is missing, or of another kind than asked for, reads as 0, false or an empty text. Arrays
/// are walked with `for (JSON::Value unit : answer.getValue("units"))`.
namespace JSON {

using Value = gorvanBase::Data::yajlJson::ValueMediator;
using Parser = gorvanBase::Data::yajlJson::Parser;

/// The parser owns the values: keep it while they are read.
std::optional<Parser> parse(std::string_view text);
/// A data file, from the archives first. One that is enciphered needs its key. Nothing when it is missing or
/// no JSON.
std::optional<Parser> parseFile(const std::string& name,
                                const gorvanBase::Data::GX159::GorvanKey* key = nullptr);

double getNumber(Value value);
/// Fractions are cut off, and what is too large stops at the greatest value.
int64_t getInteger64(Value value);
uint64_t getUnsignedInteger64(Value value);
/// The lower half of the 64-bit number.
int32_t getInteger32(Value value);
bool getBool(Value value, bool otherwise = false);
std::string getString(Value value);

inline double getNumber(Value object, const char* name)
{
    return getNumber(object.getValue(name));
}
inline int64_t getInteger64(Value object, const char* name)
{
    return getInteger64(object.getValue(name));
}
inline uint64_t getUnsignedInteger64(Value object, const char* name)
{
    return getUnsignedInteger64(object.getValue(name));
}
inline int32_t getInteger32(Value object, const char* name)
{
    return getInteger32(object.getValue(name));
}
inline bool getBool(Value object, const char* name, bool otherwise = false)
{
    return getBool(object.getValue(name), otherwise);
}
inline std::string getString(Value object, const char* name)
{
    return getString(object.getValue(name));
}

/// Whether a key of the object contains the name: "user_card_id" answers to "card_id".
bool existKey(Value object, std::string_view name);

/// The text of an object or array. Nulls become empty texts; without members the whole text is empty.
std::string serialize(Value value);

} // namespace JSON
