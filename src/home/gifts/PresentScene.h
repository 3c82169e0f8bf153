#pragma once

#include "battle/store/DungeonData.h"
#include "framework/ui/GXInteractionControl.h"
#include "game/core/handover/Lessons.h"
#include "game/core/net/HttpJsonloaderDelegate.h"
#include "game/core/screen/GXScene.h"
#include "home/gifts/PresentInfo.h"

#include <utility>

class KemoDialog;
class PresentIndexLayer;

/// The gift box. The player reads one message and takes what it brings, or takes everything at once.
class PresentScene : public gorvanBase::GXScene<PresentScene>, public HttpJsonloaderDelegate<PresentScene> {
public:
    void initScene() override;
    void onShown() override;
    void onExit() override;

private:
    enum Tag { kReceiveAllTag = 7, kPointerTag = 8 };

    /// What the server has said to a gift that the player wants.
    struct Outcome {
        static constexpr int32_t kReceived = 0, kUnitBoxIsFull = 1, kFriendPointsAreFull = 2;
        static constexpr int32_t kLastWithText = 5, kUnknown = -1;

        int32_t status = kUnknown;
        std::string title, message;
    };

    // The list
    void getDataFromServer();
    void showPresents(JSON::Value answer);
    const char* sortPicture() const;
    void mSortTypeChange();
    void showReceiveAllButton();

    // One gift: PresentScene_receive.cpp
    void showPopup(size_t index);
    void popupReceiveCallback(KemoDialog* dialog);
    void didReceive(JSON::Value answer);
    void showOutcome(JSON::Value answer);
    void showLimitPopup();

    // All of them
    void mCallBackAllReceiveButton();
    void mCallbackAllReceivePopup(KemoDialog* dialog);
    void didReceiveAll(JSON::Value answer);

    // What follows
    void countFriendPoints(const PresentInfo& gift);
    void takeUnits(JSON::Value answer);
    void showAutoCompLayer();
    void showIfEmpty();

    // The tutorial's lesson: PresentScene_lesson.cpp
    void mShowTutorial();
    void mCallBackTutorial();
    void httpRefusedCallback(const Refusal& refusal) override;
    void finishLesson();
    void mShowAutoCompTutorial();
    void mNextTutorialGasha();

    /// The player can do nothing but receive the first gift.
    const bool isLesson_ = std::exchange(Lessons::Present::sIsTutorial, false);
    bool hasPointed_ = false; ///< the lesson has shown the gift
    gorvanBase::GXInteractionControl<PresentScene> touches_;

    PresentIndexLayer* list_ = nullptr; // child
    PresentIndexInfo gifts_;
    PresentSort sort_ = PresentSort::New;
    PresentInfo selected_; ///< the one that was opened last
    Outcome outcome_;
    DungeonData won_; ///< holds the units that were received last
};
