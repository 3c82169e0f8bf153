#include "game/core/records/UnitCategory.h"

#include "game/core/json/FieldReader.h"

#include <algorithm>

void UnitCategory::loadFrogNumber()
{
    if (const std::optional<JSON::Parser> file = JSON::parseFile("unit_frog_info.json"))
        JSON::FieldReader(file->getRoot())("frog_numbers", frogNumbers_);
}

bool UnitCategory::isFrog(int32_t number)
{
    if (frogNumbers_.empty()) loadFrogNumber();
    return std::ranges::count(frogNumbers_, number) > 0;
}
