#pragma once

#include "framework/ui/GXListView.h"
#include "game/core/json/JSON.h"

#include <string>
#include <vector>

class GashaTextList;

/// How likely a gacha brings what: the rarities first, then each unit.
///
///     GashaDetailLayer rates;
///     rates.createGashaDetailData(answer);
///     popup->setLayer(rates.createGashaDetailPopup(), 400, {0, 32});
class GashaDetailLayer {
public:
    struct RarityProbabilityInfo {
        std::string rarity; ///< "SSR"
        float probability = 0;
    };
    struct UnitProbabilityInfo {
        std::string name;
        float probability = 0;
        int element = 0;
    };
    using Units = std::vector<UnitProbabilityInfo>;

    void createGashaDetailData(JSON::Value answer);
    /// Null when the answer had no rarity.
    engine::Ref<GXListView> createGashaDetailPopup() const;

private:
    void addRarities(GashaTextList& text) const;
    void addAllUnits(GashaTextList& text) const;
    /// The units of a draw with better rates. Its two explanations begin with `name`.
    static void addSpecialDraw(GashaTextList& text, const std::string& name, const Units& ssr,
                               const Units& sr = {});

    std::vector<RarityProbabilityInfo> rarities_;
    Units ssr_, sr_, r_;
    Units confirmedSsr_;
    Units pickUpSsr_;
    Units eyeCatchSsr_;
    Units firstTimeSsr_, firstTimeSr_;
    bool hasFirstTimeBonus_ = false;
};
