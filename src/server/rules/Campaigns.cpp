#include "server/rules/Campaigns.h"

namespace server {

bool runsCampaign(const Tables& tables, const std::string& name, int64_t day)
{
    const ValueMediator campaign = tables.get("campaigns").getValue("calendar").getMember(name);
    const int64_t every = campaign.getValue("every").asInteger();
    if (every < 1) return false;
    const int64_t sinceBegin = (day - campaign.getValue("day").asInteger()) % every;
    return (sinceBegin + every) % every < campaign.getValue("days").asInteger(1);
}

} // namespace server
