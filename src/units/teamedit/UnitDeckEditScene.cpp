/*
 * Runs the team screen: it fetches the teams, shows them as pages, swaps the pages for a list when
 * something is to be changed, and sends the change. Every answer with teams arrives in
 * createDecksView(), which decides by what is open whether to build the pages, rebuild them or
 * tell the list. A successful change marks the kept records as outdated and goes through the same
 * fetch again. pager_ and list_ tell which view is up, and pause_ is set while one gives way to
 * the other, so that openList() and backToOverview() ignore calls in between.
 */
#include "units/teamedit/UnitDeckEditScene.h"

#include "battle/store/DungeonData.h"
#include "engine/action/actions.h"
#include "game/core/handover/Lessons.h"
#include "game/core/handover/TeamVisit.h"
#include "game/core/net/Fresh.h"
#include "game/core/records/PersonalDatabase.h"
#include "game/core/records/UnitCacheController.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/sound/SoundManager.h"
#include "game/core/text/fill.h"
#include "game/ui/animation/UIAnimation.h"
#include "game/ui/bar/BottomNavibarLayer.h"
#include "game/ui/bar/NavibarLayer.h"
#include "game/ui/dialog/KemoDialog.h"
#include "game/ui/dialog/Pause.h"
#include "game/ui/help/HelpImageLayer.h"
#include "game/ui/layer/MainFrame.h"
#include "quest/map/StageMapData.h"

#include <algorithm>

using namespace engine;
using Lesson = Lessons::UnitDeckEdit;

namespace {

const RegisteredScreen<UnitDeckEditScene> registered("UnitDeckEditScene");

PersonalDatabase& personal()
{
    return *PersonalDatabase::getInstance();
}

UserDeckData& kept()
{
    return UserDeckData::sharedUserDeckData();
}

} // namespace

// --- The opening

void UnitDeckEditScene::initScene()
{
    kind_ = kept().kind;
    // The chosen tower stays in TeamVisit, so for other kinds 0 is looked up in its place, lest an
    // earlier choice count here.
    const int32_t tower = kind_ == Kind::TowerBattle ? TeamVisit::sSelectTowerBattleStageId : 0;
    kept().isRequiemTower = StageMapData::sharedData().getRequiemTowerBattle(tower) != nullptr;
    MainFrame::build(this, BG_IMAGE::kMenu, FooterView::kNone);
    // The frame is already built at this point, but no teams are requested: the lesson's screen
    // takes over.
    if (beginsWithLesson()) {
        Lessons::Unit::sTutorialState = Lessons::Unit::kTeam;
        run(call(bind(this, [] { ScreenRegister::open("UnitTutorialScene"); })));
        return;
    }
    isQuestLesson_ = kind_ == Kind::CharacterBattle && Lesson::sRequestQuestEditTutorial &&
                     StageMapData::isCharaBattleTutorialQuest(DungeonData::getCurrentQuestID());
    current_ = UserDeckData::currentIndex(kind_);
    changeNaviSettingForDeckOpen(); // the way back is there, whatever comes of the request
    setDecksData();
    checkHelpImage();
}

UnitDeckEditScene::~UnitDeckEditScene()
{
    // These values and the locked units live in shared records that outlast the scene. Left there,
    // they would still be found by the next one.
    if (kind_ == Kind::OtherPlayer) {
        TeamVisit::sOtherUserId = 0;
        TeamVisit::sOtherUserName.clear();
    }
    kept().resetRequiemLockedUnitNumber();
}

bool UnitDeckEditScene::beginsWithLesson() const
{
    return kind_ == Kind::Normal && personal().userAction().isFirstDeckEdit;
}

void UnitDeckEditScene::checkHelpImage()
{
    constexpr float kReadingSeconds = 3;
    // Ownership is tested first, so a visit to another player's teams doesn't use up the flag. The
    // exchange then clears it, and the help comes up once.
    if (!getIsOwn() || !std::exchange(Lessons::AbilityHelp::abilitySlotHelpAction, false)) return;
    personal().update(&UserAction::isAbilitySlotHelp, false);
    HelpImageLayer::create(HelpImageLayer::kAbilityHelpDeckEdit, kReadingSeconds)->showHelp(this);
}

void UnitDeckEditScene::setDecksData()
{
    // Those that are kept may be of another tower or player.
    if (kind_ == Kind::TowerBattle || kind_ == Kind::OtherPlayer) kept().setUpdateNeeded(true);
    const int64_t owner =
        kind_ == Kind::OtherPlayer ? TeamVisit::sOtherUserId : TeamVisit::sSelectTowerBattleStageId;
    // createDecksView() is called when the teams are there, whether they had to be fetched or not.
    Fresh::teams(*this, &UnitDeckEditScene::createDecksView, kind_, owner);
}

