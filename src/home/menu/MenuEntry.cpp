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

bool MenuEntry::isOffered(const Circumstances& now) const
{
    switch (number) {
    case kRecommend: return false;
    case kTopic: return now.hasTopics;
    case kMission: return now.hasMissions;
    case kCodeInput: return !now.isInReview;
    default: return true;
    }
}

bool MenuEntry::isShown(const Circumstances& now) const
{
    if (!isOffered(now)) return false;
    if (!key) return true;
    const auto opensAt = UtilFunc::parseTime(JSON::getString(now.disabledUntil, key), "%Y-%m-%d %H:%M:%S");
    return !opensAt || *opensAt <= now.now;
}

int MenuEntry::slideOrder(const Circumstances& now) const
{
    int order = 0;
    for (const MenuEntry& entry : all()) {
        order += entry.isOffered(now);
        if (entry.number == number) break;
        // During a review the row below slides in together with the one above.
        if (entry.number == kCodeInput && now.isInReview) --order;
    }
    return order;
}
