#pragma once

#include "game/core/json/JSON.h"
#include "game/core/records/UserInfo.h"

/// The player's numbers, as the header shows them and as many screens ask for them. Filled from each record
/// of the player that the server sends; what a screen buys, wins or spends meanwhile is counted here at once.
///
///     HeaderData::takeCurrentUser(answer);
///     if (HeaderData::getData().getMoney() < price) return showShortage();
class HeaderData {
public:
    /// The one that all screens share.
    static HeaderData& getData();

    /// Takes "current_user" of an answer, and the header shows it. False, and nothing happens, without one.
    static bool takeCurrentUser(JSON::Value answer);
    /// How many were taken: the header looks at it.
    int takenCount() const { return takenCount_; }

    /// A record without a name keeps the old one.
    void initData(const UserInfo& user);
    /// Copies what the header keeps up to date into the record, and leaves the rest of it.
    void setupUserInfo(UserInfo& user);

    const std::string& getNickname() const { return user_.nickname; }
    void setNickname(const std::string& nickname) { user_.nickname = nickname; }
    int32_t getLevel() const { return user_.level; }
    /// Whether the lesson's quest is still to be played.
    bool getTutorialQuestFlag() const { return user_.tuteeTutorialQuest; }

    // Units, and how many fit the box; kept teams; what a team may cost
    int32_t getCardCount() const { return user_.cardCount; }
    void setCardCount(int32_t units) { user_.cardCount = units; }
    int32_t getCardCapacity() const { return user_.cardCapacity; }
    void setCardCapacity(int32_t units) { user_.cardCapacity = units; }
    int32_t getKeptDeckCount() const { return user_.maxUserKeptDeckCount; }
    void setKeptDeckCount(int32_t teams) { user_.maxUserKeptDeckCount = teams; }
    int32_t getKeptDeckCapacity() const { return user_.maxUserKeptDeckCapacity; }
    int32_t getMaxCost() const { return user_.maxCost; }

    // Experience: how much of this level is done, and how much it is.
    int64_t getExpInLevel() const { return user_.exp - user_.minExp; }
    int64_t getExpSpan() const { return user_.maxExp - user_.minExp; }
    float getExpRatio() const;
    /// Which of the ten pictures, from empty to full, shows it; -1 for more than the level has.
    int getExpMeterNum() const;

    /// Some skills are the stronger the further the player's money is below this, and never weaker than that.
    static constexpr int32_t MAX_MONEY_FOR_SKILL = 9999999;
    static constexpr float MIN_MONEY_RATE_FOR_SKILL = 0.01f;

    // Money and diamonds never fall below 0.
    int32_t getPoint() const { return user_.dpoint; }
    void setPoint(int32_t points) { user_.dpoint = points; }
    int32_t addPoint(int32_t points);
    int32_t getMoney() const { return user_.currentMoney; }
    void setMoney(int32_t money);
    int32_t addMoney(int32_t money);
    int32_t getMaxMoney() const { return user_.maxMoney; }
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

    int32_t getMaxStamina() const { return user_.maxStamina; }
    /// With what has come back since the server told it. `untilNext` gets the time to the next point, where
    /// one is to come.
    int32_t getCurrentStamina(Time* untilNext = nullptr);
    float getStaminaPercent();
    int32_t addStamina(int32_t points);
    /// Fills it up, or with `overflow` puts a full one on top, up to twice the maximum.
    void staminaRecoveryAll(bool overflow);

    const std::vector<QuestTicketInfo>& getUserQuestTickets() const { return user_.questTickets; }
    /// What a ticket is worth, the least first.
    enum class Ticket {
        Expired, ///< or there is none
        NoneLeft,
        TimeIsUp, ///< its stage has closed again, and no other ticket is left
        Spend,    ///< one is taken
        Open,     ///< an earlier one has opened the stage for a while
    };
    static Ticket judgeTicket(const QuestTicketInfo* ticket);
    /// The best one for that stage; null without any.
    const QuestTicketInfo* getUserQuestTicket(int stageId) const;
    void spendQuestTicket(int stageId);
    /// Whether "2026-01-10 12:00:00" is over. So it is when that is no time.
    static bool isCurrentTicketExpired(const std::string& time);
    int getUserQuestTicketsCount() const;
    bool hasTicketInPeriod() const;
    /// Whether any ticket stage can be entered.
    bool hasQuestTickets() const { return getUserQuestTicketsCount() > 0 || hasTicketInPeriod(); }

private:
    UserInfo user_; ///< stamina as of the last synchronisation
    int takenCount_ = 0;
};
