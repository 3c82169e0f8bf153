// The team has fallen, or the player has had enough.

#include "battle/menus/Menus.h"

#include "battle/Battle.h"
#include "battle/flow/Flow.h"
#include "battle/menus/DropsView.h"
#include "battle/menus/Parts.h"
#include "battle/menus/Requests.h"
#include "battle/modes/QuestMode.h"
#include "battle/resume/BattleResumeDatabase.h"
#include "battle/store/BattleDeckData.h"
#include "battle/store/BattleGlobals.h"
#include "battle/view/Messages.h"
#include "battle/view/Stage.h"
#include "game/core/config/LiteralReader.h"
#include "game/core/records/GameStruct.h"
#include "game/core/records/UserInfo.h"
#include "game/core/sound/SoundManager.h"
#include "game/core/text/fill.h"
#include "game/ui/bar/HeaderData.h"
#include "game/ui/dialog/CommonPopupLayer.h"
#include "game/ui/dialog/RegulationLayer.h"

using namespace engine;

namespace Zyn {

namespace {

/// The places of the texts in "messages.json". Most are lines of one sentence.
enum Message {
    kIfYouGiveUp = 0,
    kTheDropsSoFar = 1,
    kAreLostGiveUp = 2,
    kContinueFor = 3,
    kTheDrops = 4,
    kAreLost = 5,
    kAllComeBack = 6,
    kDiamondsLeft = 7,
    kReallyContinue = 8,
    kGoToShop = 9,
    kNoContinue = 10,
    kAreLostForGood = 11,
    kIfYouGiveUpTower = 12,
    kContinueForTower = 13,
    kReallyContinueTower = 14,
    kTowerNote = 15,
    kTowerWarning = 16,
    kIfYouGiveUpRequiem = 17,
    kContinueForRequiem = 18,
    kRequiemNote = 19,
    kRequiemWarning = 20,
};

constexpr int kContinuePrice = Requests::kContinuePrice;
constexpr Colour kOrange{232, 165, 56};
constexpr int kEscapeMenuTag = 103;

DungeonData& session()
{
    return DungeonData::sharedData();
}

bool mIsRequiem()
{
    return session().getQuestInfo().requiem;
}

Message byQuest(Message plain, Message tower, Message requiem)
{
    return !session().getEventTowerBattle() ? plain : mIsRequiem() ? requiem : tower;
}

/// A framed dialog, written line by line.
struct Dialog {
    Battle& battle;
    Node& layer;
    Ref<Node> frame;

    Dialog(Battle& battle, Node& layer, float height, float top)
        : battle(battle), layer(layer), frame(mCreateDialog(height, top))
    {
        layer.addChild(frame, 2);
    }

