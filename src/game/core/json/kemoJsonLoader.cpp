#include "game/core/json/kemoJsonLoader.h"

#include "framework/core/json/KeyPath.h"

namespace kemoJson {

bool kemoJsonLoader::set_json(std::string_view text)
{
    auto parser = JSON::parse(text);
    if (!parser) return false;
    parser_ = std::move(*parser);
    return true;
}

std::string kemoJsonLoader::read_value(std::string_view path) const
{
    const JSON::Value value = gorvanBase::Data::valueAt(parser_.getRoot().asObject(), path);
    if (value.isString()) return value.asString();
    if (value.isDouble()) return gorvanBase::Data::JsonLoader::doubleToint(value.asNumber());
    if (value.isBoolean()) return value.asBoolean() ? "true" : "false";
    return value.isNULL() ? "null" : kParseError;
}

} // namespace kemoJson
