#pragma once

#include "game/core/net/HttpJsonloaderDelegate.h"
#include "game/core/screen/GXScene.h"
#include "home/missions/DailyMissionConfirmationLayer.h"

/// The day's fortune: three cards, and what each asks of the player. A card can be turned, and asks for
/// something else then. The rewards go to the gift box.
class DailyMissionScene : public gorvanBase::GXScene<DailyMissionScene>,
                          public HttpJsonloaderDelegate<DailyMissionScene>,
                          private DailyMissionConfirmationLayer::Listener {
public:
    void initScene() override;
    bool backKey() override;

private:
    enum Tag { kCardsTag = 9, kReceiveTag = 8 };

    void showContents(JSON::Value answer);
    void httpRefusedCallback(const Refusal& refusal) override;
    static void goHome();

    void showCharacter();
    void showTarotCards();
    void showTimeLimit();
    void showHelp();
    void showReceive();

    void createPopup(const DailyMissionCard& card);
    void didReceive(int64_t missionId);
    void storeCards();

    // From the popup
    const DailyMissions::Entry* turnCard(int32_t cardNumber) override;
    void receiveButton(int64_t missionId) override;

    DailyMissions day_;
    engine::Weak<DailyMissionConfirmationLayer> popup_; ///< while one card is looked at
};
