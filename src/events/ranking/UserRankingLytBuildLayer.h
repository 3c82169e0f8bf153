#pragma once

#include "events/ranking/RankingInfo.h"
#include "game/ui/layout/LytBaseLayer.h"

/// Where the player stands, from the layout "UserRankingScene.ccbi", with room for the rankings below.
class UserRankingLytBuildLayer : public LytBaseLayer {
public:
    explicit UserRankingLytBuildLayer(const UserRankingInfo& player);

    engine::Layer* getListBaseLayer() const { return getLayerByTag(kListTag); }

private:
    /// Nodes of the layout.
    enum Tag {
        kLeaderTag = 10001,
        kNicknameTag = 11001,
        kGroupNameTag = 11002,
        kGroupRankTag = 11003,
        kWholeRankTag = 11004,
        kPointTag = 11005,
        kListTag = 12001,
        kCalculationTag = 12002,
        // "位" beside a rank, and what stands there without one
        kGroupUnitTag = 13001,
        kWholeUnitTag = 13002,
        kOutOfGroupRankTag = 13003,
        kOutOfWholeRankTag = 13004,
    };
    std::vector<int> setupLabelTagList() override
    {
        return {kNicknameTag, kGroupNameTag, kGroupRankTag, kWholeRankTag, kPointTag};
    }

    void write(int tag, const std::string& text);
    void show(int tag, bool visible);
    void showRank(int rankTag, int unitTag, int outOfRankTag, int32_t rank);
    void showCalculation();
    void setLeaderCardSprite(const UserCardInfo& leader);
};
