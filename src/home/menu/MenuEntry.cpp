#include "home/menu/MenuEntry.h"

#include "game/core/text/fill.h"
#include "game/core/util/UtilFunc.h"

const std::vector<MenuEntry>& MenuEntry::all()
{
    static const std::vector<MenuEntry> entries = {
        {kTopic, "topic", "InformationScene"},
        {2, "shop", "ShopScene"},
        {3, "user_info", "UserInfoScene"},
        {4, "option", "OptionScene"},
        {5, "help", "HelpCategoryScene"},
        {6, "friend", "FriendScene"},
        {7, "present", "PresentScene"},
        {kMission, "mission", "MissionScene"},
        {9, "diamond_history", "DiamondHistoryScene"},
        {kCodeInput, "code_input", nullptr},
        {11, "data_migration", "AccountCreateScene"},
        {12, "regulation", "RegulationScene"},
        {kInvalidAction, "invalid_action", "MenuWebCommonScene"},
        {kHomepage, "homepage", nullptr},
        {kTwitter, "twitter", nullptr},
        {kLine, "line", nullptr},
        {kBrowserTopic, "browser_topic", nullptr},
        {kRecommend, "recommend", nullptr},
        {kAchievement, "archievement", nullptr},
        {kTitle, nullptr, nullptr},
    };
    return entries;
}

std::string MenuEntry::picture() const
{
    return number == kTitle ? "cmn_menu_btn_title.png" : fill("cmn_menu_btn_%02d.png", {number});
}

bool MenuEntry::isShown(const Circumstances& now) const
{
    switch (number) {
    case kRecommend: return false;
    case kTopic:
        if (!now.hasTopics) return false;
        break;
    case kMission:
        if (!now.hasMissions) return false;
        break;
    case kCodeInput:
        if (now.isInReview) return false;
        break;
    default: break;
    }
    if (!key) return true;
    const auto opensAt = UtilFunc::parseTime(JSON::getString(now.disabledUntil, key), "%Y-%m-%d %H:%M:%S");
    return !opensAt || *opensAt <= now.now;
}
