#pragma once

#include "quest/rewards/QuestPopup.h"

#include <string>

/// The rules of a time attack on two tabs: who may enter, and what pays more time points. The second reads
/// the quest's aims from the session.
class QuestTimeAttackRulePopup : public QuestPopup {
public:
    /// An empty text: everybody may enter.
    static void show(engine::Node* screen, const std::string& whoMayEnter);

    explicit QuestTimeAttackRulePopup(const std::string& whoMayEnter);

private:
    enum Tab { kEntry, kBonus };

    engine::Ref<engine::Node> createEntryPage(const std::string& whoMayEnter) const;
    engine::Ref<engine::Node> createBonusPage() const;
    void showTab(int tab);

    engine::Node* pages_[2]; // children
};
