#pragma once

#include "battle/store/DungeonData.h"
#include "game/core/handover/GashaDraw.h"
#include "game/core/net/HttpJsonloaderDelegate.h"
#include "game/core/net/Transaction.h"
#include "game/core/screen/GXScene.h"
#include "game/core/screen/SubMaintenanceControl.h"

class KemoDialog;

/// Three units that were drawn for a look. The player may take all of them for diamonds, or leave them. They
/// wait until the next day.
class TrialGashaScene : public gorvanBase::GXScene<TrialGashaScene>,
                        public HttpJsonloaderDelegate<TrialGashaScene>,
                        public SubMaintenanceControl {
public:
    TrialGashaScene() : TrialGashaScene(TrialVisit::kDaily) {}

    void initScene() override;
    void onShown() override;

protected:
    /// The picture below the units, and where its parts differ.
    struct Frame {
        engine::Node* node;
        float questionY; ///< of the mark that asks for an answer
        float sparkleY;  ///< of the light around a rare unit
        size_t mostUnits;
    };

    /// What the dialogs say.
    struct Words {
        const char *title, *wouldTake, *takes, *owned, *tooFew;
    };

    explicit TrialGashaScene(TrialVisit::Trial trial) : trial_(trial) {}

    virtual void mShowContent();
    void fillFrame(const Frame& frame);
    virtual const Words& words() const;
    /// Those that the player may spend here.
    virtual int32_t ownedDiamonds() const;
    /// Another screen may have changed what the player can do.
    virtual void refreshOffer(JSON::Value answer);
    /// After a purchase.
    virtual void reloadScene();

    static constexpr int kContentTag = 8;
    static constexpr size_t MAX_CARD = 3;

    int32_t diamonds_ = 0; ///< that the last purchase has left

private:
    TrialPaymentGashaInfo& offer() const { return TrialVisit::sTrialGashaInfoList[trial_]; }

    void mCreateGetCardSprite(const Frame& frame);
    void mCreateContentButton(engine::Node* frame);
    engine::Ref<KemoDialog> createDialog(const char* question, const char* yesImage,
                                         const char* warning) const;

    void mCallbackBuyButton();
    void didCountDiamonds(JSON::Value answer);
    void askForUnits();
    void showShortageDialog();
    void buttonBuyCallBack(KemoDialog* dialog);
    void mShowConfirmDialog(const Transaction& offered, JSON::Value answer);
    void mCallbackGashaYes(KemoDialog* dialog);
    void didBuy(JSON::Value answer);
    void mCallbackGetCardDialog();
    void showAutoCompLayer();
    void mCallbackCancelButton();

    /// True when the gacha has closed: the player is told, and led back.
    bool isClosed(JSON::Value answer);
    void httpRefusedCallback(const Refusal& refusal) override;

    TrialVisit::Trial trial_;
    Transaction offered_;
    DungeonData won_; ///< holds the units that were taken
    bool wasShown_ = false;
};
