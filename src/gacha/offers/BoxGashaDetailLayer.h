#pragma once

#include "engine/base/callback.h"
#include "framework/ui/GXListView.h"
#include "game/core/json/JSON.h"

#include <string>
#include <vector>

class GashaTextList;
class MenuSpriteButtonKemo;

/// What a box still holds, and what it was filled with.
class BoxGashaDetailLayer {
public:
    struct RarityProbabilityInfo {
        std::string rarity;
        float probability = 0;
    };
    struct BoxUnitInfo {
        std::string name;
        int getCount = 0; ///< how many of them have been drawn
        int maxCount = 0;
        int element = 0;
    };
    struct UnitListInfo {
        std::string name;
        int element = 0;
    };
    struct Popup {
        engine::Ref<GXListView> list;              ///< null without texts or an answer
        MenuSpriteButtonKemo* resetMenu = nullptr; ///< in the list; off until the popup has opened
    };

    void createGashaDetailData(JSON::Value answer);
    Popup createGashaDetailPopup(int remainingCount, const engine::Callback& reset) const;

private:
    template <class Unit>
    struct ByRarity {
        std::vector<Unit> ssr, sr, r;
    };

    void addRates(GashaTextList& text) const;
    void addBox(GashaTextList& text) const;
    void addPossibleUnits(GashaTextList& text) const;

    bool hasData_ = false;
    std::vector<RarityProbabilityInfo> rarities_;
    std::vector<BoxUnitInfo> pickUp_;
    ByRarity<BoxUnitInfo> box_;
    ByRarity<UnitListInfo> all_;
};
