#pragma once

#include "game/core/records/UserInfo.h"

#include <optional>

/// The player's numbers, as the header shows them and as many screens ask for them. Filled from each record
/// of the player that the server sends; what a screen buys, wins or spends meanwhile is counted here at once.
///
///     HeaderData::getData().initData(user);
///     if (HeaderData::getData().cardCount >= HeaderData::getData().cardCapacity) offerLargerBox();
class HeaderData {
public:
    /// The one that all screens share.
    static HeaderData& getData();

    void initData(const UserInfo& user);
    void setupUserInfo(UserInfo& user) const;

    std::string nickname;
    int32_t level = 0;
    int32_t maxMoney = 0;
    int32_t maxCost = 0; ///< of a team
    int32_t cardCount = 0;
    int32_t cardCapacity = 0;
    int32_t keptDeckCount = 0;
    int32_t keptDeckCapacity = 0;
    bool tutorialQuestFlag = false;

    // Experience: how much of this level is done, and how much it is.
    int64_t getExpInLevel() const { return expInLevel_; }
    int64_t getExpSpan() const { return expSpan_; }
    float getExpRatio() const;
    /// Which of the ten pictures, from empty to full, shows it; -1 for more than the level has.
    int getExpMeterNum() const;

    // Money and diamonds never fall below 0.
    int32_t getPoint() const { return point_; }
    void setPoint(int32_t points) { point_ = points; }
    int32_t addPoint(int32_t points);
    int32_t getMoney() const { return money_; }
    void setMoney(int32_t money);
    int32_t addMoney(int32_t money);
    /// "1,234,567"
    std::string getMoneyCommaSeparate() const;

    /// A countdown.
    struct Time {
        int hours = 0;
        int minutes = 0;
        int seconds = 0;

        /// "あと2分05秒"; empty at 0.
        std::string getFormat() const;
        bool operator==(const Time&) const = default;
    };
    static Time convertTime(int seconds);

    int32_t getMaxStamina() const { return maxStamina_; }
    /// With what has come back since the server told it. `untilNext` gets the time to the next point, where
    /// one is to come.
    int32_t getCurrentStamina(Time* untilNext = nullptr);
    float getStaminaPercent();
    int32_t addStamina(int32_t points);
    /// Fills it up, or with `overflow` puts a full one on top, up to twice the maximum.
    void staminaRecoveryAll(bool overflow);

    const std::vector<QuestTicketInfo>& getUserQuestTickets() const { return questTickets_; }
    /// Null without a ticket for that stage.
    const QuestTicketInfo* getUserQuestTicket(int stageId) const;
    /// Whether "2026-01-10 12:00:00" is over. So it is when that is no time.
    static bool isCurrentTicketExpired(const std::string& time);
    int getUserQuestTicketsCount() const;
    bool hasTicketInPeriod() const;

private:
    int64_t expInLevel_ = 0;
    int64_t expSpan_ = 0;
    int32_t point_ = 0;
    int32_t money_ = 0;
    int32_t stamina_ = 0; // as of the last synchronisation
    int32_t maxStamina_ = 0;
    int32_t recoverySeconds_ = 0;     // a point; 0: none comes back
    int32_t fullRecoverySeconds_ = 0; // as of the last synchronisation
    std::vector<QuestTicketInfo> questTickets_;
};
