#include "home/missions/DailyMissionConfirmationLayer.h"

#include "engine/action/actions.h"
#include "engine/director/view.h"
#include "game/core/config/LiteralReader.h"
#include "game/core/text/fill.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/dialog/PopupFrame.h"
#include "game/ui/gift/GiftUtil.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"
#include "home/missions/TarotCard.h"
#include "units/detail/UnitInfoLayer.h"

using namespace engine;

namespace {

constexpr int kZ = 100; // over the bars
constexpr Point kMiddle = View::kCentre;
constexpr Point kCard = kMiddle + Point{-90, 85};
constexpr Point kReceive = kMiddle + Point{100, -110};
constexpr float kTurnSeconds = 0.5f;

} // namespace

DailyMissionConfirmationLayer* DailyMissionConfirmationLayer::show(Node* screen, Listener& listener,
                                                                   const Entry& entry)
{
    const auto popup = make<DailyMissionConfirmationLayer>(listener, entry);
    popup->takeInput(screen);
    screen->addChild(popup, kZ);
    popup->castShade(kShade, 0, kShadeTag);
    popup->springUp({});
    return popup.get();
}

DailyMissionConfirmationLayer::DailyMissionConfirmationLayer(Listener& listener, Entry entry)
    : ModalLayer({.startScale = 0.3f, .fadeInSeconds = 0.55f, .endScale = 0, .shrinkSeconds = 0.4f}),
      listener_(listener), entry_(std::move(entry))
{
    showFrame();
    showTarot();
    showMission();
    showReverseButton();
}

void DailyMissionConfirmationLayer::setMissionInfo(const Entry& entry)
{
    entry_ = entry;
    showMission();
    showReverseButton();
}

// --- What there is to see

void DailyMissionConfirmationLayer::showFrame()
{
    const auto texts = LiteralReader::createWithFileName("system_config.json");
    const Ref<PopupFrame> frame =
        PopupFrame::create({.top = 396,
                            .height = 302,
                            .title = texts.getString("daily_mission_tarot_title", "きょうの うらない")});
    addChild(frame, 1);
    addChild(frame->createCloseMenu(bind(this, &DailyMissionConfirmationLayer::popupClose)), 2);
}

void DailyMissionConfirmationLayer::showTarot()
{
    const DailyMissionInfo& mission = entry_.mission;
    removeChild(kCardTag);
    put(this, createTarotCard({mission.tarotCardNumber, mission.mode}), kCard, Anchor::kCentre, 3, kCardTag);
}

void DailyMissionConfirmationLayer::showMission()
{
    const Ref<Node> page = Node::create();
    put(page, KemoLabelTTF::create(entry_.mission.tarotCardName, {.size = 14}), kMiddle + Point{60, 120});
    showConditions(page);
    showProgress(page);
    showReward(page);
    showReceiveButton(page);
    removeChild(kMissionTag);
    addChild(page, 4, kMissionTag);
}

/// Beside the card, and about as high.
void DailyMissionConfirmationLayer::showConditions(Node* page)
{
    const Size card = child(kCardTag)->contentSize();
    const Ref<Node> box = Node::create();
    box->setContentSize(card);
    put(box, "dailymission_mission_contents_top.png", {0, card.height / 2 - 20}, Anchor::kTop);
    put(box, "dailymission_mission_contents_middle.png", {0, -5})->setScaleY(card.height * 1.2f);
    put(box, "dailymission_mission_contents_bottom.png", {0, 20 - card.height / 2}, Anchor::kFoot);
    put(box,
        KemoLabelTTF::create(entry_.mission.conditionMessage,
                             {.size = 11, .box = {120, 0}, .align = Align::Left}),
        {0, -10});
    put(page, box, kMiddle + Point{100, 129});
}

void DailyMissionConfirmationLayer::showProgress(Node* page)
{
    const DailyMissionInfo& mission = entry_.mission;
    put(page, "dailymission_attain_situation_border.png", kMiddle - Point{0, 20});
    put(page, KemoLabelTTF::create(fill("%d/%d", {mission.progress, mission.conditionAmount}), {.size = 12}),
        kMiddle - Point{0, 40});
}

void DailyMissionConfirmationLayer::showReward(Node* page)
{
    constexpr float kPicture = 40, kNameWidth = 122;
    const DailyMissions::Reward& reward = entry_.reward;
    put(page, "dailymission_attain_situation_reward_border.png", kMiddle - Point{0, 65});
    const Ref<Sprite> picture = GiftUtil::getGiftImage(GiftUtil::giftOf(reward));
    fitHeight(picture, kPicture);
    put(page, picture, kMiddle - Point{120, 110});
    put(page, KemoLabelTTF::create(reward.text, {.size = 13, .align = Align::Left}), kMiddle - Point{80, 110},
        Anchor::kLeft)
        ->shortenWidth(kNameWidth);

    if (reward.contentType != "Card") return;
    const Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create();
    put(menu,
        MenuItemSpriteButton::create("btn_unit_detail.png",
                                     bind(this, &DailyMissionConfirmationLayer::createUnitDetailLayer)),
        kMiddle - Point{135, 135}, Anchor::kLeft);
    page->addChild(menu);
}

void DailyMissionConfirmationLayer::showReceiveButton(Node* page)
{
    const DailyMissionInfo& mission = entry_.mission;
    if (mission.status == DailyMissions::kReceived) {
        put(page, KemoLabelTTF::create("受け取り済", {.size = 13}), kReceive);
        return;
    }
    const bool isOn = mission.status == DailyMissions::kAchieved;
    const Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create();
    put(menu,
        MenuItemSpriteButton::create(isOn ? "reward_button_on.png" : "reward_button_off.png",
                                     bind(this,
                                          [this] {
                                              if (!isTurning_) listener_.receiveButton(entry_.mission.id);
                                          })),
        kReceive)
        ->setEnabled(isOn);
    page->addChild(menu);
}

/// What has been received can't be exchanged for the other mission.
void DailyMissionConfirmationLayer::showReverseButton()
{
    removeChild(kReverseTag);
    if (entry_.mission.status == DailyMissions::kReceived) return;
    const Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create();
    put(menu,
        MenuItemSpriteButton::create("dailymission_btn_reverse.png",
                                     bind(this, &DailyMissionConfirmationLayer::callbackReverseButton)),
        {70, 240});
    addChild(menu, 5, kReverseTag);
}

// --- What the player does

void DailyMissionConfirmationLayer::createUnitDetailLayer()
{
    if (!isTurning_) UnitInfoLayer::open(parent(), entry_.reward.card);
}

void DailyMissionConfirmationLayer::callbackReverseButton()
{
    if (isTurning_) return;
    const Entry* turned = listener_.turnCard(entry_.mission.tarotCardNumber);
    if (!turned) return;
    entry_ = *turned;
    isTurning_ = true;
    Node* card = child(kCardTag);
    card->removeAllChildren();
    card->run(sequence({fadeOut(kTurnSeconds), call(bind(this, &DailyMissionConfirmationLayer::refresh))}));
}

void DailyMissionConfirmationLayer::refresh()
{
    isTurning_ = false;
    showTarot();
    child(kCardTag)->run(fadeIn(kTurnSeconds));
    showMission();
}

bool DailyMissionConfirmationLayer::backKey()
{
    popupClose();
    return true;
}

void DailyMissionConfirmationLayer::popupClose()
{
    removeChild(kShadeTag);
    shrinkAway(bind(this, &DailyMissionConfirmationLayer::closeButtonCallback));
}

void DailyMissionConfirmationLayer::closeButtonCallback()
{
    giveTouchesBack();
    giveBackKeyBack();
    remove();
}
