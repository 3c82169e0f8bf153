#pragma once

#include "game/ui/layout/LytBaseLayer.h"

/// The top of a ranking event, from the layout "RankingEventScene.ccbi": the player's ranks over the event's
/// picture, and the ways on from there.
class RankingEventLytBuildLayer : public LytBaseLayer {
public:
    /// Buttons, as the delegate hears of them.
    enum Button { kRankingButton = 1201, kHelpButton = 1202, kSoulPokerButton = 1203 };

    void setEventEndTime(const std::string& text) { write(kEventEndTag, text); }
    void setRewardEndTime(const std::string& text) { write(kRewardEndTag, text); }
    void setGroupRank(int32_t rank) { write(kGroupRankTag, std::to_string(rank)); }
    void setWholeRank(int32_t rank) { write(kWholeRankTag, std::to_string(rank)); }
    void setRankPoint(const std::string& text);

    // In the place of ranks
    void showCalculation();
    void showOutOfGroupRank() { showInsteadOfRank(kGroupRankTag, kGroupAreaTag, kOutOfRank); }
    void showOutOfWholeRank() { showInsteadOfRank(kWholeRankTag, kWholeAreaTag, kOutOfRank); }

    // A soul poker's ranking has a picture of its own, and a way to those quests below the ranking button.
    void setupMainImage(bool soulPoker);
    void showRankingButton(bool soulPoker);
    void setupSoulPokerButton(bool soulPoker, bool rewardReceivable);

    engine::Layer* getRewardListBaseLayer() const { return getLayerByTag(kRewardListTag); }

private:
    /// Nodes of the layout.
    enum Tag {
        kEventEndTag = 1001,
        kRewardEndTag = 1002,
        kGroupRankTag = 1101,
        kWholeRankTag = 1102,
        kRankPointTag = 1103,
        kMainImageTag = 1301,
        kRewardListTag = 1401,
        kGroupAreaTag = 1501,
        kWholeAreaTag = 1502,
        kRankingMotionTag = 1601,
        kSoulPokerMotionTag = 1602,
    };
    static constexpr const char* kOutOfRank = "ranking_event_text_area_rank_outarea.png";

    std::vector<int> setupLabelTagList() override
    {
        return {kEventEndTag, kRewardEndTag, kGroupRankTag, kWholeRankTag};
    }
    std::vector<int> setupButtonTagList() override { return {kHelpButton}; }

    void write(int tag, const std::string& text);
    void showInsteadOfRank(int rankTag, int areaTag, const std::string& picture);
    /// The button itself can't be seen, only tapped.
    void playButton(int buttonTag, int motionTag, const std::string& motion);
};
