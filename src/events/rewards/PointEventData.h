#pragma once

#include "framework/core/json/CXJsonValue.h"
#include "game/core/Singleton.h"
#include "game/core/json/JSON.h"
#include "game/core/records/UserCardInfo.h"
#include "game/ui/gift/GiftUtil.h"

#include <cstdint>
#include <string>
#include <vector>

/// A reward of an event.
struct tRewardInfo {
    enum Type { kTotal = 1, kPersonal = 2, kCampaignStart = 3, kExchange = 4 };
    enum ReceiveStatus { kNotAchieved = 0, kReceivable = 1, kReceived = 2 };

    int32_t id = 0; ///< two rewards may have the same
    int32_t rewardType = 0;
    int64_t point = 0;     ///< that earns it, or its price
    int64_t loopPoint = 0; ///< above 0: it comes again every so many points
    int32_t maxLoopPoint = 0;
    int32_t needPoint = 0;
    std::string contentType;
    int32_t contentKind = 0;
    int32_t contentId = 0;
    int32_t quantity = 0;
    int32_t receivedCount = 0;
    int32_t maxReceivedCount = 0;
    std::string text;
    std::string description;
    int32_t number = 0;
    int32_t rarity = 0;
    bool onlySupport = false;
    int32_t receiveStatus = kNotAchieved;
    bool pickUpContent = false; ///< it's recommended
    bool campaignOnly = false;  ///< it can be had nowhere else
    UserCardInfo cardInfo;      ///< of a unit
    int32_t ticketType = 0;

    int32_t selectCount = 0; ///< how often the player is about to take it

    void parser(JSON::Value json);

    bool isUnit() const { return contentType == "Card"; }
    GiftUtil::Gift gift() const;
    /// How often it has come at so many points, if it can be received at all.
    int64_t timesAt(int64_t points) const;
    /// Of an exchange: how often the player may still take it.
    int32_t exchangesLeft() const { return maxReceivedCount - receivedCount; }
};

/// A unit that earns more points than others.
struct tEffectiveCardInfo : CardInfo {
    int32_t eventPointBonusPoint = 0;
};

struct tPointEventInfo {
    enum Type {
        kPoints = 1,   ///< all players and each player alone collect
        kExchange = 2, ///< points are paid for rewards
        kDamage = 3,   ///< all players wear one boss down
        kCustom = 4,   ///< there is energy to build a unit
    };

    int32_t pointEventId = 0; ///< also in the names of its pictures
    int64_t totalEventPoint = 0;
    int64_t userEventPoint = 0;
    int32_t pointType = kPoints;
    bool tutee = false;
    bool withinStagePeriod = false;
    std::vector<std::string> backgroundImagesForTotal, backgroundImagesForUser;
    std::string messageForTotal, messageForUser;
    bool hideInfoForTotal = false; ///< nobody knows how much it is
    bool hasTwitter = false;
    bool hasLine = false;
    bool userPointNumberOnly = false;
    bool totalPointNumberOnly = false;
    bool firstTransaction = false; ///< a gift waits for who comes for the first time
    bool showFirstHelp = false;
    std::string effectGogogoSsd, effectGogogoHideSsd;
    // "2026/01/10 12:00:00"
    std::string eventStartAt, eventEndAt;
    std::string eventTotalEndAt; ///< empty when only each player alone collects
    std::string rewardExpireAt;
    std::string personalPointName, totalPointName;
    std::string effectiveCardHelpText;
    std::vector<tEffectiveCardInfo> effectiveCards;
    int32_t effectType = 0; ///< of the animation that opens the event; 0 once it has been seen
    int64_t totalEventPointGoal = 0;

    int64_t remainingUserPoint = 0; ///< after what the player is about to take

    void parser(JSON::Value json);

    bool withTotalRewards() const { return !eventTotalEndAt.empty(); }
    /// What is left of the boss, or of the way to the goal.
    int64_t getRestPoint() const;
};

/// The day's point event with its rewards, and what the player has chosen of them. The event's main screen
/// reads it, and those that it opens work on the same one.
struct PointEventData : Singleton<PointEventData> {
    using Body = gorvanApp::util::CXJsonValue::Object;

    static PointEventData& today() { return *getInstance(); }

    tPointEventInfo event;
    std::vector<tRewardInfo> rewards; ///< in the order of the lists

    /// Reads an answer to "/point_event_rewards", and forgets what was chosen. The energy for the unit that
    /// the event lends goes to `UnitCustomDataModel`.
    void read(JSON::Value answer);
    /// The same, when something was received. False, and nothing is read, when another event has begun
    /// meanwhile; then there's nothing left to show: see `EventRefusal::tellOver`.
    [[nodiscard]] bool readAgain(JSON::Value answer);

    /// How often a reward that waits can be received at once.
    int64_t timesDue(const tRewardInfo& reward) const;

    void updateRewardSelectCount(int32_t rewardId, int32_t count);
    void resetRewardSelectedCount();
    int64_t selectedCount() const;

    /// The request for all that was chosen.
    Body exchangeBody() const;
    /// The request for so many of each reward, by their ids.
    struct Wanted {
        int32_t rewardId;
        int64_t count;
    };
    Body receiveBody(const std::vector<Wanted>& wanted) const;
    static int64_t countOf(const std::vector<Wanted>& wanted);

    /// The first of the gifts for who comes for the first time, which the player is told of; null without
    /// any.
    const tRewardInfo* startReward() const;
    std::vector<Wanted> startRewards() const;
};
