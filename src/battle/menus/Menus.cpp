// The pause menu, and what each button of the battle does.

#include "battle/menus/Menus.h"

#include "battle/Battle.h"
#include "battle/field/FieldQueries.h"
#include "battle/field/Placing.h"
#include "battle/flow/Flow.h"
#include "battle/flow/Lessons.h"
#include "battle/input/Aim.h"
#include "battle/input/SkillButton.h"
#include "battle/menus/Parts.h"
#include "battle/menus/Requests.h"
#include "battle/modes/QuestMode.h"
#include "battle/resume/BattleResumeDatabase.h"
#include "battle/store/BattleGlobals.h"
#include "battle/unit/UnitSkills.h"
#include "battle/unit/ZynBattleData.h"
#include "battle/view/OrderBar.h"
#include "battle/view/Stage.h"
#include "engine/action/actions.h"
#include "game/core/config/LiteralReader.h"
#include "game/core/handover/ShopVisit.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/sound/SoundManager.h"
#include "game/ui/bar/HeaderData.h"
#include "game/ui/dialog/ModalLayer.h"

using namespace engine;

namespace Zyn {

namespace {

constexpr float kHeight = View::kDesign.height;
constexpr int kRaisedHeaderZ = 12;
/// The three pieces of the pause menu's frame.
constexpr int kFrameTag = 28;

/// What a dialog of the battle lies on. Like all others it springs up, and nobody can answer before it
/// stands.
class DialogGround : public ModalLayer {
public:
    DialogGround() : ModalLayer(kDialogMotion) {}

