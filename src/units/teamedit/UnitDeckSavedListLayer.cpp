/*
 * Shows the kept teams as a scrolling list in one of two modes: writing the current team onto a
 * row, or turning a row into the current team. show() asks the server for the teams, setDecks()
 * stores the answer and builds the list, and each change of a kept team comes back through
 * didUpdateSavedDeck() into setDecks() again. Rows, taps and requests share a zero-based index
 * into `decks_`, so `decks_`, `rows_` and the list have to be replaced together. Loading takes
 * another path: didLoad() leaves a message in `toast_` and has the screen reload, and
 * teamsChanged() plays the closing animation with that message.
 */
#include "units/teamedit/UnitDeckSavedListLayer.h"

#include "engine/action/actions.h"
#include "engine/director/view.h"
#include "framework/animation/SSPlayLayer.h"
#include "framework/ui/CXToast.h"
#include "game/core/config/LiteralReader.h"
#include "game/core/handover/TeamVisit.h"
#include "game/core/json/FieldReader.h"
#include "game/core/records/GameStruct.h"
#include "game/core/records/UnitCacheController.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/sound/SoundManager.h"
#include "game/core/text/fill.h"
#include "game/ui/animation/UIAnimation.h"
#include "game/ui/bar/BottomNavibarLayer.h"
#include "game/ui/bar/HeaderData.h"
#include "game/ui/button/MenuItemSpriteButton.h"
#include "game/ui/help/HelpImageLayer.h"
#include "game/ui/layer/MainFrame.h"
#include "game/ui/layer/put.h"
#include "units/teamedit/KeptTeamRow.h"
#include "units/teamedit/TeamNameEditor.h"
#include "units/teamedit/UnitDeckEditScene.h"

using namespace engine;
using Method = RequestFront::Method;
using Saved = UnitDeckSavedListLayer;

namespace {

struct SaveList : Saved {
    explicit SaveList(UnitDeckEditScene& screen) : Saved(screen, kSave) {}
};
struct LoadList : Saved {
    explicit LoadList(UnitDeckEditScene& screen) : Saved(screen, kLoad) {}
};
// A registration names a kind and a class but no mode, hence the two thin subclasses: each can be
// built from the screen alone and supplies kSave or kLoad itself.
const RegisteredDeckEditList<SaveList> saveList(DeckEditList::kSaveTeam);
const RegisteredDeckEditList<LoadList> loadList(DeckEditList::kLoadTeam);

constexpr float kListBottom = 50;
constexpr Size kListSize{320, 390};

std::string text(const char* key, const char* otherwise = "")
{
    return LiteralReader::create("unit_deck").getString(key, otherwise);
}

// Rows count from 0 and the texts from 1, so row 0 is spoken of as number 1.
std::string numbered(const char* key, const char* otherwise, size_t row)
{
    return fill(text(key, otherwise), {row + 1});
}

} // namespace

Saved::UnitDeckSavedListLayer(UnitDeckEditScene& screen, kUnitDeckSavedListType type)
    : DeckEditList(screen), type_(type)
{
}

void Saved::show()
{
    // Depth -1 keeps the paper under the list, which is only added once the answer has come.
    addChild(BackgroundLayer::create(type_ == kSave ? BG_IMAGE::kTeamPaper1 : BG_IMAGE::kTeamPaper2), -1);
    changeNaviSettingForSavedDeckList();
    askForDecks();
}

/// The player comes back from the shop.
void Saved::onEnter()
{
    // With no decks held yet there is nothing to compare, and show() has already asked. Otherwise
    // the player's record decides: with 5 teams here and 6 in the header data the list is fetched
    // again, while equal counts cost no request.
    if (!decks_.empty() && std::ssize(decks_) != HeaderData::getData().getKeptDeckCount()) askForDecks();
}

void Saved::changeNaviSettingForSavedDeckList()
{
    MainFrame::showTitle(&screen_, type_ == kSave ? text("team_save_title", "チームを のこす")
                                                  : text("team_load_title", "チームを よびだす"));
    BottomNavibarLayer* foot = MainFrame::showBareFoot(&screen_);
    foot->showBackButton(bind(&screen_, &UnitDeckEditScene::backToOverviewButtonCallback));
    foot->removeBackGround();
    put(foot, MainFrame::createTallGround(), {View::kCentre.x, 100},
        Anchor::kTop); // it has no room for a text
    foot->showOptionButton("cmn_btn_help.png", bind(this, &Saved::didTapHelp));
}

void Saved::didTapHelp()
{
    HelpImageLayer::create("unit_ui_team_help.png")->showHelp(&screen_);
}