void UnitDeckEditScene::createDecksView()
{
    // The kept teams may belong to another kind than the one asked for, and those must not be
    // shown as this kind's. The dialog's button leaves the scene.
    if (kept().getDeckDataAll().empty() || kept().storedKind() != kind_) {
        const Ref<KemoDialog> dialog = KemoDialog::createDialogOK("チームが見つかりませんでした。");
        dialog->mSetTarget(bind(this, [] { popScene(); }));
        return dialog->mShowDialog(this);
    }
    teams_ = kept().getDeckDataAll();
    // The remembered index may come from a time with more teams. With three teams an index of 3 or
    // more falls back to 0.
    if (current_ < 0 || current_ >= std::ssize(teams_)) setCurrentDeck(0);
    // The order of these two tests separates the cases: an open list hears of the new teams
    // itself, pages are replaced by way of backToOverview(), and only with neither is this the
    // first showing.
    if (list_) return list_->teamsChanged();
    if (pager_) return backToOverview();

    findQuestsTeam();
    createDecksViewSub(false);
    createCharacterBattleTutorialView();
    if (kept().isRequiemTower) askForLockedUnits(); // no list opens before the answer
}

/// From a quest the player means the team of that quest.
void UnitDeckEditScene::findQuestsTeam()
{
    const UserAction& action = personal().userAction();
    const bool isCharacterBattle = kind_ == Kind::CharacterBattle && action.isCharacterBattleIndexFromQuest;
    const bool isTower = kind_ == Kind::TowerBattle && action.isTowerBattleIndexFromQuest;
    if (!isCharacterBattle && !isTower) return;
    const int64_t quest = DungeonData::getCurrentQuestID();
    const auto team = std::ranges::find_if(teams_, [&](const UserDeckInfo& each) {
        return (isTower ? each.towerBattleQuestId : each.characterBattleQuestId) == quest;
    });
    // If no team belongs to the quest, the remembered one stays current.
    if (team != teams_.end()) setCurrentDeck(static_cast<int>(team - teams_.begin()));
}

void UnitDeckEditScene::askForLockedUnits()
{
    ask(Method::kGet,
        fill("/user_requiem_tower_battle_lock?stage_id=%d", {TeamVisit::sSelectTowerBattleStageId}),
        &UnitDeckEditScene::parseRequiemLockedUnitList);
}

void UnitDeckEditScene::parseRequiemLockedUnitList(JSON::Value answer)
{
    // The numbers are added to the shared record, which the destructor empties again.
    for (const JSON::Value number : answer.getValue("locked_card_numbers"))
        kept().addRequiemLockedUnitNumber(JSON::getInteger64(number));
}

// --- The current team

const UserDeckInfo& UnitDeckEditScene::currentDeck() const
{
    // While pages are up the pager knows best which team is seen. With a list open pager_ is null
    // and current_ takes over. at() throws if there is no such team, so teams_ must be filled
    // before this is called.
    return teams_.at(pager_ ? pager_->getPageIndex() : static_cast<size_t>(current_));
}

void UnitDeckEditScene::setCurrentDeck(int index)
{
    current_ = index;
    UserDeckData::setCurrentIndex(kind_, index);
}

// --- From the pages to a list and back

/// The pages stay until the units have come: without them there is no list.
void UnitDeckEditScene::openList(DeckEditList::Kind kind)
{
    if (pause_ || list_) return;
    // The screen is handed to the callback as an argument, so the lambda captures just the kind.
    Fresh::units(*this, [kind](UnitDeckEditScene& screen) { screen.leavePagesFor(kind); });
}

void UnitDeckEditScene::leavePagesFor(DeckEditList::Kind kind)
{
    if (pause_ || list_) return; // two quick taps have two answers
    // Both lists are reached from the skill popup. backToOverviewEnd() reads this to open the
    // popup again.
    reopensSkillPopup_ = kind == DeckEditList::kAbilities || kind == DeckEditList::kImitation;
    pause_ = Pause::begin(this);
    UIAnimation::shrink(MainFrame::foot(this));
    UIAnimation::fadeOutAll(buttons_);
    UnitDeckOverviewLayer* page = currentPage();
    UIAnimation::fadeOutAll(page);
    // The list is created only when the page has slid out, as showList() removes the pages.
    UIAnimation::slidOut(page, call(bind(this, [this, kind] { showList(kind); })));
}

