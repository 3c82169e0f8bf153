#pragma once

#include "framework/ui/GXListView.h"
#include "game/core/records/GashaInfo.h"

#include <string>
#include <vector>

class KemoLabelTTF;

/// Explains the bonuses of a gacha: after how many draws what is certain, and which units are meant. Each
/// kind of gacha has its own words for that, in pictures; numbers and conditions are written on them.
class GashaHelpInfoContents {
public:
    virtual ~GashaHelpInfoContents() = default;
    virtual void addListView(GXListView& list, const PaymentGashaInfo& gasha) const = 0;

protected:
    using Item = engine::Ref<engine::Node>;

    struct Header {
        const char* picture;
        float y; ///< above the foot of the item
    };
    /// The picture of one bonus, and where things are written on it.
    struct Bonus {
        const char* picture;
        engine::Point number; ///< its lower left corner
        engine::Colour numberColour;
        float conditionY;
        Header header{}; ///< over the first of its kind
    };

    static Item createBlank(float height);
    static Item createPicture(const char* picture);
    static engine::Ref<KemoLabelTTF> createNumberLabel(int64_t number, engine::Colour colour);
    static engine::Ref<KemoLabelTTF> createSetLabel(const std::string& text);
    static Item createBonus(const Bonus& bonus, int64_t count, const std::string& condition,
                            bool isFirst = false);
    /// One item for each count above 0.
    static void addBonuses(GXListView& list, const Bonus& bonus, const std::vector<int64_t>& counts,
                           const std::vector<std::string>& conditions);
    /// Names in two columns. Nothing when there are none.
    static void addUnits(GXListView& list, const char* frame, const std::vector<std::string>& names);
};

/// For a gacha with an SSR of the player's choice.
class GashaHelpInfoAdventContents : public GashaHelpInfoContents {
public:
    void addListView(GXListView& list, const PaymentGashaInfo& gasha) const override;
};

/// For a gacha in which an SSR, a picked-up unit or one of a few is certain after so many draws.
class GashaHelpInfoSuperAdventContents : public GashaHelpInfoContents {
public:
    void addListView(GXListView& list, const PaymentGashaInfo& gasha) const override;
};
