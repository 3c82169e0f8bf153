/*
 * Lists the player's units for changing the members of a team, in one of two ways that show()
 * picks from the stored edit type. One by one, a tap sends a request for the place under edit. In
 * bulk, taps only alter bulk_, and the differences from the deck go out as one request on
 * deciding. bulk_ is also the flag for the mode, so show() sets it before it builds the bars and
 * the table, which both ask isBulk().
 */
#include "units/teamedit/DeckMemberList.h"

#include "engine/director/view.h"
#include "game/core/config/LiteralReader.h"
#include "game/core/records/PersonalDatabase.h"
#include "game/core/records/UnitCacheController.h"
#include "game/core/text/KeywordToText.h"
#include "game/core/text/fill.h"
#include "game/ui/animation/UIAnimation.h"
#include "game/ui/bar/BottomNavibarLayer.h"
#include "game/ui/bar/NavibarLayer.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/dialog/KemoDialog.h"
#include "game/ui/layer/MainFrame.h"
#include "game/ui/layer/put.h"
#include "units/detail/UnitInfoLayer.h"
#include "units/list/SelectionBar.h"
#include "units/list/UnitTableLayerPopup.h"
#include "units/sprite/UnitLooks.h"
#include "units/team/UserDeck.h"
#include "units/teamedit/UnitDeckEditScene.h"

#include <algorithm>

using namespace engine;
using Teams = UserDeckData::Kind;
using Method = RequestFront::Method;

namespace {

const RegisteredDeckEditList<DeckMemberList> registered(DeckEditList::kMember);

constexpr int kPositions = UserDeckInfo::kMembers;

PersonalDatabase& personal()
{
    return *PersonalDatabase::getInstance();
}

// These keys count from 1 while the members array counts from 0, so an index needs one added:
// members[0] goes with "card_1".
std::string placeKey(int position)
{
    return fill("card_%d", {position});
}

} // namespace

void DeckMemberList::show()
{
    // The stored choice counts only for the kinds of team that have the mode button; another kind
    // would otherwise open in bulk with no button to switch back. The bulk mode starts from the
    // current deck, so a new show() drops choices that were not sent.
    if (needsModeChangeButton() && personal().userAction().deckUnitEditType == kBulk)
        bulk_ = UnitTableDeckUnitBulkEditMode::create(screen_.currentDeck());
    else
        bulk_ = nullptr;
    showBars();
    createUnitTableForDeckUnit();
    if (isBulk()) createBottomView();
}

void DeckMemberList::leave()
{
    // list_ is null until show() has built the table, so leave() needs a show() before it.
    list_->removeTableLayerPopup();
    DeckEditList::leave();
}

// --- The list

void DeckMemberList::createUnitTableForDeckUnit()
{
    // list_ is a plain pointer. The local Ref holds the table until addChild() makes it a child of
    // this list, and the callbacks reach it through list_ later.
    const Ref<UnitTableLayer> list =
        UnitTableLayer::create(&screen_, screen_.kind() == Teams::TowerBattle ? UnitTableFilter::kTowerMembers
                                                                              : UnitTableFilter::kUnits);
    list_ = list;
    list->setUnitLongTouchCallback([this](const UserCardInfo& unit) { UnitInfoLayer::open(&screen_, unit); });
    list->setChangedSortTypeCallback(bind(this, &DeckMemberList::sortTypeChangedCallback));
    if (isBulk()) {
        list->setTableMode(bulk_);
        list->setDirectCallbackMode(true);
        list->setTouchEffectEnable(false);
        list->setUnitTapCallback([this](const UserCardInfo& unit) { unitTapBulkEditCallback(unit); });
        // The room for the button to decide depends on the dial, which is switched in the menu.
        list->setSortMenuPopupCloseCallback(bind(this, &DeckMemberList::createBottomView));
    } else {
        list->setUnitTapCallback([this](const UserCardInfo& unit) { changeDeckCard(unit); });
        addUnsetButtonIfCanUnset();
    }
    addChild(list);
    listUnits();
    // While this is false, sortTypeChangedCallback() moves the members to the front in either
    // mode, which is wanted for the first sort. Once it is true, a sort the player picks in the
    // one by one mode leaves the members where the order puts them.
    isSorted_ = false;
    list->sortByStoredSortType();
    isSorted_ = true;
    UIAnimation::slidIn(list);
}

