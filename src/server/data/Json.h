#pragma once

#include "framework/core/json/CXJsonValue.h"

namespace server {

// How answers are written: Object{{"level", 12}, {"units", Array{1, 2}}}.
using Json = gorvanApp::util::CXJsonValue;
using Object = Json::Object;
using Array = Json::Array;

// How requests and tables are read: what is missing reads as 0, false or empty.
using gorvanBase::Data::yajlJson::ValueMediator;

/// A value of a table or request, for an answer.
inline Json copyOf(ValueMediator value)
{
    return gorvanApp::util::CXJsonUtil::yajlToCXJsonValue(value).value_or(Json());
}

} // namespace server
