#pragma once

#include "game/ui/dialog/ModalLayer.h"
#include "home/missions/DailyMissions.h"

/// One of the day's cards: what it asks for, how far the player is, and what it brings. It can be turned. The
/// layer removes itself.
class DailyMissionConfirmationLayer : public ModalLayer {
public:
    using Entry = DailyMissions::Entry;

    struct Listener {
        virtual ~Listener() = default;
        /// Gives what the card asks for when it lies the other way; null when it can't be turned.
        virtual const Entry* turnCard(int32_t cardNumber) = 0;
        virtual void receiveButton(int64_t missionId) = 0;
    };

    /// The listener is the screen.
    static DailyMissionConfirmationLayer* show(engine::Node* screen, Listener& listener, const Entry& entry);
    DailyMissionConfirmationLayer(Listener& listener, Entry entry);

    /// Something about the mission has changed: shows that at once.
    void setMissionInfo(const Entry& entry);
    bool backKey() override;

private:
    enum Tag { kShadeTag = 1, kCardTag = 2, kMissionTag = 3, kReverseTag = 4 };

    void showFrame();
    void showTarot();
    /// All that belongs to this side of the card.
    void showMission();
    void showConditions(engine::Node* page);
    void showProgress(engine::Node* page);
    void showReward(engine::Node* page);
    void showReceiveButton(engine::Node* page);
    void showReverseButton();

    void createUnitDetailLayer();
    void callbackReverseButton();
    void refresh();
    void popupClose();
    void closeButtonCallback();

    Listener& listener_;
    Entry entry_;
    bool isTurning_ = false;
};