void DeckMemberList::listUnits()
{
    const UnitCacheController& cache = UnitCacheController::getUnitCacheController();
    list_->setUnits(cache.select());

    const UserDeck team(screen_.currentDeck());
    list_->setShowCostOver(true);
    // Of those who are chosen together any may still leave: the cost above tells what fits.
    const int32_t limit = UserDeckData::getMaxCost();
    // Has to come before grayOutThoseWhoCannotJoin(), which asks the table isCostOver() for each
    // of its units. One by one, the capacity is worked out for the place under edit.
    list_->setRemainderCostCapacity(
        isBulk() ? limit : team.mCalucRemainderCostCapacity(limit, screen_.getDeckPosition()));
    grayOutSupportUnits();
    grayOutThoseWhoCannotJoin();
    list_->setLabelNewUnits(cache.latestIds());
    list_->setFavoriteUnits(false);
    if (!isBulk()) list_->setLabelDeckUnits(team.mGetDeckUnitIds());
}

/// The leader can only be replaced.
void DeckMemberList::addUnsetButtonIfCanUnset()
{
    const int position = screen_.getDeckPosition();
    if (position != UserDeck::kLeader && !UserDeck(screen_.currentDeck()).mIsDeckUnitEmpty(position))
        list_->setLeaveButton(bind(this, &DeckMemberList::leaveUnitButton));
}

/// Those who serve this team in another way already.
void DeckMemberList::grayOutSupportUnits()
{
    const UserDeck team(screen_.currentDeck());
    UserDeck::Ids ids = team.mGetSupporterUnitIds();
    // merge() moves over only ids that are not there yet, so a unit is labelled once even if both
    // sets name it.
    ids.merge(team.mGetActiveImitateUnitIds());
    ids.insert(screen_.currentDeck().linkSkillCard.userCardId);
    for (const int64_t id : ids) {
        // The link id went in unchecked, and with an empty link slot it is not above 0 and names
        // no unit.
        if (id <= 0) continue;
        list_->setSupportLabel(id);
        list_->addGrayOutCardID(id);
    }
}

void DeckMemberList::grayOutThoseWhoCannotJoin()
{
    const UserDeck team(screen_.currentDeck());
    const std::set<uint32_t> fixed = team.mGetCharacterBattleDeckUnitIds();
    const auto cannotJoin = [&](const UserCardInfo& unit) {
        if (unit.onlySupport) return true;
        // A member is exempt from the cost check: changeDeckCard() has it trade places with
        // whoever holds the place, which brings nobody new into the team.
        if (list_->isCostOver(unit) && !team.mIsDeckUnit(unit.userCardId)) return true;
        // The comparison uses the normalised card number, not the userCardId, so two copies of the
        // same card are treated alike.
        if (screen_.kind() == Teams::CharacterBattle)
            return fixed.contains(UserDeck::normalisedNumber(unit.cardId));
        return screen_.kind() == Teams::TowerBattle &&
               UserDeckData::sharedUserDeckData().isLockUnit(unit.userCardId);
    };
    for (const UserCardInfo& unit : list_->units())
        if (cannotJoin(unit)) list_->addGrayOutCardID(unit.userCardId);
}

// Has one entry for each place, empty ones included, so the index is still the place. In bulk it
// follows the choices made so far, not the deck.
std::vector<int64_t> DeckMemberList::membersInOrder() const
{
    std::vector<int64_t> ids;
    for (int place = 0; place < kPositions; ++place)
        ids.push_back(isBulk() ? bulk_->members()[place]
                               : screen_.currentDeck().members[place].card.userCardId);
    return ids;
}

