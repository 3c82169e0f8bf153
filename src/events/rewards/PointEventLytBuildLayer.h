#pragma once

#include "game/ui/layout/LytBaseLayer.h"

/// The upper part of a point event's screen, from a layout file: the event's picture, points, dates and
/// buttons, and the room where its rewards are shown. What the layout leaves out is left out on the screen.
///
///     Ref<PointEventLytBuildLayer> banner = make<PointEventLytBuildLayer>();
///     banner->initialize("PointEventUserRewardLayer.ccbi");
///     banner->setText(PointEventLytBuildLayer::kPoint, "1万2345");
class PointEventLytBuildLayer : public LytBaseLayer {
public:
    // What the layout files call their parts.
    enum Button { kTweet = 1001, kLine = 1002, kQuest = 1003, kHelp = 1004, kBonusUnits = 1005 };
    enum Picture {
        kMainPicture = 10001,
        kPointCaption = 10002,
        kLogo = 10003,
        kHiddenMainPicture = 10004, ///< over the main one while nobody knows how much it is
        kPointFrame = 10005,
    };
    enum Text {
        kPeriod = 12001,
        kRewardPeriod = 12002,
        kPoint = 12003,
        kRestPoint = 12004,
        kTotalPoint = 12005,
        kEnergy = 12006,
    };
    enum Place {
        kRestPointGauge = 10006,
        kCrushingMask = 10007, ///< over a boss that is beaten
        kGogogo = 11001,       ///< an animation over the picture
        kRewards = 20001,
        kCharacters = 30001,
        kCharactersMessage = 30002,
        kCentreOfSharing = 30003,
    };

    void setText(Text text, const std::string& value);
    /// False when the layout has no such part, or there's no such picture.
    bool setPicture(Picture part, const std::string& file);
    bool setButtonPicture(Button button, const std::string& file);
    void setVisible(int part, bool isVisible);
    using LytBaseLayer::setVisible;
    /// Buttons for one or both ways to tell others; one alone stands in the middle.
    void showSharing(bool hasTwitter, bool hasLine);
    void setGogogoEffect(const std::string& file);
    /// In the place of what was shown there before.
    void showRewards(const engine::Ref<engine::Node>& rewards);

protected:
    std::vector<int> setupLabelTagList() override { return {kPeriod, kRewardPeriod}; }
    std::vector<int> setupButtonTagList() override { return {kTweet, kLine, kQuest, kHelp, kBonusUnits}; }
};
