#include "server/rules/Tasks.h"

#include "server/rules/Deeds.h"
#include "server/rules/Progress.h"

#include <algorithm>

namespace server {

Task loadTask(Account& account, ValueMediator line, int64_t sinceDay)
{
    if (const ValueMediator id = line.getValue("cleared")) {
        const Stage* stage = account.tables.stage(id.asInteger());
        return {.done = stage && Progress(account).isCleared(*stage), .isCounted = false};
    }
    const int64_t amount = std::max<int64_t>(line.getValue("times").asInteger(1), 1);
    const std::optional<Deed> deed = deedNamed(line.getValue("deed").asString());
    if (!deed) return {.amount = amount};
    return {.done = std::min(countDeeds(account, *deed, sinceDay), amount), .amount = amount};
}

} // namespace server
