#include "events/rewards/RewardReceipt.h"

#include "events/rewards/EventRefusal.h"
#include "framework/ui/CXToast.h"
#include "game/core/net/Fresh.h"
#include "game/ui/bar/HeaderData.h"

namespace {

using Method = RequestFront::Method;

void readAgain(RequestFront& front, const ScreenCall<>& changed)
{
    front.ask(Method::kGet, "/point_event_rewards", [changed](RequestFront& front, JSON::Value answer) {
        HeaderData::takeCurrentUser(answer);
        if (PointEventData::today().readAgain(answer)) return changed(front);
        EventRefusal::tellOver(front.screen());
    });
}

} // namespace

void receiveEventRewards(RequestFront& front, const PointEventData::Body& body, const std::string& text,
                         const ScreenCall<>& changed)
{
    front.ask(Method::kPost, "/user_point_event_rewards/", body, [text, changed](RequestFront& front) {
        Fresh::unitsHaveChanged();
        if (!text.empty()) gorvanApp::ui::CXToast::showMessage(text, 0, 1);
        readAgain(front, changed);
    });
}
