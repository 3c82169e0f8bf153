#pragma once

#include "game/core/net/HttpJsonloaderDelegate.h"
#include "game/core/screen/GXScene.h"
#include "units/custom/UnitCustomBaseLayer.h"
#include "units/custom/UnitCustomSuccessEffectLayer.h"

/// Where the player spends energy on the unit that a point event lends. What is chosen on the four tabs waits
/// in `UnitCustomDataModel` until it's paid, all at once.
///
/// The event opens it:
///
///     UnitCustomScene::sCustomUnitCardNumber = reward.number;
///     ScreenRegister::open("UnitCustomScene", ScreenChange::Push);
class UnitCustomScene : public gorvanBase::GXScene<UnitCustomScene>,
                        public HttpJsonloaderDelegate<UnitCustomScene>,
                        private UnitCustomBaseLayerDelegate {
public:
    /// The unit whose picture stands behind everything; 0 for none. The screen puts that back when it ends.
    static inline int32_t sCustomUnitCardNumber = 0;

    ~UnitCustomScene() override;
    void initScene() override;

    /// What the server is asked for. The request key is added.
    static Body getRequestJsonExecCustom(const UnitCustomDataModel& model);

private:
    void didUpdateCustom() override;
    void didTapLimitBreak(kUnitCustomParameterType type) override;
    void didTapInit() override;

    void showContents(JSON::Value answer);
    void refresh(bool isNew);
    void showTabLayer(int type);
    void showEnergyPoint();
    void showButtons();

    void didTapUnitDetailButton();
    void didTapCustomButton();
    void didTapResetButton();

    void requestExecCustom();
    void didCustomize(JSON::Value answer);
    void requestInitCustom();
    void didInit(JSON::Value answer);
    void requestLimitBreak(kUnitCustomParameterType type);
    void didLimitBreak(kUnitCustomParameterType type, JSON::Value answer);
    void httpRefusedCallback(const Refusal& refusal) override;
    static void askForUnitAgain();

    void showEffect(UnitCustomSuccessEffectLayer::kUnitCustomSuccessEffectType type);

    // Children, from the first answer on.
    engine::Weak<UnitCustomBaseLayer> tab_;
    engine::Weak<engine::Node> energy_, buttons_;
};
