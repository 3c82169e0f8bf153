#pragma once

#include "framework/animation/GXSSData.h"
#include "quest/map/StageMapInfo.h"
#include "quest/rewards/QuestPopup.h"

#include <map>

class KemoDialog;

/// A stage's drop targets, which of them the player has, and the treasure for having them all. The first
/// quest of the stage has slot 1; extra quests have none.
///
///     QuestDropCompletedDetailLayer::create(spot, bind(this, &List::refresh))->show(screen);
class QuestDropCompletedDetailLayer : public QuestPopup {
public:
    static engine::Ref<QuestDropCompletedDetailLayer> create(const StageMapSpotInfo& spot,
                                                             const engine::Callback& closed)
    {
        return engine::make<QuestDropCompletedDetailLayer>(spot, closed);
    }
    QuestDropCompletedDetailLayer(const StageMapSpotInfo& spot, const engine::Callback& closed);

    void show(engine::Node* screen);

    /// What may follow `closed` after a drop.
    struct Ways {
        engine::Callback next;    ///< the close button
        engine::Callback giftBox; ///< the player wants to see the treasure there
    };
    /// Reveals the target that has just dropped, and opens the treasure when it was the last one.
    void animateDropItem(engine::Node* screen, int slot, const Ways& ways);

private:
    void build(bool hidesTreasure, const engine::Callback& closeTapped);
    void showTreasure(bool open);
    void showSlot(int slot, bool revealed);
    const DropCompTargetInfo& targetOf(int slot) const;
    engine::Point placeOf(int slot) const;
    bool hasOneTarget() const { return quests_.size() == 1; }

    void mAnimateDropItem();
    void mCallFuncUserDataDropItem(engine::Node* player, GXSSUserData* data);
    void revealTarget();
    void mAnimateDropCompleted();
    void mRemoveDropCompletedAnimation();
    void mCloseButtonCallbackWithPresentBox(KemoDialog* dialog);
    void becomeClosableSoon();
    void mSetDetailPopupCloseButtonEnable() { setClosable(true); }
    void mScaleCloseWithAnimation();

    StageMapSpotInfo spot_;
    std::vector<size_t> quests_; // for each slot, its quest's index in the stage
    int hiddenSlot_ = 0;         // is about to be revealed
    Ways ways_;

    engine::Node* ground_ = nullptr; // child
    engine::Weak<engine::Node> treasure_;
    std::map<int, engine::Weak<engine::Node>> slotIcons_;
};
