#include "battle/NotYet.h"

#include "engine/base/log.h"

#include <set>

namespace Zyn {

void notYet(std::source_location where)
{
    static std::set<const char*> named;
    if (named.insert(where.function_name()).second)
        engine::log(std::string("not yet: ") + where.function_name());
}

} // namespace Zyn
