/*
 * Declares a scene that takes taps for both a guide's messages and a carousel, and keeps the two
 * apart by MessageState. The server's cards stay in mCards, and the carousel's index picks one of
 * them in selected(), on which the detail layer, the dialog and the request all rely. The scene is
 * also the carousel's listener, so it scales the items and answers taps on them itself.
 */
#pragma once

#include "game/core/net/HttpJsonloaderDelegate.h"
#include "game/core/screen/GXScene.h"
#include "tutorial/TutorialGXCircleListView.h"

#include <string>
#include <vector>

class KemoDialog;
class TutorialDetailUnitLayer;

/// The guide introduces himself, and the player chooses the first unit from a carousel.
class TutorialSelectUnitScene : public gorvanBase::GXScene<TutorialSelectUnitScene>,
                                public HttpJsonloaderDelegate<TutorialSelectUnitScene>,
                                public TutorialGXCircleListViewEventListener {
public:
    struct TutorialCard {
        int32_t cardId = 0;
        std::string name;
        int32_t number = 0; ///< of the unit
        int32_t attack = 0;
        int32_t hitPoint = 0;
        std::string text;
    };

    void initScene() override;
    void touchesBegan(const engine::Touches& touches) override;

    void reorderdZOrder(TutorialGXCircleListView& view, const std::vector<engine::Node*>& sorted) override;
    void circleViewTouchSelected(TutorialGXCircleListView& view, const Args& args) override;

private:
    // For child() and removeChild(), so no two children of the scene may share a value.
    enum Tag {
        kMessageTag = 3,
        kGuideTag = 4,
        kDetailTag = 6,
        kStatusTag = 9,
        kReactionTag = 10,
        kHeadTag = 11,
    };
    // A timer turns kAppears into kWaitsForTap, and the next message turns it back. The tap on
    // message 8 leads to kChoosing instead.
    enum MessageState { kAppears, kWaitsForTap, kChoosing };

    void didLoadCards(JSON::Value answer);
    void httpRefusedCallback(const Refusal& refusal) override;
    void showContents();

    // What the guide says
    void mSetTutorialMessage(int message);
    engine::Node* openMessageBox(int message);
    void waitForTap() { mMessageState = kWaitsForTap; }
    void mTapInTutorialMessage();

    // The choice
    const TutorialCard& selected() const { return mCards[mCircleListView->index()]; }
    void mShowCharactors();
    void mShowSelectUnitHeadImage();
    void mShowButtons();
    void mSetCharactorNameLabel(int index);
    void mDetailButtomCallBack();
    void mShowDialog();
    void mDialogCallback(KemoDialog* dialog);
    void didSelectCard();
    void removeCharaSelect();

    std::vector<TutorialCard> mCards;
    MessageState mMessageState = kAppears;
    int mCurrentMessage = 0;
    // Index into mCards of the unit whose panel was built last, or -1 before the first.
    int mShownStatusIndex = -1;
    // Children, once the player is choosing
    TutorialGXCircleListView* mCircleListView = nullptr;
    engine::Node* mDetailMenu = nullptr;
    engine::Node* mArrowMenu = nullptr;
    TutorialDetailUnitLayer* detail_ = nullptr; // while it's open
};
