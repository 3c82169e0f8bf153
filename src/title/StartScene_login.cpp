// What the title has to do with the server: one request after the other, from the check of the game's version
// to the last answer that the home screen needs. The player sees the cautions and the title meanwhile.

#include "title/StartScene.h"

#include "framework/core/time/Clock.h"
#include "framework/platform/GXAppPlatform.h"
#include "game/core/config/DateLineData.h"
#include "game/core/net/Prefetch.h"
#include "game/core/platform/Attribution.h"
#include "game/core/platform/LinkerKemo.h"
#include "game/core/records/GameStruct.h"
#include "game/core/records/PersonalDatabase.h"
#include "game/core/records/TutorialDatabase.h"
#include "game/core/records/UserInfo.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/settings/GameData.h"
#include "game/core/settings/GorvanKeyKemo.h"
#include "game/core/util/GameUtil.h"
#include "game/core/util/UtilFunc.h"
#include "game/ui/bar/HeaderData.h"
#include "game/ui/dialog/KemoDialog.h"

using namespace engine;
using gorvanBase::Net::WebRequest;

namespace {

enum Request {
    kBeforeTitleMovieSeen = 0,
    kRegister = 1,
    kSession = 2,
    kNeedUpdate = 4,
    kRegulation = 5,
    kPrefetch = 6, // all that others keep
    kSupporters = 11,
    kDevice = 14,
    kBeforeTitleMovie = 15,
    kFaqParams = 16,
};

/// The server that stores look at while they review a new version.
constexpr int kReviewEnvironment = 11;

// What the home screen and those behind it need. The title waits for the last one.
constexpr const char* kTipsPath = "/tips";
constexpr const char* kUnitsPath =
    "/user_cards/?since_update_at=0&deck_user_cards_option=1&variable_ability_option=1";
constexpr const char* kSupportersPath = "/supporters";
constexpr const char* kStageMapPaths[] = {"/stage_maps", "/stage_maps/special",
                                          "/stage_maps/random_stage_and_lottery_times_info",
                                          "/stage_maps/ticket"};
/// The quest screens fetch the stage maps themselves when they first open, so only later titles renew them.
constexpr int kTitlesWithoutStageMaps = 2;

std::string toJson(std::initializer_list<std::pair<const char*, std::string>> texts)
{
    gorvanBase::Data::yajlJson::Generator json;
    json.openObject();
    for (const auto& [key, text] : texts)
        json.addKeyValue(key, text);
    json.closeObject();
    return json.getBuffer();
}

std::string deviceId()
{
    return gorvanBase::GXAppPlatform::instance().getDeviceId().value_or("");
}

} // namespace
