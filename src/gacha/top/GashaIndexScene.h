#pragma once

#include "framework/ui/GXListView.h"
#include "gacha/draw/GashaSwitchAnimation.h"
#include "gacha/offers/GashaAttribute.h"
#include "gacha/offers/GashaOffers.h"
#include "game/core/config/LiteralReader.h"
#include "game/core/handover/GashaDraw.h"
#include "game/core/handover/Lessons.h"
#include "game/core/loading/LoadingLock.h"
#include "game/core/net/HttpJsonloaderDelegate.h"
#include "game/core/screen/GXScene.h"
#include "game/core/screen/SubMaintenanceControl.h"

#include <map>

class CommonPopupLayer;
class GashaHeader;
class GashaTabLayer;
class GlobalFooter;
class KemoDialog;

/// The top of the gacha: tabs for all draws and exchanges that are open. The chosen tab fills a list with its
/// rows. A tap on a draw button asks the server, then the player, and leads to the screen of the draw.
///
/// What returning screens leave for it stands in `GashaVisit`, what it leaves for the draw in `GashaDraw`.
class GashaIndexScene : public gorvanBase::GXScene<GashaIndexScene>,
                        public HttpJsonloaderDelegate<GashaIndexScene>,
                        public GXListViewEventListener,
                        public SubMaintenanceControl {
public:
    void initScene() override;
    void termScene() override;
    void onEnter() override;
    void onExit() override;
    bool backKey() override;

    void itemTouchBegan(GXListView* list, GXListViewEventArgs* args) override;
    void itemTouchSelected(GXListView* list, GXListViewEventArgs* args) override;
    void itemTouchEnded(GXListView* list, GXListViewEventArgs* args) override;
    void itemTouchCancelled(GXListView* list, GXListViewEventArgs* args) override;

private:
    template <class Record>
    using Offer = GashaOffers::Offer<Record>;
    using Button = GashaAttributeUtil::Sprite;

    enum Tag {
        kListTag = 30,
        kHeaderTag = 35,
        kFooterTag = 36,
        kTouchEffectTag = 39,
        kDetailTag = 40,
        kFingerTag = 44,
        kDrawDialogTag = 47,
    };
    /// What is tapped in the rows.
    enum ButtonTag {
        kNoButton = -1,
        kSingle = 3,
        kPack = 5,
        kBeginners = 7,
        kLimitedBeginners = 8,
        kTrial = 10,
        kTrialResult = 11,
        kNarrowTrial = 13,
        kNarrowTrialResult = 14,
        kFriendSingle = 16,
        kFriendMulti = 17,
        kBoxSingle = 19,
        kBoxPack = 20,
        kBoxReset = 21,
        kBoxHowto = 22,
        kBoxDetail = 23,
        kNarrowSingle = 25,
        kNarrowPack = 27,
        kCeeLo = 29,
        kTicket = 10'000'000,
        kTicketPack,
    };

    static bool isLesson() { return Lessons::GashaIndex::sCurrentTutorialStep != Lessons::GashaIndex::kNone; }

    GashaHeader* header() const;
    GlobalFooter* footer() const;

    // Arriving, and coming back
    void httpGasha();
    void mCheckSubMaintenanceIndexInfo(JSON::Value answer);
    void refreshGashaIndexView();
    void createGashaData(JSON::Value answer);
    void createTextureCacheWait();

    // Tabs
    void showTabs();
    int32_t findLessonsGasha() const;
    void addDrawTabs();
    void addTradingTabs();
    void addTab(int tab, const std::vector<int>& keys, const std::vector<int64_t>& ends,
                const std::function<void()>& fill);

    // The list of the chosen tab
    void initListView();
    void removeListView();
    void buildListView();
    void showSpace(float height);

    // What the last draw has brought besides
    void createGashaBonusPopup();
    void closeGashaBonusPopupCallBack();

    // The time
    void checkTime();
    void startAnew(const std::string& message, const engine::Callback& go);

    // Draws for diamonds: GashaIndexScene_payment.cpp
    /// What a draw costs, at the right end of its button; halfway up, unless a height is given.
    static void addCostLabel(engine::Node* button, int price, std::optional<float> height = {});
    bool isOrdinary(const PaymentGashaInfoPair& pair) const;
    void showPaymentTab(const PaymentGashaInfoPair& pair);
    void showPaymentGasha(const PaymentGashaInfoPair& pair);
    void showNarrowGasha();
    void showBoxGasha();
    void refreshRecommendCM(GashaSwitchAnimation::Mode mode, int32_t gashaId);
    void createAndShowCM(const PaymentGashaInfo& gasha);
    void addPaymentGashaButton(engine::Node* row, ButtonTag tag, const Offer<PaymentGashaInfo>& gasha);
    float addPaymentGashaPackButtonSet(const Offer<PaymentGashaInfo>& pack, ButtonTag tag);
    void addPaymentGashaPackButton(engine::Node* row, const Offer<PaymentGashaInfo>& pack, ButtonTag tag);
    void addBounusPaymentGashaPackButton(engine::Node* row, const Offer<PaymentGashaInfo>& pack,
                                         ButtonTag tag);
    void addBonusItemButton(engine::Node* button, const PaymentGashaInfo& pack);
    /// Leads to the rates of that draw.
    void addGashaDetailButton(engine::Node* parent, const Offer<GashaInfo>& gasha,
                              engine::Point place = {295, 0});
    void addDPointPropotion();
    void addBoxGashaHead(engine::Node* row);
    void addBoxGashaPackButton(engine::Node* row);

    // All other draws: GashaIndexScene_sections.cpp
    void showBeginnersGashaSet();
    void createBeginnersGashaButton(engine::Node* frame, float y,
                                    const Offer<PaymentGashaBeginnersInfo>& gasha);
    void showTrialFriend();
    void showTrialGasha(TrialVisit::Trial kind, const Offer<TrialPaymentGashaInfo>& trial);
    void showFreeGasha();
    void showTicketGashas();
    void showCeeLoSet();

    // Fingers on the draw buttons: GashaIndexScene_touch.cpp
    static Button* buttonAt(engine::Node* item, engine::Point finger);
    void pointAtSingleDraw();
    void showReleasedAnimation(engine::Node* button, const engine::Callback& after);
    void setFistAreaForPellin();

    // From the tap to the draw: GashaIndexScene_confirm.cpp
    struct DrawKind;
    /// Null for a button that has no row among the draws.
    const DrawKind* selectedDraw() const;
    int diamondsWhenOffered(const DrawKind& draw) const;
    bool canBePaidNow(const GashaInfo& gasha) const;
    void menuGashaCallback();
    void mCheckSubMaintenanceConfirmInfo(JSON::Value answer);
    void mCreateConfirmDialog(int64_t transactionId);
    void didCloseConfirmDialog(KemoDialog* dialog);
    void leaveLesson(Lessons::Gasha::Step next);
    void showShortage();
    void mCallbackGashaShop(KemoDialog* dialog);
    static void mTrialGashaCallback();
    static void mTrialNarrowGashaCallback();
    void httpRefusedCallback(const Refusal& refusal) override;

    // Explanations: GashaIndexScene_popups.cpp
    engine::Ref<CommonPopupLayer> showDetailPopup(const engine::Ref<engine::Node>& content, float height,
                                                  engine::Point place);
    void gashaDetailButtonCallback(GashaAttributeUtil::MenuItem* button);
    void showGashaDetailPopup(JSON::Value answer);
    void preCreateGashaInfoPopupCallback();
    void showHelpPage(JSON::Value answer);
    void showHelpImage(const char* picture);
    void createHelpBonusCallback();
    void createHelpBeginnersGashaCallback();
    void createHelpTrialCallback();
    void createHelpTrialNarrowCallback();
    void createHelpFixedBonusCallback();
    void createHelpGashaPackBonusCallback(engine::MenuItem* button);
    void didTapCeeLoDetail();
    void showCeeLoDetailPopup(JSON::Value answer);
    void didTapCeeLoHelp();
    void showTokushoButton();
    void createTokushoPopupCallback();

    // What is in the box: GashaIndexScene_box.cpp
    void showBoxGashaHowto();
    void showBoxGashaDetail();
    void showBoxGashaHttpResultPopup(JSON::Value answer);
    void closeBoxDetails();
    void showBoxGashaResetConfirmDialog();
    void callbackBoxGashaResetConfirm(KemoDialog* dialog);
    void didResetBox();
    void closeBoxGashaResetPopupCallback();
    void openNewBox();
    void showBoxGashaAutoResetAnnounce();
    void showBoxIsFull(const std::string& detail, void (GashaIndexScene::*closed)());

    GashaOffers offers_;
    std::map<int32_t, std::vector<GashaSwitchParam>> recommendedUnits_; ///< by the gacha's id
    LoadingLock loading_;                                               ///< until their pictures are there
    LiteralReader texts_ = LiteralReader::create("gasha_top");
    GashaTabLayer* tabs_ = nullptr;                    // child, once the server has answered
    std::map<int, int> tabOfKey_;                      ///< by the keys that lead there
    std::map<int, int64_t> tabEnds_;                   ///< by tab; those that never end are left out
    engine::Ref<GXListView> list_;                     ///< of the chosen tab; a child when it's filled
    engine::Ref<GashaSwitchAnimation> recommendation_; ///< in the list
    Offer<PaymentGashaInfo> bonusPack_;                ///< the one whose bonuses the help explains
    int64_t serverIsAhead_ = 0;                        ///< seconds

    engine::Weak<CommonPopupLayer> boxDetails_; ///< while they are open
    bool hasNewBox_ = false;                    ///< its details open with the next list

    engine::Weak<Button> pressed_; ///< under the finger
    engine::Ref<Button> selected_; ///< what the player wants to draw
};
