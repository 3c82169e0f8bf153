#pragma once

#include "framework/core/json/CXJsonValue.h"

#include <optional>
#include <string_view>

/// JSON values that outlive the answer they came from.
namespace kemoJson::kemoJsonObject {

using kemoValue = gorvanApp::util::CXJsonValue;

/// A copy of an object or array of an answer.
inline std::optional<kemoValue> yajlToKemoValue(gorvanBase::Data::yajlJson::ValueMediator value)
{
    return gorvanApp::util::CXJsonUtil::yajlToCXJsonValue(value);
}

/// The object that a text holds.
inline std::optional<kemoValue> jsonToKemoValue(std::string_view text)
{
    return gorvanApp::util::CXJsonUtil::jsonToCXJsonValue(text);
}

} // namespace kemoJson::kemoJsonObject
