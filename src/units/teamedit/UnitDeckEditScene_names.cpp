// What the pages' bar says, a team's new name, and the list of all teams.

#include "units/teamedit/UnitDeckEditScene.h"

#include "framework/ui/CXToast.h"
#include "game/core/config/LiteralReader.h"
#include "game/core/handover/TeamVisit.h"
#include "game/core/text/KeywordToText.h"
#include "game/core/text/fill.h"
#include "units/team/TeamNames.h"
#include "units/team/UserDeck.h"
#include "units/teamedit/TeamNameEditor.h"
#include "units/teamedit/TeamSelector.h"

using namespace engine;

std::string UnitDeckEditScene::currentName() const
{
    return TeamNames::nameOf(currentDeck(), current_ + 1);
}

void UnitDeckEditScene::updateOrShowDeckName()
{
    const int number = current_ + 1, count = static_cast<int>(teams_.size());
    switch (kind_) {
    case Kind::Normal: return buttons_->showDeckName(fill(commonText("deck_title"), {number, count}));
    case Kind::CharacterBattle:
        return buttons_->showCharacterBattleDeckName(currentDeck().characterBattleRank);
    case Kind::TowerBattle: return buttons_->showDeckName(fill("%d/%d", {number, count}));
    case Kind::OtherPlayer: return;
    }
}

void UnitDeckEditScene::updateOrShowTeamName()
{
    buttons_->showTeamName(getIsOwn() ? currentName() : getOtherUserDeckTitle());
}

std::string UnitDeckEditScene::getOtherUserDeckTitle() const
{
    const std::string title = LiteralReader::create("unit_deck").getString("other_uesr_deck_title");
    if (title.empty() || TeamVisit::sOtherUserName.empty()) return "チーム";
    return fill(title, {TeamVisit::sOtherUserName});
}

void UnitDeckEditScene::updateOrShowCost()
{
    const std::string cost = UserDeck(currentDeck()).costText(kind_, UserDeckData::getMaxCost());
    if (!cost.empty()) buttons_->showCost(cost);
}

// --- A new name

void UnitDeckEditScene::showTeamNameSetting()
{
    removeNavibarMenu();
    TeamNameEditor::open(this, currentName(),
                         [this](const std::string& name) { requestUpdateDeckName(name); });
}

void UnitDeckEditScene::requestUpdateDeckName(const std::string& name)
{
    ask(Method::kPut, fill("/decks/%d/update_name", {currentDeck().deckId}), {{"deck_name", name}},
        [name](UnitDeckEditScene& screen) { screen.didUpdateDeckName(name); });
}

void UnitDeckEditScene::didUpdateDeckName(const std::string& name)
{
    UserDeckData::sharedUserDeckData().setUpdateNeeded(true);
    teams_.at(static_cast<size_t>(current_)).deckName = name;
    if (buttons_) buttons_->showTeamName(name);
    gorvanApp::ui::CXToast::showMessage("チーム名を変更しました！", 0, 1);
}

// --- The list of all teams

void UnitDeckEditScene::toogleTeamSelector()
{
    removeNavibarMenu();
    TeamSelector::open(this, teams_,
                       {.chosen = [this](int index) { pager_->setPageIndex(index, false); },
                        .closed = bind(buttons_, &UnitDeckButtonsLayer::unselectedToogleMenu)});
}