// --- The rows

void Saved::askForDecks()
{
    screen_.ask(Method::kGet, "/user_kept_decks", {this, &Saved::setDecks});
}

void Saved::setDecks(JSON::Value answer)
{
    // An answer without "decks" leaves the rows and the list as they are.
    if (!answer.getValue("decks")) return;
    // The reader appends, so without this the old teams would stay in front of the new ones.
    decks_.clear();
    JSON::FieldReader::append(answer.getValue("decks"), decks_, GameStruct::createSavedDeckInfo);
    // The kept row nodes were drawn from the old teams. Dropping them makes requestedShowItem()
    // build each one afresh.
    rows_.clear();
    // The first answer builds the list and slides it in. Later ones swap it in place, without the
    // slide, and keep the scroll position.
    if (!list_) {
        showList();
        return UIAnimation::sliding(list_);
    }
    // Has to be read before remove(): `list_` is a plain pointer and doesn't keep the list alive.
    const float scrolled = list_->getScrollView()->getScrollPerY();
    list_->remove();
    showList();
    list_->getScrollView()->setScrollPerY(scrolled);
}

void Saved::showList()
{
    const HeaderData& player = HeaderData::getData();
    // Counts as 0 or 1 in the item count below. With 5 teams and room for more there are 6 items,
    // and index 5, the first past `decks_`, is the extension row.
    const bool canExtend = player.getKeptDeckCount() < player.getKeptDeckCapacity();
    constexpr size_t kRowsAtOnce = 6;
    const Ref<List> list = List::create(kListSize, kRowsAtOnce,
                                        {.verticalInterval = 15,
                                         .itemCount = decks_.size() + canExtend,
                                         .itemSize = KeptTeamRow::kSize,
                                         .columns = 1,
                                         .margins = {.top = 40, .left = 5, .bottom = 60}},
                                        this);
    list->setPosition(0, kListBottom);
    list_ = list;
    addChild(list);
    list->start();
}

bool Saved::isSaved(size_t row) const
{
    // The test for the extension row comes first, because its index lies past the end of `decks_`.
    return !isExtensionRow(row) && KeptTeamRow::hasTeam(decks_[row]);
}

Ref<Node> Saved::createListItem(size_t row)
{
    if (isExtensionRow(row)) return KeptTeamRow::createExtension();
    // Only the load list locks empty sheets; when saving, an empty sheet is a proper target. The
    // callbacks capture the row's index, not its team, so they fit only the `decks_` that the row
    // was built from.
    return KeptTeamRow{.number = row + 1,
                       .isLocked = type_ == kLoad && !isSaved(row),
                       .rename = bind(this, [this, row] { didTapEditName(row); }),
                       .forget = bind(this, [this, row] { didTapDelete(row); })}
        .create(decks_[row]);
}

void Saved::requestedShowItem(List*, size_t row, Node* holder)
{
    // For a row not seen before, operator[] inserts an empty Ref, which the next line fills. After
    // that the same node is used whenever the row comes into sight.
    Ref<Node>& item = rows_[row];
    if (!item) item = createListItem(row);
    // The holder may still carry another row. That one outlives its removal, since `rows_` holds a
    // reference to it.
    holder->removeAllChildren(false);
    put(holder, item, {0, 0}, Anchor::kLowerLeft);
}

void Saved::itemTouchBegan(List*, Event* event)
{
    // An empty sheet in the load list can't be chosen, so it doesn't react to the finger either.
    if (type_ == kSave || isSaved(event->index)) UIAnimation::runPushDownButtonAnimation(rows_[event->index]);
}

void Saved::itemTouchEnded(List*, Event* event)
{
    if (type_ == kSave || isSaved(event->index)) UIAnimation::runButtonReleaseAnimation(rows_[event->index]);
}

void Saved::itemTouchCancelled(List* list, Event* event)
{
    // A cancelled touch has to release the row as well, or it would stay pushed down.
    itemTouchEnded(list, event);
}

void Saved::itemTouchSelected(List*, Event* event)
{
    const size_t row = event->index;
    // The extension row counts as not saved too, so it is let through explicitly to reach the
    // shop.
    if (type_ == kLoad && !isExtensionRow(row) && !isSaved(row)) return;
    if (MenuItemSpriteButton::isAnyAnswering()) return; // that row's button, a moment ago
    SoundManager::getAudio()->playSE(SOUND_SE::kDecide);
    if (isExtensionRow(row))
        ScreenRegister::open("ShopScene", ScreenChange::Push);
    else if (type_ == kSave)
        didTapSaveItem(row);
    else
        didTapLoadItem(row);
}

