#pragma once

#include "game/core/net/HttpJsonloaderDelegate.h"
#include "game/core/screen/GXScene.h"
#include "game/ui/button/MenuItemSpriteButton.h"
#include "game/ui/dialog/CommonPopupLayer.h"
#include "quest/map/StageMapInfo.h"
#include "quest/party/QuestSupporterIndexLayer.h"

/// The player picks who comes along on the quest of `DungeonData`; the choice of the team follows.
///
/// One thing happens at a time, because each popup, request and fade takes the screen's input.
class QuestSupporterSelectScene : public gorvanBase::GXScene<QuestSupporterSelectScene>,
                                  public HttpJsonloaderDelegate<QuestSupporterSelectScene>,
                                  private QuestSupporterIndexLayer::Listener {
public:
    void initScene() override;

    /// The screen that the back button leads to: the page of the quest's mode, or the list of quests.
    static std::string_view screenBefore(const StageMapQuestInfo& quest, bool hasScoringFile);

private:
    void callbackSetBattleSupportersData(JSON::Value answer);
    void httpRefusedCallback(const Refusal& refusal) override;
    void show();
    void mShowFrame();
    void mOpenUpperRightButtons();
    void updateSortButton();
    void showSupporters(SupporterIndexInfo supporters);
    void mFadeInCompletedCallback();

    void tapSupporter(const SupporterInfo& supporter) override;
    void tapDetail(size_t row) override;
    void pressUnit(const UserCardInfo& unit) override;
    void showDetail(size_t row, JSON::Value user);

    void mOpenSortMenuButton();
    void mSelectedSortButton(int condition);
    void mSelectedSupporterViewChangeButton();
    void mSelectedReloadButton();
    void mReturnToQuestSelectScene();
    void mGotoQuestDeckSelectScene();
    void mFadeOutEasily(const engine::Callback& next);

    // Children
    QuestSupporterIndexLayer* list_ = nullptr;
    engine::Node* questTitle_ = nullptr;
    engine::Node* upperRight_ = nullptr; // the lesson on soul chips has none
    MenuItemSpriteButton* viewButton_ = nullptr;
    engine::Weak<CommonPopupLayer> sortPopup_;
};
