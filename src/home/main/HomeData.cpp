#include "home/main/HomeData.h"

#include "game/core/json/FieldReader.h"
#include "game/core/records/GameStruct.h"

#include <algorithm>

namespace {

/// The strip turns backwards: behind the first banner lie the others from the last to the second.
std::vector<BannerInfo> readBanners(JSON::Value list,
                                    const std::function<bool(const std::string&)>& hasPicture)
{
    std::vector<BannerInfo> banners;
    JSON::FieldReader::append(list, banners, GameStruct::createBannerInfo);
    std::erase_if(banners, [&](const BannerInfo& banner) { return !hasPicture(banner.filePath); });
    if (!banners.empty()) std::reverse(banners.begin() + 1, banners.end());
    return banners;
}

EvtButtonInfo readEventButton(JSON::Value json)
{
    EvtButtonInfo button;
    if (JSON::getString(json, "file_path").empty()) return button;
    const JSON::FieldReader read(json);
    button.isEvent = true;
    read("info_schedule_type", button.infoScheduleType);
    read("file_path", button.filePath);
    read("target_id", button.targetId);
    read("target_page", button.targetPage);
    read("target_url", button.targetUrl);
    read("end_at", button.endAt);
    return button;
}

/// The home screen needs no cells.
void readBingo(JSON::Value json, BingoInfo& bingo)
{
    GameStruct::createBingoInfo(json, bingo, 0, 0);
}

} // namespace

HomeData HomeData::read(JSON::Value answer, const std::function<bool(const std::string&)>& hasPicture)
{
    HomeData data;
    const JSON::FieldReader read(answer);
    read("gasha_point", data.gashaPoint);
    if (answer.getValue("support_bonus").isObject())
        data.supportBonus = SupportBonus::read(answer.getValue("support_bonus"));
    data.comeBackReward =
        ComeBackReward::createComeBackRewardInfo(answer.getValue("current_come_back_campaign_reward"));
    data.nextComeBackReward =
        ComeBackReward::createComeBackRewardInfo(answer.getValue("next_come_back_campaign_reward"));
    data.banners = readBanners(answer.getValue("banners"), hasPicture);
    data.eventButton = readEventButton(answer.getValue("point_event_banner"));
    read("bingo", data.bingo, readBingo);
    data.limitedLoginBonuses = ParseLimitedLoginBonus(answer);
    read("first_achieve_user_tarot_card_mission", data.isFirstDailyMission);
    read("receivable_tarot_card_mission_reward_count", data.receivableDailyMissions);
    return data;
}

LimitedLoginBonusInfo* HomeData::nextLoginBonus()
{
    const auto next = std::ranges::find_if(limitedLoginBonuses, [](const LimitedLoginBonusInfo& bonus) {
        return bonus.visible && bonus.loginCount > 0;
    });
    return next == limitedLoginBonuses.end() ? nullptr : &*next;
}
