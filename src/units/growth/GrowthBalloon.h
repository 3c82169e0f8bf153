#pragma once

#include "engine/scene/layer.h"
#include "units/growth/MaterialButton.h"

#include <functional>
#include <optional>
#include <string>
#include <vector>

/// The balloon over a unit of a `BalloonList`: whether the unit can grow, what that needs, and the button
/// that leads on. It reaches further down with each line of its message.
///
///     const auto balloon = GrowthBalloon::create({.coin = …, .obstacles = …}, balloons_->tailX());
///     balloons_->show(balloon, balloon->calcMessageOffsetY());
class GrowthBalloon : public engine::Layer {
public:
    struct Price {
        int32_t gold = 0;
        bool isEnough = false; ///< the player's gold
    };
    struct Contents {
        engine::Ref<engine::Node> coin;
        std::vector<std::string> obstacles; ///< why the unit can't grow, a line each
        std::string ready;                  ///< what is told when there are none
        std::vector<GrowthMaterial> materials;
        const char* amountTexts = MaterialButton::Looks().texts; ///< as in `MaterialButton::Looks`
        std::optional<Price> price;
        std::function<void(const GrowthItem& material)> showMaterial;
        engine::Ref<engine::Node> button;
    };

    /// `tailX`: where it points, on the screen.
    static engine::Ref<GrowthBalloon> create(const Contents& contents, float tailX);

    /// How much higher the message makes the balloon.
    float calcMessageOffsetY() const { return messageHeight_; }

private:
    void showMessage(const Contents& contents);
    void showMaterials(const Contents& contents);
    void showNeedMoney(const Price& price);
    void createFrame(float tailX);

    float messageHeight_ = 0;
};