// --- Changes of the kept teams

void Saved::didTapSaveItem(size_t row)
{
    // An empty sheet has nothing to lose and is written without a question.
    if (!isSaved(row)) return requestSaveDeck(row);
    screen_.confirm(numbered("team_save_confirm_save", "上書きしてよろしいですか？", row), "",
                    bind(this, [this, row] { requestSaveDeck(row); }));
}

void Saved::requestSaveDeck(size_t row)
{
    // The row says which kept team is overwritten, the body which team is copied. The empty path
    // addresses the kept team itself: for id 7, "/user_kept_decks/7".
    change(Method::kPost, row, "", {{"user_deck_id", screen_.currentDeck().deckId}},
           numbered("team_save_done", "チームを紙化しました", row));
}

void Saved::didTapDelete(size_t row)
{
    screen_.confirm(numbered("team_save_confirm_delete", "削除してよろしいですか？", row), "",
                    bind(this, [this, row] { requestDeleteSavedDeck(row); }));
}

void Saved::requestDeleteSavedDeck(size_t row)
{
    // With id 7 this goes to "/user_kept_decks/7/reset"; the body stays empty because the address
    // says it all.
    change(Method::kPost, row, "/reset", {},
           numbered("team_save_delete_done", "紙化したチームを削除しました", row));
}

void Saved::didTapEditName(size_t row)
{
    TeamNameEditor::open(&screen_, decks_[row].deckName,
                         [this, row](const std::string& name) { requestUpdateSavedDeckName(row, name); });
}

void Saved::requestUpdateSavedDeckName(size_t row, const std::string& name)
{
    change(Method::kPut, row, "/update_name", {{"deck_name", name}},
           text("did_update_team_name", "チーム名を変更しました！"));
}

void Saved::change(Method method, size_t row, const char* path, const RequestFront::Body& body,
                   const std::string& toast)
{
    // The answer's handler receives only the JSON, so the text waits here until the change has
    // succeeded.
    toast_ = toast;
    // Confirmed changes run later than the tap that chose the row. at() throws for an index beyond
    // `decks_` instead of reading past its end.
    screen_.ask(method, fill("/user_kept_decks/%d%s", {decks_.at(row).deckId, path}), body,
                {this, &Saved::didUpdateSavedDeck});
}

void Saved::didUpdateSavedDeck(JSON::Value answer)
{
    UnitCacheController::getUnitCacheController().setNeedsUpdate(true);
    gorvanApp::ui::CXToast::showMessage(toast_, 0, 1);
    // The answer to a change is read like the one to askForDecks(), so no second request is needed
    // to redraw the rows.
    setDecks(answer);
}

// --- The current team becomes a kept one

void Saved::didTapLoadItem(size_t row)
{
    screen_.confirm(numbered("team_save_confirm_load", "展開してよろしいですか？", row), "",
                    bind(this, [this, row] { requestLoadDeck(row); }));
}

void Saved::requestLoadDeck(size_t row)
{
    RequestFront::Body body = {{"user_kept_deck_id", decks_[row].deckId}};
    // Only the tower battle's teams send a stage along; it comes from the static value in
    // TeamVisit.
    if (screen_.kind() == UserDeckData::Kind::TowerBattle)
        body["stage_id"] = TeamVisit::sSelectTowerBattleStageId;
    screen_.ask(Method::kPost, fill("/decks/%d/load", {screen_.currentDeck().deckId}), body,
                {this, &Saved::didLoad}, {.mayBeEmpty = true});
}

void Saved::didLoad(JSON::Value answer)
{
    // Kept for teamsChanged(), which shows it with the animation.
    toast_ = JSON::getString(answer, "message");
    screen_.reloadDecks();
}

/// The pages come back behind the animation.
void Saved::teamsChanged()
{
    constexpr int kZ = 15;
    constexpr float kCovered = 0.6f;
    const Ref<SSPlayLayer> effect = SSPlayLayer::create("system_team_load_anime.ssd", 1);
    // The text is captured by value, so the callback doesn't reach back into this layer, which the
    // return to the overview may have closed by then.
    effect->setTarget([toast = toast_](Node*) {
        if (!toast.empty()) gorvanApp::ui::CXToast::showMessage(toast, 0, 1);
    });
    effect->show(&screen_, kZ, kNoTag);
    // The wait lets the effect cover the screen before the pages change. The effect is shown on
    // the screen and not on this layer, so it can play on over the change.
    run(sequence({delay(kCovered), call(bind(&screen_, &UnitDeckEditScene::backToOverview))}));
}