void UnitDeckEditScene::showList(DeckEditList::Kind kind)
{
    removePages();
    const Ref<DeckEditList> list = DeckEditList::create(kind, *this);
    // list_ is set before show(), so that from here on the scene counts as having a list open.
    list_ = list;
    addChild(list, 0, kListTag);
    list->show();
    // The exchange empties pause_ and still holds the node for remove(). Until this happens
    // openList() and backToOverview() return at once.
    std::exchange(pause_, nullptr)->remove();
}

void UnitDeckEditScene::removePages()
{
    removeNavibarMenu();
    removeChild(kPagerTag);
    removeChild(kButtonsTag);
    // Both pointed to children that have just been removed. The null also makes currentDeck() use
    // current_.
    pager_ = nullptr;
    buttons_ = nullptr;
}

void UnitDeckEditScene::backToOverview()
{
    if (pause_) return;
    pause_ = Pause::begin(this);
    if (NavibarLayer* title = MainFrame::title(this)) UIAnimation::rollUp(title);
    UIAnimation::shrink(MainFrame::foot(this));
    if (list_) list_->leave();
    // The wait lets the bars and the list finish their animations before backToOverviewEnd() takes
    // things away.
    run(sequence(
        {delay(UIAnimation::getDefaultDuration()), call(bind(this, &UnitDeckEditScene::backToOverviewEnd))}));
}

void UnitDeckEditScene::backToOverviewEnd()
{
    removeChild(kListTag);
    list_ = nullptr;
    // After a reload without a list the old pages are still there; they have to go before new ones
    // are built from teams_.
    removePages();
    createDecksViewSub(true);
    std::exchange(pause_, nullptr)->remove();
    // This comes last, since the popup needs the new pages and position_, which still holds the
    // member that the list was for.
    if (std::exchange(reopensSkillPopup_, false)) openSkillAbilityPopup(position_);
}

// --- Changes

void UnitDeckEditScene::changeDeck(Method method, std::string_view path, const Body& body,
                                   std::optional<SOUND_SE> sound)
{
    // For deck 12 a path of "/position/2/attach" becomes "/decks/12/position/2/attach". The deck
    // is read from currentDeck() at the moment of sending.
    ask(method, fill("/decks/%d%s", {currentDeck().deckId, path}), body,
        [sound](UnitDeckEditScene& screen) { screen.didChangeDeck(sound); },
        {.refused = [](UnitDeckEditScene& screen, const Refusal& refusal) {
            // leavesAfter() tells the refusal itself when it returns true, so it's told once in
            // either case. Otherwise the teams are read anew after the message, as after a
            // success.
            if (!screen.leavesAfter(refusal))
                refusal.tell(&screen, {}, bind(&screen, &UnitDeckEditScene::reloadDecks));
        }});
}

void UnitDeckEditScene::changeAttachments(const MemberAttachments& attachments)
{
    changeDeck(Method::kPost, fill("/position/%d/attach", {position_}), attachments.body(),
               attachments.isEmpty() ? std::nullopt : std::optional(SOUND_SE::kEquipmentChanged));
}

void UnitDeckEditScene::didChangeDeck(std::optional<SOUND_SE> sound)
{
    if (sound) SoundManager::getAudio()->playSE(*sound);
    reloadDecks();
}

void UnitDeckEditScene::reloadDecks()
{
    // Both records are marked before setDecksData(), or it could be content with the teams from
    // before the change. The units are marked too, so that they are fetched anew when a list next
    // asks for them.
    UnitCacheController::getUnitCacheController().setNeedsUpdate(true);
    kept().setUpdateNeeded(true);
    setDecksData();
}

void UnitDeckEditScene::httpRefusedCallback(const Refusal& refusal)
{
    if (!leavesAfter(refusal)) refusal.tell(this);
}

/// What is shown here has nothing to do any more with what the server knows.
bool UnitDeckEditScene::leavesAfter(const Refusal& refusal)
{
    constexpr int32_t kLeaving[] = {24000, 24001, 26000};
    // Any other code returns false with nothing shown, and the caller must tell it.
    if (std::ranges::count(kLeaving, refusal.code) == 0) return false;
    refusal.tell(this, {}, bind(this, [] {
                     // Marked on the way out, so that the next screen to ask for teams doesn't get
                     // the outdated ones.
                     kept().setUpdateNeeded(true);
                     ScreenRegister::open("MyPageScene", ScreenChange::Top);
                 }));
    return true;
}
