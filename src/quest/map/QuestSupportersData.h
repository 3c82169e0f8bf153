#pragma once

#include "game/core/json/JSON.h"
#include "game/core/records/SupporterInfo.h"

#include <string>
#include <vector>

using SupporterIndexInfo = std::vector<SupporterInfo>;

/// Who may lend the player a unit for a quest. The server's lists are kept between quests, and each visit to
/// the supporter screen draws a new choice from them. A guest is a supporter who is no friend.
///
/// Lists that are returned last until the next answer or the next draw.
class QuestSupportersData {
public:
    static constexpr const char* HOST_SUPPORTERS = "/supporters";

    static QuestSupportersData& sharedData();

    enum Status { kNotLoaded = 0, kLoaded = 1, kOutdated = 2 };
    Status getStatus() const { return status_; }
    void setStatus(Status status) { status_ = status; }

    /// Takes the answer of "/supporters" and draws. After an empty one it draws from the old lists.
    void setHttpResponse(JSON::Value answer);
    /// Offers the guests of one quest in place of a draw, if its answer has any.
    void setHttpResponseBattle(JSON::Value answer);

    /// Draws the supporters to offer, and the guests of the lessons.
    void resetByRawData();
    /// Also offers those that quests prescribe.
    void addFixingFriendForSuppoters();
    /// Those to offer, in the player's order.
    const SupporterIndexInfo& getData();

    enum SortCondition {
        kByElement,
        kByAttack,
        kByHitPoint,
        kByTotal,
        kByRarity,
        kByFriendPoint,
        kByFriendRank
    };
    /// Remembers the order, also on the device. False for a number that is no SortCondition.
    bool sortBy(int condition);
    static int sGetSortCondition() { return sharedData().sortCondition_; }

    // The lessons' guests; the first one is taken.
    const SupporterIndexInfo& getTutorialData() const { return tutorialGuests_; }
    /// Makes this one the only guest, without its skills, title and friendship.
    void resetTutorialData(const SupporterInfo& supporter);
    const SupporterIndexInfo& getSoulChipTutorialData();

    /// Whether there is nobody behind it whom the player could ask to be a friend.
    bool isSupporterNPC(const SupporterInfo& supporter, bool checksTutorial) const;
    bool isFixingFriendFromSupporterID(int64_t supporterId) const;
    bool isOpenFriendBonus() const { return isFriendBonusOpen_; }
    /// Whether the point event is over, or none is known.
    bool isEventEnd() const;

    static void sSetSupporterInfo(const SupporterInfo& supporter) { sharedData().selected_ = supporter; }
    /// Keeps what was learned about a supporter for later draws.
    void updateSelectedSupporter(const SupporterInfo& supporter);
    /// The one that was chosen last isn't drawn again until the server offers it anew.
    void removeSelectedSupporter();

    QuestSupportersData(); ///< use sharedData()

private:
    void readPointEvent(JSON::Value answer);
    void drawOffers();
    void mReplaceFromAFriendToAGuest();
    void drawTutorialGuests();

    Status status_ = kNotLoaded;
    int sortCondition_ = kByElement;
    SupporterIndexInfo players_; // favourites, friends and strangers
    SupporterIndexInfo npcs_;
    std::vector<int64_t> guestIds_; ///< of `npcs_`, also of one that has just been chosen
    SupporterIndexInfo fixed_;
    SupporterIndexInfo offered_;
    SupporterIndexInfo tutorialGuests_;
    SupporterIndexInfo soulChipGuests_;
    SupporterInfo selected_;
    std::string eventEndAt_;
    bool isFriendBonusOpen_ = false;
};