/// The members lead the list: always while they are chosen together, else until the player sorts it anew.
void DeckMemberList::sortTypeChangedCallback()
{
    if (isBulk() || !isSorted_) list_->moveToFront(membersInOrder());
    list_->showSortButton(MainFrame::foot(&screen_), UnitTableLayer::kTeamDial);
}

// --- The bars

void DeckMemberList::showBars()
{
    MainFrame::showTitle(&screen_, commonText("deck_unit_list_title"));
    showCost(isBulk() ? bulk_->totalCost() : screen_.currentDeck().totalCost);
    if (needsModeChangeButton()) showModeChangeButton();
    BottomNavibarLayer* foot = MainFrame::showBareFoot(&screen_);
    foot->showBackButton(bind(&screen_, &UnitDeckEditScene::backToOverviewButtonCallback));
    if (isBulk())
        foot->removeBackGround();
    else
        foot->showMarquee("unit", "deck_unit_select");
}

void DeckMemberList::showCost(int32_t cost)
{
    const int32_t limit = UserDeckData::getMaxCost();
    // Red starts above the limit, not at it: with a limit of 100, a cost of 100 is white and 101
    // is red.
    MainFrame::title(&screen_)->showSubtext(fill(commonText("deck_cost_status"), {cost, limit}),
                                            cost > limit ? UnitLooks::kRed : kWhite);
}

bool DeckMemberList::needsModeChangeButton() const
{
    return screen_.kind() == Teams::Normal || screen_.kind() == Teams::TowerBattle;
}

void DeckMemberList::showModeChangeButton()
{
    const Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create();
    put(menu,
        MenuItemSpriteButton::create(isBulk() ? "unit_btn_teamselect_on.png" : "unit_btn_teamselect_off.png",
                                     bind(this, &DeckMemberList::didTapModeChangeButton)),
        {View::kDesign.width - 24, View::kDesign.height - 63});
    MainFrame::title(&screen_)->addChild(menu, 8);
    UIAnimation::slidIn(menu);
}

void DeckMemberList::didTapModeChangeButton()
{
    // Stored first, because show() reads the choice back to decide which mode to build.
    // removeAllChildren() drops the old table, so list_ must not be used again until show() has
    // set it.
    personal().update(&UserAction::deckUnitEditType, isBulk() ? kOneByOne : kBulk);
    removeAllChildren();
    show();
}

void DeckMemberList::createBottomView()
{
    showDecideButton(SelectionBar::isCustomFilterOn() ? 134 : 160, bind(this, &DeckMemberList::tapBottomOk));
}

// --- One unit at a time

void DeckMemberList::changeDeckCard(const UserCardInfo& unit)
{
    const UserDeck team(screen_.currentDeck());
    const int position = screen_.getDeckPosition(), from = team.mGetDeckPosition(unit.userCardId);
    const bool isEmpty = team.mIsDeckUnitEmpty(position);
    // Moving the leader to an empty place would leave the team without one, so nothing is sent.
    // Once the dialog is answered, the select button of the popup is enabled again, provided the
    // popup is still there.
    if (isEmpty && from == UserDeck::kLeader) {
        const Ref<KemoDialog> dialog = KemoDialog::createDialogOK(commonText("deck_try_reader_unset"));
        dialog->mSetTarget(bind(this, [this] {
            if (UnitTableLayerPopup* popup = list_->getPopup())
                popup->setBtnEnable(UnitTableLayerPopup::kSelect, true);
        }));
        return dialog->mShowDialog(&screen_);
    }
    // Who is replaced goes where the other one comes from, if that is in the team.
    RequestFront::Body places;
    // If place 3 holds unit 70 and place 2 holds unit 51, a tap on 51 for place 3 sends card_2 =
    // 70 and card_3 = 51. If place 3 is empty, only card_3 = 51 is sent.
    if (!isEmpty) places[placeKey(from)] = team.mGetDeckUnit(position)->userCardId;
    places[placeKey(position)] = unit.userCardId;
    screen_.changeDeck(Method::kPost, "", {{"deck", places}}, SOUND_SE::kTeamChanged);
}

