/*
 * Reads the places once, when the shared object is made, and answers from memory afterwards;
 * without the file no number has a place.
 */
#include "game/core/config/GlitterInfo.h"

#include "game/core/json/JSON.h"

#include <cstdlib>

GlitterInfo::GlitterInfo()
{
    const auto file = JSON::parseFile("glitter.json");
    if (!file) return;
    const std::vector<std::string> numbers = file->getRoot().getKeys();
    const std::vector<JSON::Value> places = file->getRoot().getValues();
    for (size_t i = 0; i < numbers.size(); ++i) {
        // Keys and values are paired by index. Of two keys that give the same number, such as "7"
        // and "07", the first one stays.
        positions_.try_emplace(std::atoi(numbers[i].c_str()),
                               static_cast<float>(JSON::getNumber(places[i], "x")),
                               static_cast<float>(JSON::getNumber(places[i], "y")));
    }
}

std::optional<engine::Point> GlitterInfo::getPosition(int number) const
{
    const auto found = positions_.find(number);
    return found == positions_.end() ? std::nullopt : std::optional(found->second);
}
