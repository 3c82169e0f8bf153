#pragma once

#include "game/core/records/UnitCacheController.h"
#include "units/fusion/Fusion.h"
#include "units/list/UnitListScreen.h"

class UnitSlaveSelectorLayer;

/// Fusion: the player chooses a unit, and up to ten others that it takes in. Three faces take turns: the list
/// of all units, the fusion as it stands, and the list of materials. `GrowthChoice` may name the unit.
class UnitCompScene : public UnitListScreen {
public:
    void initScene() override;

private:
    using Face = void (UnitCompScene::*)();
    enum Side { kLeft, kRight }; ///< of the screen, as `UIAnimation` names them
    static constexpr int kConfirmTag = 2;

    void setupData();
    void backToMenu();
    /// What is seen leaves to that side, with the bars; then `next` builds another face.
    void changeFace(Side to, Face next);
    void showFace(Face face);
    void httpRefusedCallback(const Refusal& refusal) override;

    // The list of all units

    void createUnitTableLayer();
    void createUnitTableLayerAnimIn();
    void createUnitTableLayerAnimBack();
    void setMasterCard(const UserCardInfo& unit);
    void chooseAgain();
    void endSetMasterCard() { changeFace(kLeft, &UnitCompScene::createConfirmLayerFromRight); }

    // The fusion as it stands, with the ways that lead on from it

    void createConfirmLayer(Side from);
    void createConfirmLayerFromLeft() { createConfirmLayer(kLeft); }
    void createConfirmLayerFromRight() { createConfirmLayer(kRight); }
    void backCreateUnitTableLayer() { changeFace(kRight, &UnitCompScene::createUnitTableLayerAnimBack); }
    void showUnitListForMasterCard() { createUnitTableLayer(); }
    void showUnitListForSlaveCard() { changeFace(kLeft, &UnitCompScene::showUnitListForSlaveCardEnd); }
    void tryCompositionExecute();
    void replaceExecute();
    void replaceLimit();

    // The list of materials: UnitCompScene_materials.cpp

    void showUnitListForSlaveCardEnd()
    {
        requestSlaveUserCards(&UnitCompScene::createUnitTableLayerForSlaves);
    }
    /// Asks what each unit would give to the base, and what it costs.
    void requestSlaveUserCards(Face then);
    void parseSlaveUserCards(JSON::Value answer);
    void createUnitTableLayerForSlaves();
    void addMaterialList();
    void setSlaveCard(const UserCardInfo& unit);
    void resetSlaveCard();
    /// Takes over what is selected in the list.
    void updateMaterials();
    void createSlaveSelectorLayer();
    void decideSlaveCard() { changeFace(kRight, &UnitCompScene::createConfirmLayerFromLeft); }

    bool offersFavorite() const override { return isSlaveSelectMode_; }
    void backFromDetail() override;
    size_t countFavorites() const;

    Fusion fusion_;
    UnitCacheController::Units units_; ///< all of the player's
    bool isSlaveSelectMode_ = false;   ///< the last list was that of the materials
    size_t favoriteCount_ = 0;         ///< when that list was made
    bool backToUnitMenu_ = false;
    engine::Weak<UnitSlaveSelectorLayer> bar_;
    engine::Ref<engine::Node> pause_; ///< while faces change
};
