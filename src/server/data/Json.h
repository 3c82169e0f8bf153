#pragma once

#include "framework/core/json/CXJsonValue.h"

namespace server {

// How answers are written: Object{{"level", 12}, {"units", Array{1, 2}}}.
using Json = gorvanApp::util::CXJsonValue;
using Object = Json::Object;
using Array = Json::Array;

// How requests and tables are read: what is missing reads as 0, false or empty.
using gorvanBase::Data::yajlJson::ValueMediator;

/// An object or array of a table or request, for an answer.
inline Json copyOf(ValueMediator value)
{
    return gorvanApp::util::CXJsonUtil::yajlToCXJsonValue(value).value_or(Json());
}

/// The members of both objects; where both have one, that of `above`.
inline Object overlaid(Object below, Json above)
{
    above.object().merge(below);
    return std::move(above.object());
}

/// A small number of a table.
inline int whole(ValueMediator value, int otherwise = 0)
{
    return static_cast<int>(value.asInteger(otherwise));
}

} // namespace server
