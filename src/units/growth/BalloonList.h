#pragma once

#include "units/list/UnitTableLayer.h"

/// Lets a list of units make room for a balloon over the unit that was tapped. The rows above move up, and
/// the list moves until the unit's row stands right below the balloon. A second tap on the unit, or one
/// beside the balloon and the row, brings all back.
///
///     void UnitAASScene::addUnits(bool)
///     {
///         …                                                           // the list, with its units
///         addBalloons(BalloonList::kGrid, [this](const UserCardInfo& unit) { askWhatItNeeds(unit); });
///     }
///     void UnitAASScene::showNeeds(JSON::Value answer)                // what askWhatItNeeds asked for
///     {
///         const Ref<UnitAASSimpleMenuLayer> balloon = …;              // its tail at balloons_->tailX()
///         balloons_->show(balloon, balloon->calcMessageOffsetY());
///     }
///
/// The list's tap callback is its own. Each new list needs a new one: `GrowthListScreen` sees to that.
class BalloonList : public engine::Layer {
public:
    /// Above the bars.
    static constexpr int kZ = 3;

    /// How the balloon stands to the cells of a list's mode.
    struct Looks {
        float room;  ///< so far do the rows above move up
        float rowY;  ///< where the unit's row comes to stand, for a balloon without a message
        float tailX; ///< from the left of the unit's cell
        float raise; ///< so much higher does the balloon stand
    };
    static constexpr Looks kGrid{.room = 200, .rowY = 173, .tailX = 20, .raise = 0};
    static constexpr Looks kRows{.room = 240, .rowY = 153, .tailX = 27, .raise = 10};

    /// `wanted` hears of each unit that was tapped for a balloon, and leads to `show`, at once or later.
    static engine::Ref<BalloonList> create(UnitTableLayer* list, const Looks& looks,
                                           UnitTableLayer::UnitCall wanted)
    {
        return engine::make<BalloonList>(list, looks, std::move(wanted));
    }
    BalloonList(UnitTableLayer* list, const Looks& looks, UnitTableLayer::UnitCall wanted);

    /// Opens the balloon over the unit that was tapped last, or in the place of the one that is open. The
    /// higher its message, the lower it reaches.
    void show(const engine::Ref<engine::Node>& balloon, float messageHeight);
    void close();

    /// Null while none is open.
    engine::Node* balloon() const { return child(kBalloonTag); }
    /// Who was tapped last; 0 before the first tap.
    int64_t userCardId() const { return unit_; }
    /// Where the balloon's tail points, on the screen.
    float tailX() const;

    bool touchBegan(engine::Touch* touch) override;
    void touchEnded(engine::Touch* touch) override { close(); }
    bool backKey() override;

protected:
    bool init() override;

private:
    static constexpr int kBalloonTag = 12;

    void tap(const UserCardInfo& unit);
    void moveList(engine::Size offset);
    void didMoveList();
    void endRest() { rests_ = false; }

    engine::Weak<UnitTableLayer> list_;
    const Looks looks_;
    const UnitTableLayer::UnitCall wanted_;
    int64_t unit_ = 0;
    engine::Size offset_; ///< the list's, before it made room
    float rowY_ = 0;      ///< where the unit's row stands since
    bool rests_ = false;  ///< the rows move, or have just moved
};