    /// The word of defeat looks over its upper edge.
    void addDefeat() const
    {
        put(&layer, "zyn_lose_txt02.png", frame->position() - Point{0, 18}, Anchor::kFoot, 1);
    }
    void write(const std::string& line, float y, Colour colour = kWhite) const
    {
        put(frame, text(line, Font::kPlain, 12), {18, y}, Anchor::kUpperLeft, 10)->setFontColor(colour);
    }
    void write(Message message, float y, Colour colour = kWhite) const
    {
        write(fill(battleMessage(message), {kContinuePrice}), y, colour);
    }
    void addDiamond(Point place) const { put(frame, "daia.png", place, Anchor::kCentre, 20); }
    void ask(MenuButton no, MenuButton yes, float y) const
    {
        addButtons(battle, *frame, {{"cmn_btn_no.png", no, {90, y}}, {"cmn_btn_yes.png", yes, {230, y}}});
    }
};

/// Shows what would be lost.
Dialog askToGiveUpDrops(Battle& battle, Node& layer, MenuButton no)
{
    const float extra = hasManyItems(battle.wave) ? 45 : 0;
    const float y = 207 + extra;
    Dialog dialog(battle, layer, 237 + extra, View::kCentre.y + 118 + extra);
    dialog.write(byQuest(kIfYouGiveUp, kIfYouGiveUpTower, kIfYouGiveUpRequiem), y);
    dialog.write(kTheDropsSoFar, y - 12, kOrange);
    dialog.write(kAreLostGiveUp, y - 24);
    mAddResultViewForDialog(layer, battle.wave, y);
    dialog.ask(no, MenuButton::GiveUp, 36);
    return dialog;
}

/// Each member with the life points that it has left for further tries.
void addTeamOfFestival(Node& ground)
{
    float x = 44;
    for (const BattleUnitData& member : BattleDeckData::sharedUserDeck().units) {
        const int left = std::max(0, member.card->currentLifePoint - globals().sRetryCount);
        put(&ground, member.createOrderSprite(), {x, 1}, Anchor::kLowerLeft, 1);
        put(&ground, text(std::to_string(left), Font::kNumbers, 16), {x + 65, 22}, Anchor::kCentre, 2);
        x += 85;
    }
}

} // namespace

// --- After a defeat

void Menus::mCreateLoseMenu()
{
    battle_.flow.loseMenuShown = false;
    battle_.flow.changeStep(kStepLoseMenu);
    popupOpen = true;
    if (battle_.mode.is(kQuestModeType::SoulPoker)) return giveUp();
    if (session().getContinueLimitEnabled()) return mCreateLoseMenu_InvalidContinue();

    battle_.requests.offerContinue();
    mCreateLoseMenu_UnlimitedContinue();
}

void Menus::mCreateLoseMenu_UnlimitedContinue()
{
    const int diamonds = HeaderData::getData().getPoint();
    const Dialog dialog(battle_, openDialog(MenuButton::AskToAcceptDefeat), 260, 350);
    dialog.addDefeat();
    dialog.write(byQuest(kContinueFor, kContinueForTower, kContinueForRequiem), 225);
    dialog.addDiamond({28, 220});
    dialog.write(kTheDrops, 177, kOrange);
    dialog.write(kAreLost, 165);
    dialog.write(kAllComeBack, 141);
    dialog.addDiamond({174, 106});
    put(dialog.frame, text(fill(battleMessage(kDiamondsLeft), {diamonds}), Font::kPlain, 12), {229, 106},
        Anchor::kCentre, 12);

    addButtons(battle_, *dialog.frame,
               {{"zyn_lose_giveupbtn.png", MenuButton::AskToAcceptDefeat, {70, 80}},
                {"cmn_btn_tokusho.png", MenuButton::ShowRegulation, {160, 35}}});
    if (diamonds == 0 && GameStruct::sCurrentUserReservdword.disablePayment &&
        !BattleResumeDatabase::getInstance()->isContinueBeingPaid())
        return;

    Node* button = addButtons(battle_, *dialog.frame,
                              {{"zyn_lose_continuebtn.png", MenuButton::AskToContinue, {220, 80}}})
                       .children()[0];
    put(button, text(fill("×%d", {kContinuePrice}), Font::kPlain, 12), {35, middleOf(button).y},
        Anchor::kCentre, 101)
        ->setFontColor(kOrange);
}

void Menus::mCreateLoseMenu_InvalidContinue()
{
    SoundManager::getAudio()->goOnWithJIN(SOUND_JIN::kDefeat);
    const Dialog dialog(battle_, openDialog(), 150, 350);
    dialog.addDefeat();
    dialog.write(kNoContinue, 115);
    dialog.write(kTheDrops, 91, kOrange);
    dialog.write(kAreLostForGood, 79);
    addButtons(battle_, *dialog.frame, {{"zyn_lose_nocontinuebtn.png", MenuButton::GiveUp, {160, 40}}});
}

void Menus::mCreateLoseRetryConfirm()
{
    const bool isTower = session().getEventTowerBattle();
    const float extra = isTower ? 40 : 0;
    const Dialog dialog(battle_, openDialog(MenuButton::BackToLoseMenu), 170 + extra, 300 + extra);
    dialog.addDefeat();
    dialog.write(isTower ? kReallyContinueTower : kReallyContinue, 135 + extra);
    dialog.addDiamond({28, 130 + extra});
    if (isTower) {
        dialog.write(mIsRequiem() ? kRequiemNote : kTowerNote, 155);
        dialog.write(mIsRequiem() ? kRequiemWarning : kTowerWarning, 143, kOrange);
    }

    const int diamonds = HeaderData::getData().getPoint();
    Sprite* box = put(dialog.frame, "zyn_lose_daiabox.png", {160, 90}, Anchor::kCentre, 102);
    put(box, text(std::to_string(diamonds), Font::kPlain, 14), {95, middleOf(box).y});
    put(box, text(std::to_string(diamonds - kContinuePrice), Font::kPlain, 14), {160, middleOf(box).y})
        ->setFontColor({219, 64, 44});
    dialog.ask(MenuButton::BackToLoseMenu, MenuButton::Continue, 40);
}

void Menus::mCreateLoseNoDiamondConfirm()
{
    const Dialog dialog(battle_, openDialog(MenuButton::BackToLoseMenu), 170, 300);
    dialog.addDefeat();
    dialog.write(kGoToShop, 135);
    dialog.addDiamond({159, 130});
    dialog.ask(MenuButton::BackToLoseMenu, MenuButton::GoToShop, 40);
}

void Menus::mTokushoPopup()
{
    ItemRegulationLayer::show(&battle_.screen)->setCloseButtonCallback(bind(&battle_, [this] {
        mCreateLoseMenu();
    }));
}

// --- Giving up

void Menus::mCreateLoseGiveUpConfirm()
{
    askToGiveUpDrops(battle_, openDialog(MenuButton::BackToLoseMenu), MenuButton::BackToLoseMenu).addDefeat();
}

void Menus::mCreateGiveUpSelfConfirm()
{
    mBackMenuButtonNormal();
    Node& layer = openDialog(MenuButton::Close);
    if (!battle_.mode.is(kQuestModeType::SoulPoker)) {
        askToGiveUpDrops(battle_, layer, MenuButton::Close);
        return;
    }
    const Dialog dialog(battle_, layer, 147, View::kCentre.y + 98);
    dialog.write(
        LiteralReader::create("soul_poker").getString("reward_for_give_up", "チップ数達成報酬・チップ数報酬"),
        117, kOrange);
    dialog.write(kAreLostGiveUp, 105);
    dialog.ask(MenuButton::Close, MenuButton::GiveUp, 46);
}

// --- In a festival

void Menus::mCreateEscapeMenu()
{
    constexpr float kMiddle = View::kCentre.x;
    battle_.flow.changeStep(kStepLoseMenu);
    const Ref<Node> menu = Layer::create();
    battle_.screen.removeChild(kEscapeMenuTag);
    battle_.screen.addChild(menu, Stage::kTopZ, kEscapeMenuTag);

    put(menu, "festival_roulette_bg_0002.png", {kMiddle, 0}, Anchor::kFoot);
    addTeamOfFestival(*put(menu, "festival_roulette_bg_0005.png", {kMiddle, 0}, Anchor::kFoot));
    Sprite* head = put(menu, "festival_roulette_bg_0003.png", {kMiddle, View::kDesign.height}, Anchor::kTop);
    put(head, "festival_roulette_txt_0001.png", {kMiddle, 82});
    put(head, "festival_roulette_txt_0002.png", {kMiddle, 42});

    Sprite* band = put(menu, "festival_roulette_bg_0001.png", View::kCentre);
    const Point upper{View::kDesign.width, middleOf(band).y + 40};
    addButtons(
        battle_, *band,
        {{"festival_roulette_btn_0001.png", MenuButton::Retry, upper, Anchor::kRight},
         {"festival_roulette_btn_0002.png", MenuButton::Escape, upper - Point{0, 80}, Anchor::kRight}});
}

void Menus::mEscapeMenuCallback(bool escapes)
{
    Requests& requests = battle_.requests;
    if (requests.isBusy()) return;
    if (escapes) return requests.mStartConnectionEscapeLimitBreak();
    battle_.screen.removeChild(kEscapeMenuTag);
    requests.mStartConnectionRetryLimitBreak();
}

} // namespace Zyn
