#pragma once

#include "game/core/records/UserCardInfo.h"
#include "game/ui/dialog/ModalLayer.h"

/// What a tap on a unit of a list opens: its name, coin and main values, over three buttons. It never removes
/// itself.
class UnitTableLayerPopup : public ModalLayer {
public:
    enum Button { kSelect = 1, kInfo = 2, kBack = 3 };
    struct Callbacks {
        engine::Callback select; ///< the button is off afterwards
        engine::Callback info;
        engine::Callback back; ///< the back key too
        engine::Callback popedUp;
    };

    static engine::Ref<UnitTableLayerPopup> create(const UserCardInfo& unit, const Callbacks& callbacks)
    {
        return engine::make<UnitTableLayerPopup>(unit, callbacks);
    }
    UnitTableLayerPopup(const UserCardInfo& unit, Callbacks callbacks);

    /// Locks the parent, but for its layers with tag 0.
    void show(engine::Node* parent, int z, int tag);
    /// It isn't seen any more, and the parent has its input back.
    void hide();
    /// Hides it for good.
    void close();
    void setBtnEnable(Button button, bool enable);

    bool backKey() override;

private:
    void addBackGround();
    void addUnitInfo(const UserCardInfo& unit);
    void addMenuButtons();
    void pushSelectButton();

    Callbacks callbacks_;
    engine::Layer* menu_ = nullptr; // child
};
