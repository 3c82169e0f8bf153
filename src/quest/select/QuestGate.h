#pragma once

#include "game/core/net/Transaction.h"
#include "quest/map/StageMapInfo.h"

/// Stands between a screen and a quest: the player needs the stamina for it, and room in the unit box. Who
/// lacks one of them is told so and offered a way to get it, and taps the quest again afterwards.
///
///     gate_ = QuestGate::create(*this);
///     if (gate_->admits(quest)) leaveForSupporters();
///
/// All that it shows keeps the screen's input to itself, so the screen has nothing to lock or to wait for.
class QuestGate : public engine::Object {
public:
    /// For the screen to keep.
    template <class Screen>
    static engine::Ref<QuestGate> create(Screen& screen)
    {
        return engine::make<QuestGate>(screen, screen);
    }
    QuestGate(engine::Node& screen, RequestFront& front) : screen_(screen), front_(front) {}

    bool admits(const StageMapQuestInfo& quest);

private:
    using Step = void (QuestGate::*)();

    bool validateStamina(int cost);

    // Stamina for a diamond, step by step
    void mShowStaminalessDialog();
    void wantRecovery();
    void mGotoShopScene();
    void confirmRecovery(const Transaction& offered);
    void executeStaminaRecovery();
    void didRecover();
    void recoveryRefused(const Refusal& refusal);

    void askToPay(const std::string& text, const std::string& title, Step yes);
    void tell(const std::string& text);

    engine::Node& screen_;
    RequestFront& front_;
    Transaction recovery_;
};
