#pragma once

#include "game/core/json/JSON.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

/// The tips that the player reads while a quest loads.
class TipsData {
public:
    static constexpr int32_t kCommonPicture = 1;

    struct TipInfo {
        int32_t tipsId = 0;
        int32_t kind = kCommonPicture; ///< the number of its picture
        std::string name;
        std::string description;
    };

    static TipsData& sharedData();

    /// Takes all tips of an answer in place of those before; one that is no JSON changes nothing.
    void setHttpResponse(JSON::Value answer);

    /// The tip that the quest asks for, or else any but those that need their own picture; it comes with the
    /// common one. Nothing without tips.
    std::optional<TipInfo> getATipAtRandom(int32_t fixedTipsId = 0) const;
    /// Null when there's none of that id.
    const TipInfo* mGetATipById(int32_t id) const;

private:
    std::vector<TipInfo> tips_;
};
