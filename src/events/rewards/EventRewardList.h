#pragma once

#include "engine/ui/menu.h"
#include "framework/ui/GXListView.h"
#include "game/core/records/UserCardInfo.h"
#include "game/ui/gift/GiftUtil.h"

#include <functional>
#include <string>
#include <vector>

/// What an event brings: a row for each reward, with its picture, what earns it, its name, and a button that
/// receives it. Whether there is one list or two tabs with one each is the screen's business.
///
///     addChild(EventRewardList::create(rows, {.frame = "reward_frame_0001.png", .topLeft = {8, 250}},
///                                      [this](size_t row) { receive(row); }));
///
/// The function may hold the list's parent. After a receipt make a new list, at the old one's `place()`.
class EventRewardList : public engine::Node {
public:
    enum class State { NotYet, Receivable, Received, Hidden };

    struct Row {
        GiftUtil::Gift gift;
        std::string condition; ///< what earns it: one line, or two
        std::string name;
        State state = State::NotYet;
        bool isRecommended = false;           ///< a badge stands in the place of the condition
        bool isDark = false;                  ///< nobody is to see yet what it is
        UserCardInfo unit{};                  ///< a button shows all about it
        engine::Ref<engine::MenuItem> icon{}; ///< in the place of the picture, for what can be looked at
    };

    /// Points of a row count from its lower left corner.
    struct Looks {
        std::string frame; ///< the ground of a row
        engine::Point topLeft;
        float height = 195;
        /// Below this height on the screen other things lie over the rows, which take no taps there. The last
        /// row comes out from behind them.
        float foot = 110;
        float roomAbove = 10, left = 0;
        int gap = -2; ///< between two rows
        float letters = 12;
        float conditionWidth = 120;
        engine::Point icon{39, 33}; ///< its centre
        // The lower left corners of the texts.
        engine::Point name{77, 12}, condition{77, 40}, conditionOfTwoLines{77, 33};
        engine::Point buttonCentre{240, 47};
        engine::Colour offColour = engine::kWhite; ///< of the button that can't be pressed yet
    };

    static engine::Ref<EventRewardList> create(const std::vector<Row>& rows, const Looks& looks,
                                               const std::function<void(size_t row)>& receive);

    /// How far it's scrolled: 1 at the top, 0 at the end.
    float place() const { return list_->getScrollPerY(); }
    void scrollTo(float place) { list_->setScrollPerY(place); }

private:
    GXListView* list_ = nullptr; // child
};
