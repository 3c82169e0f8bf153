#pragma once

#include "game/core/json/JSON.h"
#include "game/core/records/GashaInfo.h"

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

/// One of the exchanges that the top of the gacha leads to.
struct CommonTradeTabParameter {
    int id = 0;
    int exchangePlace = 0;
    int exchangeItemNum = 0; ///< what the player holds of its currency
    std::string entranceImg;
    std::string entranceTabOnImg;
    std::string entranceTabOffImg;

    void Set(JSON::Value json);
};

/// A draw for diamonds, and the pack that belongs to it, if there is one.
struct PaymentGashaInfoPair {
    std::shared_ptr<const PaymentGashaInfo> single;
    std::shared_ptr<const PaymentGashaInfo> pack;
};

/// All draws and exchanges that are open: the answer to "/gashas". What isn't offered is null.
///
/// Buttons share the records, so one may outlive the answer that it was built from.
struct GashaOffers {
    template <class Record>
    using Offer = std::shared_ptr<const Record>;

    GashaOffers() = default;
    explicit GashaOffers(JSON::Value answer);

    // Paid with diamonds
    std::vector<Offer<PaymentGashaInfo>> payments;
    std::map<int32_t, Offer<PaymentGashaInfo>> packs; ///< by the priority of the draw they belong to
    Offer<PaymentNarrowGashaInfo> narrow;             ///< with bought diamonds only
    Offer<PaymentGashaInfo> narrowPack;
    Offer<BoxGashaInfo> box;
    Offer<BoxGashaInfo> boxPack;
    Offer<CeeLoInfo> ceeLo;
    Offer<PaymentGashaBeginnersInfo> beginners;
    std::vector<Offer<PaymentGashaBeginnersLimitedTimeInfo>> limitedBeginners;

    // Paid with something else, or later
    Offer<GashaInfo> friendSingle;
    Offer<GashaInfo> friendMulti; ///< only beside the single one
    Offer<TrialPaymentGashaInfo> trial;
    Offer<TrialPaymentGashaInfo> narrowTrial;
    /// Two draws for the same tickets share a row, the one for many tickets first. That one is left out while
    /// the player has no second ticket.
    using TicketRow = std::vector<Offer<TicketGashaInfo>>;
    std::vector<TicketRow> tickets;

    // Exchanges
    std::vector<CommonTradeTabParameter> tradePlaces;
    CommonTradeTabParameter platinumPlace;
    bool isPlatinumPlaceOpen = false;
    std::string ringImage, platinumRingImage;
    int ringCount = 0;
    int platinumRingCount = 0;
    static constexpr int kNoTimeAttack = -1;
    int timeAttackPoint = kNoTimeAttack;
    int64_t friendExchangeNextReset = 0;

    // What the player has
    int friendPoint = 0;
    static constexpr int kFriendPrice = 50; ///< of one draw, in these points
    int freeDPoint = 0;
    int paidDPoint = 0;
    int getTotalDPoint() const { return freeDPoint + paidDPoint; }
    int boxCount = 0; ///< units left in the box
    int boxMaxCount = 0;

    std::string hiddenTopImage, hiddenBottomImage;
    bool isHelpEnabled = false;
    int64_t currentTimestamp = 0;
    /// The files of the units that are shown above a draw, by its id.
    std::map<int32_t, std::vector<std::string>> recommendations;

    /// Those that the player can still draw, or has tickets from. The limited ones come first.
    std::vector<Offer<PaymentGashaBeginnersInfo>> visibleBeginners() const;
    /// The draws for diamonds with their packs, in the order of their tabs.
    std::vector<PaymentGashaInfoPair> createPrioritizedGashaInfoList() const;
};