// Sends null for the place under edit, as requestBulkEdit() does for a place that was emptied. The
// leader's place never gets this button.
void DeckMemberList::leaveUnitButton()
{
    screen_.changeDeck(Method::kPost, "",
                       {{"deck", RequestFront::Body{{placeKey(screen_.getDeckPosition()), nullptr}}}},
                       SOUND_SE::kTeamChanged);
}

// --- All at once

void DeckMemberList::unitTapBulkEditCallback(const UserCardInfo& unit)
{
    // The mark is updated first, since the total shown next is computed from the changed choice.
    bulk_->updateSelectedMark(unit);
    showCost(bulk_->totalCost());
}

// An empty string means the team may be sent. The leader is checked first, so a team that has no
// leader and costs too much is told only about the leader. A cost equal to the limit passes.
std::string DeckMemberList::bulkEditWarning() const
{
    const LiteralReader texts = LiteralReader::create("unit_deck");
    if (bulk_->members()[0] == 0)
        return texts.getString("bulk_edit_warning_no_leader",
                               "チームのリーダーユニットが設定されていません。");
    if (bulk_->totalCost() > UserDeckData::getMaxCost())
        return texts.getString("bulk_edit_warning_cost_over", "チームコストが足りません。");
    return {};
}

// isBulk() comes first because bulk_ is null in the other mode. The comparison goes place by
// place, so two members who traded places count as an edit: 51, 52 against 52, 51.
bool DeckMemberList::hasEditInBulkEdit() const
{
    return isBulk() &&
           !std::ranges::equal(bulk_->members(), screen_.currentDeck().members, {}, {},
                               [](const UserDeckInfo::Member& member) { return member.card.userCardId; });
}

void DeckMemberList::tapBottomOk()
{
    if (list_->whetherItIsDisplayed()) return;
    // The warning comes before the test for edits, so a team over the limit is refused here even
    // if nothing was changed. The back button still works for it, as mayLeave() asks only about
    // edits.
    if (const std::string warning = bulkEditWarning(); !warning.empty())
        KemoDialog::createDialogOK(warning)->mShowDialog(&screen_);
    else if (hasEditInBulkEdit())
        requestBulkEdit();
    else
        screen_.backToOverview();
}

void DeckMemberList::requestBulkEdit()
{
    RequestFront::Body places;
    for (int place = 0; place < kPositions; ++place) {
        const int64_t chosen = bulk_->members()[place];
        // Only the places that differ are sent. With 51, 52, 0, 0 in the deck and 51, 0, 53, 0
        // chosen, the body holds card_2 = null and card_3 = 53.
        if (chosen == screen_.currentDeck().members[place].card.userCardId) continue;
        // The conversion gives both arms of the conditional a common type; a plain int64_t and
        // nullptr have none.
        places[placeKey(place + 1)] = chosen > 0 ? RequestFront::Body::mapped_type(chosen) : nullptr;
    }
    screen_.changeDeck(Method::kPost, "", {{"deck", places}}, SOUND_SE::kTeamChanged);
}

bool DeckMemberList::mayLeave()
{
    if (list_->whetherItIsDisplayed()) return false;
    // Without edits, which includes the whole one by one mode, there is nothing to ask.
    if (!hasEditInBulkEdit()) return true;
    const LiteralReader texts = LiteralReader::create("unit_deck");
    const Ref<KemoDialog> dialog = KemoDialog::createDialogWithTitle(
        texts.getString("bulk_edit_back_confirm", "チームが変更されています。\n変更を適用しますか？"),
        texts.getString("confirm_dialog_title", "確認"));
    // The answer comes after mayLeave() has returned false, so the callback does the leaving
    // itself. Yes goes through tapBottomOk() and can still end in a warning, with the list left
    // open; any other answer drops the edits.
    dialog->mSetTarget(this, [this](KemoDialog* answered) {
        if (answered->result() == KemoDialog::kYes)
            tapBottomOk();
        else
            screen_.backToOverview();
    });
    dialog->mShowDialog(&screen_);
    return false;
}
