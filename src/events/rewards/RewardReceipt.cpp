#include "events/rewards/RewardReceipt.h"

#include "events/rewards/EventRefusal.h"
#include "framework/ui/CXToast.h"
#include "game/core/net/Fresh.h"
#include "game/ui/bar/HeaderData.h"

namespace {

using Method = RequestFront::Method;

void readAgain(RequestFront& screen, const ScreenCall<>& changed)
{
    screen.ask(Method::kGet, "/point_event_rewards", [changed](RequestFront& screen, JSON::Value answer) {
        HeaderData::takeCurrentUser(answer);
        if (PointEventData::today().readAgain(answer)) return changed(screen);
        EventRefusal::tellOver(dynamic_cast<gorvanBase::GXSceneBaseLayer*>(&screen));
    });
}

} // namespace

void receiveEventRewards(RequestFront& screen, const PointEventData::Body& body, const std::string& text,
                         const ScreenCall<>& changed)
{
    screen.ask(Method::kPost, "/user_point_event_rewards/", body, [text, changed](RequestFront& screen) {
        Fresh::unitsHaveChanged();
        if (!text.empty()) gorvanApp::ui::CXToast::showMessage(text, 0, 1);
        readAgain(screen, changed);
    });
}
