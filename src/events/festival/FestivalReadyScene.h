#pragma once

#include "events/festival/FestivalTeam.h"
#include "units/list/UnitListScreen.h"

class UnitSupportCollectSelectorLayer;

/// The player chooses up to three units for a festival's battle.
class FestivalReadyScene : public UnitListScreen {
public:
    void initScene() override;

    // No button of the screen leads to these yet.

    /// Lets the player choose who lends abilities to the member at that place.
    void supportUnitChangeButtonCallback(int place);
    /// Shows the team against its boss once more before the battle.
    void createConfirmLayer();
    /// To the player's own teams.
    void confirmDialog();

private:
    enum Tag { kDeckEditTag = 3, kSelectorTag = 2, kConfirmTag = 4 };

    void createDeckEditLayer();
    void moveToDeckEditLayer();
    void showFoot(void (FestivalReadyScene::*back)());

    void deckUnitChangeButtonCallback(int place);
    void createUnitTableLayer(const std::string& title);
    void selectDeckUnitCallback(const UserCardInfo& unit);

    void createSupporterSelectorLayer(const UserCardInfo& member);
    UnitSupportCollectSelectorLayer* selector() const;
    void selectSupportUnitCallback(const UserCardInfo& unit);
    void supporterSelectorRestButtonCallback();
    void supporterSelectorOkButtonCallback();

    void deckFixButtonCallback();
    void replaceToNextScene();
    void backToFestivalSelect();

    FestivalTeam team_;
    int place_ = 0; ///< for which the player is choosing
};
