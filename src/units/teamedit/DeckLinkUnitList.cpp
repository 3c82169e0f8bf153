/*
 * Lets the player pick the unit for the team's link slot. show() asks the nomination for
 * candidates and then either builds a table with a button to decide or puts up a dialog instead.
 * Taps only change chosen_ and the mark in the table. The deck is changed by one request when the
 * player decides, and that request is skipped if the choice is what the deck holds already.
 */
#include "engine/director/view.h"
#include "game/core/config/LiteralReader.h"
#include "game/ui/bar/BottomNavibarLayer.h"
#include "game/ui/dialog/KemoDialog.h"
#include "game/ui/layer/MainFrame.h"
#include "units/teamedit/DeckEquipmentList.h"
#include "units/teamedit/UnitDeckEditScene.h"

using namespace engine;
using Method = RequestFront::Method;

namespace {

/// The unit whose link skill the whole team gets: one of the leader's element, or none.
class DeckLinkUnitList : public DeckEquipmentList {
public:
    explicit DeckLinkUnitList(UnitDeckEditScene& screen) : DeckEquipmentList(screen) {}

    void show() override
    {
        changeNaviSettingForLinkUnitList();
        DeckNomination::Units units = nomination().createLinkNomination();
        if (units.empty()) return showLinkUnitEmptyPopup();
        MainFrame::foot(&screen_)->removeBackGround(); // the button to decide brings a higher one
        showLinkUnitTableLayer(std::move(units));
        showDecideButton(View::kCentre.x, bind(this, &DeckLinkUnitList::tapBottomOkLinkUnit));
    }

private:
    void changeNaviSettingForLinkUnitList()
    {
        MainFrame::showTitle(&screen_, texts_.getString("link_unit_title", "リンクユニット選択"));
        MainFrame::showBareFoot(&screen_)->showBackButton(
            bind(&screen_, &UnitDeckEditScene::backToOverviewButtonCallback));
    }

    void showLinkUnitTableLayer(DeckNomination::Units units)
    {
        addTable(UnitTableFilter::kLinkUnits, UnitTableLinkUnitSelectMode::create(),
                 [this](const UserCardInfo& unit) { tapLinkUnitCallback(unit); });
        offerSorting();
        table().setHasFilter(false);
        listUnits(std::move(units));
        table().sortByStoredSortType();
        // Starts from the link unit the deck has now, so deciding without a tap finds no
        // difference and just goes back.
        choose(currentLink());
    }

    /// It takes the list's place, and leaves with it.
    void showLinkUnitEmptyPopup()
    {
        const Ref<KemoDialog> dialog = KemoDialog::createDialogWithoutButton(
            texts_.getString("link_unit_empty_message",
                             "装備できるリンクユニットがいません。"
                             "リーダーユニットと同じ属性のリンクユニットを装備することができます。"),
            texts_.getString("link_unit_empty_title", "選択できるユニットがいません"));
        dialog->mSetInteractionControl(false);
        dialog->mSetGrayOut(false);
        dialog->mShowDialog(this);
    }

    int64_t currentLink() const { return screen_.currentDeck().linkSkillCard.userCardId; }

    // Keeps chosen_ and the mark in step. At most one unit is marked, so the old mark goes first;
    // 0 leaves the table without a mark.
    void choose(int64_t userCardId)
    {
        table().removeAllSelectedMark();
        chosen_ = userCardId;
        if (chosen_ > 0) table().setSelectedMark(chosen_);
    }

    void tapLinkUnitCallback(const UserCardInfo& unit)
    {
        // A second tap on the chosen unit takes it back: with 51 chosen, a tap on 51 gives 0 and a
        // tap on 60 gives 60.
        choose(unit.userCardId == chosen_ ? 0 : unit.userCardId);
    }

    void tapBottomOkLinkUnit()
    {
        if (table().whetherItIsDisplayed()) return;
        if (chosen_ == currentLink()) return screen_.backToOverview();
        requestUpdateLinkUnit();
    }

    void requestUpdateLinkUnit()
    {
        RequestFront::Body body;
        // With nobody chosen the body stays empty, and the request is still sent.
        // tapBottomOkLinkUnit() lets 0 through only if the deck holds another value, so this is
        // how the slot is given up.
        if (chosen_ > 0) body["link_slot_user_card_id"] = chosen_;
        screen_.changeDeck(Method::kPut, "/link_skill", body, SOUND_SE::kEquipmentChanged);
    }

    const LiteralReader texts_ = LiteralReader::create("unit_deck");
    int64_t chosen_ = 0; ///< 0 for nobody
};

// The class can't be named outside this file, so this object is what ties it to kLinkUnit.
const RegisteredDeckEditList<DeckLinkUnitList> registered(DeckEditList::kLinkUnit);

} // namespace
