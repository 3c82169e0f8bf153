#pragma once

#include "game/core/json/JSON.h"
#include "game/ui/gift/GiftUtil.h"

#include <cstdint>
#include <string>
#include <vector>

/// A message in the gift box. Most bring something.
struct PresentInfo {
    int64_t giftId = 0;
    std::string period;
    std::string receptionAt; ///< how long ago it came
    std::string title;
    std::string message;
    std::string name; ///< of what it brings
    int32_t quantity = 0;
    bool receivable = false; ///< until it has been received
    GiftUtil::Gift gift;

    /// Letters bring nothing.
    bool isLetter() const { return gift.contentType == "GiftItem::Empty"; }
    /// Whether "receive all" takes it.
    bool isWaitingGift() const { return receivable && !isLetter(); }
};

/// In the order in which the list shows them.
using PresentIndexInfo = std::vector<PresentInfo>;

enum class PresentSort { New, Receivable };

/// Reads "gifts" of an answer.
PresentIndexInfo readPresentInfo(JSON::Value answer);
/// The newest first; when sorted by what can be received, that comes before all else.
void sortPresentInfo(PresentIndexInfo& gifts, PresentSort sort);
