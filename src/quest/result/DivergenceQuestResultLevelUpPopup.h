#pragma once

#include "battle/store/QuestStartRecords.h"
#include "game/ui/dialog/ModalLayer.h"

/// The player has risen in rank: the rank, and each limit that has grown with it. A tap anywhere closes it.
class DivergenceQuestResultLevelUpPopup : public ModalLayer {
public:
    using User = QuestStartRecords::UserData;

    static void open(engine::Node* parent, int z, const User& before, const User& after,
                     const engine::Callback& closed);

    bool backKey() override;

    DivergenceQuestResultLevelUpPopup() : ModalLayer({}) {}

private:
    void mBuildView(const User& before, const User& after);
    void mRemovePopupCallBack();
    void mFadeOutRemove();

    engine::Callback closed_;
    bool isClosing_ = false;
    // Children
    engine::Node* shade_ = nullptr;
    engine::Node* content_ = nullptr;
};