    bool init() override
    {
        setTouchMode(TouchMode::Single);
        setTouchPriority(-1); // before its buttons
        setTouchable(true);
        setHearsBackKey(true);
        springUp({});
        return ModalLayer::init();
    }
    bool touchBegan(Touch*) override { return isRunning(); }
    bool backKey() override { return isRunning(); }
};

/// The button hangs lower while its menu is open.
void showMenuButton(Battle& battle, bool isOpen)
{
    Node& header = battle.stage.headerLayer();
    header.setZ(isOpen ? kRaisedHeaderZ : Stage::kHeaderZ);
    auto* button = header.child<Sprite>(Stage::kMenuButtonTag);
    if (!button) return;

    if (battle.mode.is(kQuestModeType::SoulPoker))
        button->setTexture(isOpen ? "zyn_menu_po_soulpoker.png" : "zyn_menu_btn_soulpoker.png");
    button->stopActions();
    button->run(moveTo(1 / 6.0f, {2, isOpen ? -8.0f : 8.0f}));
    if (Node* arrow = button->child(Stage::kMenuArrowTag)) {
        arrow->setRotation(isOpen ? 180 : 0);
        arrow->setPosition(middleOf(button).x, isOpen ? 46 : 0);
    }
}

/// Gives the x of its middle.
float addMenuFrame(Node& panel, float innerHeight)
{
    constexpr Point kCorner{24, kHeight - 44};
    const Sprite* top = put(&panel, "cmn_unit_menu_frame_top.png", kCorner, Anchor::kLowerLeft, 3, kFrameTag);
    Sprite* middle = put(&panel, "cmn_unit_menu_frame_middle.png", kCorner, Anchor::kUpperLeft, 2, kFrameTag);
    middle->setScaleY(innerHeight);
    put(&panel, "cmn_unit_menu_frame_bottom.png",
        kCorner - Point{0, innerHeight * middle->contentSize().height}, Anchor::kUpperLeft, 1, kFrameTag);
    return kCorner.x + middleOf(top).x;
}

bool mIsTouchOutOfMenu(const Node& panel, Point touch)
{
    for (const Node* piece : panel.children())
        if (piece->tag() == kFrameTag && piece->bounds().contains(touch)) return false;
    return true;
}

/// The button closes what it has opened, also where the menu's frame lies below it.
bool isOnMenuButton(const Battle& battle, Point touch)
{
    const Node& header = battle.stage.headerLayer();
    const Node* button = header.child(Stage::kMenuButtonTag);
    return button && button->bounds().contains(header.toLocal(touch));
}

/// While time stands still, the music is that skill's to set.
void turnMusicTo(const Battle& battle, float share)
{
    if (!mCheckBlockSkillStateHushfallActiveBody(battle))
        SoundManager::getAudio()->fadeVolumeBGMValue(battle.wave.musicVolume * share);
}

bool endsDialog(MenuButton button)
{
    using enum MenuButton;
    return isOneOf(button, {GiveUp, Continue, ShowRegulation, GoToShop, Heal, DontHeal, CallDealer});
}

} // namespace

// --- The pause menu

void Menus::mShowMenu()
{
    cancelStandbySkill(battle_.action.mOperateBody);
    mCreateMenu();
    battle_.mode.mRemoveMenuButtonEffect();
    battle_.flow.changeStep(kStepMenu);
}

void Menus::mCreateMenu()
{
    if (std::exchange(popupOpen, true)) return;
    showMenuButton(battle_, true);

    const Ref<Node> panel = Layer::create();
    panel->setPosition(-Stage::kRestPosition);
    battle_.stage.mainLayer().removeChild(kDialogTag);
    battle_.stage.mainLayer().addChild(panel, kDialogZ, kDialogTag);

    const bool mayCall = battle_.mode.mNeedsCallButtonByQuestModeType();
    const float x = addMenuFrame(*panel, mayCall ? 153 : 117);
    std::vector<ButtonSpot> entries;
    const auto add = [&](const char* picture, MenuButton does) {
        const float y = kHeight - 79 - 36 * static_cast<float>(entries.size());
        entries.push_back({picture, does, {x, y}, Anchor::kFoot});
    };
    if (mayCall) add("zyn_menu_end_soulpoker.png", MenuButton::AskToCallDealer);
    add("zyn_menu_giveupbtn.png", MenuButton::AskToGiveUp);
    add("zyn_menu_icon_tipsbtn.png", MenuButton::ShowIcons);
    add("zyn_menu_optionbtn.png", MenuButton::ShowOptions);

    Node& first = *addButtons(battle_, *panel, entries, 100, kEntriesTag).children()[0];
    if (mayCall)
        playEndlessly(first, "zyn_system_soulpoker_coll_button_anime.ssd",
                      {.at = middleOf(&first), .z = 1, .scale = 0.8f});
}

Node* Menus::pauseMenu() const
{
    return battle_.stage.mainLayer().child(kDialogTag);
}

void Menus::touchInMenu(Point touch)
{
    const Node* panel = pauseMenu();
    if (!panel) return;
    const auto isBeyond = [&](float foot, float top) { return touch.y < foot || touch.y > top; };
    const bool isBeside = panel->child(kOptionsTag) ? isBeyond(kHeight / 2 - 110, kHeight - 130)
                          : panel->child(kIconsTag)
                              ? isBeyond(kHeight / 2 - 130, kHeight - 50)
                              : mIsTouchOutOfMenu(*panel, touch) || isOnMenuButton(battle_, touch);
    if (isBeside) mCloseMenu();
}

void Menus::mCloseMenu()
{
    if (givenUp || battle_.requests.isBusy()) return; // the server is being told
    returnToField();
    mBackMenuButtonNormal();
    removeDialogs();
    battle_.mode.menuHintDone = false;
    battle_.mode.mAddMenuButtonEffectIfNeeded();
    if (battle_.mode.is(kQuestModeType::SoulPoker)) turnMusicTo(battle_, 1);
}

void Menus::mBackMenuButtonNormal()
{
    showMenuButton(battle_, false);
    battle_.stage.mainLayer().removeChild(kDialogTag);
}

// --- A soul poker ends when the player calls

void Menus::mCreateCallMenu()
{
    turnMusicTo(battle_, 0.4f);
    mBackMenuButtonNormal();
    const Ref<Node> dialog = mCreateDialog(320, 430);
    openDialog().addChild(dialog);

    Sprite* frame = put(dialog, "soulpoker_dealer_call_frame.png", middleOf(dialog) + Point{0, 122},
                        Anchor::kTop, Stage::kTopZ);
    put(frame, "soulpoker_dealer_win_impatience_quest.png", middleOf(frame));
    const std::string question =
        LiteralReader::create("soul_poker")
            .getString("call_message", "バトルを おえて、\nディーラーと しょうぶしますか？");
    put(dialog, text(question, Font::kPlain, 14, {View::kDesign.width - 60, 100}), {30, 111},
        Anchor::kUpperLeft, Stage::kTopZ);
    addButtons(battle_, *dialog,
               {{"cmn_btn_no.png", MenuButton::Close, {90, 49}},
                {"cmn_btn_yes.png", MenuButton::CallDealer, {230, 49}}});
}

void Menus::callDealer()
{
    battle_.flow.gameEndProcess(Flow::Result::Won);
    battle_.flow.changeStep(kStepActionEnd);
    SoundManager& sound = *SoundManager::getAudio();
    sound.fadeVolumeBGMValue(0);
    sound.stopBGM();
    sound.fadeVolumeBGMValue(battle_.wave.musicVolume);
    sound.playBGM(SOUND_BGM::kScenarioBattle);
}

// --- What all popups share

void Menus::cancelStandbySkill(ZynBattleData* unit)
{
    if (unit && unit->skills.onStandbySkill() && mToggleStandbySkill(*unit, false))
        battle_.aim.mInitOperate();
}

void Menus::returnToField()
{
    mUpdateObjectPosAll(battle_);
    battle_.flow.changeStep(battle_.action.mOperateBody ? kStepOperate : kStepWaitOperate);
    popupOpen = false;
}

Node& Menus::openDialog(std::optional<MenuButton> forBackKey)
{
    removeDialogs();
    backKeyButton_ = forBackKey;
    const auto ground = make<DialogGround>();
    battle_.screen.addChild(ground, kDialogZ, kDialogTag);
    return *ground;
}

void Menus::removeDialogs()
{
    backKeyButton_.reset();
    battle_.screen.removeChild(kDialogTag);
    battle_.stage.mainLayer().removeChild(kDialogTag);
    battle_.stage.headerLayer().setZ(Stage::kHeaderZ);
}

void Menus::pressBackKeyItem()
{
    if (backKeyButton_) mMenuCallback(*backKeyButton_);
}

// --- The buttons

void Menus::mMenuCallback(MenuButton button)
{
    if (lessonForbids(battle_, button)) return;
    if (endsDialog(button)) removeDialogs();

    using enum MenuButton;
    switch (button) {
    case AskToContinue:
        if (HeaderData::getData().getPoint() > 0) return mCreateLoseRetryConfirm();
        // The last diamond was on its way when the game ended.
        return BattleResumeDatabase::getInstance()->isContinueBeingPaid() ? mMenuCallback(Continue)
                                                                          : mCreateLoseNoDiamondConfirm();
    case Continue: return battle_.requests.chooseContinue();
    case GoToShop:
        ShopVisit::setShowAgeDialogDirectly(true);
        ScreenRegister::open("ShopScene", ScreenChange::Push);
        return battle_.flow.changeStep(kStepLoseWait);
    case ShowRegulation: return mTokushoPopup();
    case AskToAcceptDefeat: return mCreateLoseGiveUpConfirm();
    case BackToLoseMenu: return mCreateLoseMenu();
    case Escape:
    case Retry: return mEscapeMenuCallback(button == Escape);

    case AskToGiveUp: return mCreateGiveUpSelfConfirm();
    case GiveUp: return giveUp();
    case AskToCallDealer: return mCreateCallMenu();
    case CallDealer: return callDealer();
    case ShowIcons: return mCreateIconDescriptionMenu();
    case ShowOptions: return mCreateOptionMenu();
    case Close: return mCloseMenu();

    case Slower: return changeSpeed(-1);
    case Faster: return changeSpeed(1);
    case FewerEffects: return changeEffects(-1);
    case MoreEffects: return changeEffects(1);
    case ShowElements:
    case HideElements: return showElements(button == ShowElements);

    case CancelSkill:
        // The answer to a life point would find a battle that has gone on.
        if (battle_.requests.isBusy() || !battle_.action.mOperateBody) return;
        mToggleStandbySkill(*battle_.action.mOperateBody, true);
        return battle_.aim.mInitOperate();
    case ShowStatus: return toggleStatus();

    case AskToUseLifePoint:
    case AskToHealForGauge: return askToHeal(button == AskToHealForGauge);
    case Heal: return heal();
    case DontHeal: return mCloseUseLifePointConfirm();
    }
}

void Menus::giveUp()
{
    if (globals().sIsLimitBreak) return battle_.requests.mStartConnectionEscapeLimitBreak();
    givenUp = true;
    battle_.flow.closeBattleScene();
}

void Menus::toggleStatus()
{
    Flow& flow = battle_.flow;
    if (flow.isIn({kStepInfoWindow})) return mCallBackInfoCloseButton(AfterInfo::Operate);
    if (battle_.requests.isBusy()) return;
    if (flow.isIn({kStepLifePointConfirm})) mCloseUseLifePointConfirm();

    const ZynBattleData* picked = battle_.action.mOperateBody;
    const OrderViewData* icon = picked ? battle_.orderBar.mGetOrderCharacter(*picked) : nullptr;
    if (!icon) return;
    battle_.aim.mInitOperate();
    infoTarget = {icon->slot, icon->member, icon->unit};
    flow.changeStep(kStepInfoWindow);
    setStatusButton(false);
}

} // namespace Zyn
