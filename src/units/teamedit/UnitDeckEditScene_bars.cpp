// The bars around the pages, the panel of the team's menu, and what its buttons do.

#include "units/teamedit/UnitDeckEditScene.h"

#include "engine/action/actions.h"
#include "engine/director/view.h"
#include "framework/animation/SSPlayLayer.h"
#include "game/core/config/LiteralReader.h"
#include "game/core/net/Fresh.h"
#include "game/core/records/UnitCacheController.h"
#include "game/core/text/KeywordToText.h"
#include "game/ui/bar/BottomNavibarLayer.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/dialog/KemoDialog.h"
#include "game/ui/layer/MainFrame.h"
#include "game/ui/layer/put.h"
#include "units/team/DeckAutoMakeLogic.h"

using namespace engine;

namespace {

constexpr int kPanelZ = 4;
constexpr float kPanelWidth = 132;
constexpr Point kPanelPlace{View::kDesign.width - 142, 90};

} // namespace

void UnitDeckEditScene::changeNaviSettingForDeckOpen()
{
    removeChild(MainFrame::kTitleTag);
    BottomNavibarLayer* foot = MainFrame::showBareFoot(this);
    foot->showBackButton(bind(this, [this] { child(kMenuPanelTag) ? removeNavibarMenu() : popScene(); }));
    createNavibarOptionButton();
    foot->showMarquee("unit", getIsOwn() ? "deck_overview" : "deck_other_user");
}

void UnitDeckEditScene::backToOverviewButtonCallback()
{
    if (!pause_ && list_ && list_->mayLeave()) backToOverview();
}

// --- The menu

void UnitDeckEditScene::createNavibarOptionButton()
{
    BottomNavibarLayer* foot = MainFrame::foot(this);
    if (kind_ == Kind::CharacterBattle)
        foot->showOptionButton("cmn_btn_deckreset_cb.png",
                               bind(this, &UnitDeckEditScene::callbackResetCharacterBattleDeck));
    else if (getIsOwn())
        foot->showOptionButton(menuButtonPicture(), bind(this, &UnitDeckEditScene::bottomMenuCallback));
}

const char* UnitDeckEditScene::menuButtonPicture() const
{
    return child(kMenuPanelTag) ? "unit_deck_menu_bt_on.png" : "unit_deck_menu_bt_off.png";
}

void UnitDeckEditScene::bottomMenuCallback()
{
    if (child(kMenuPanelTag)) return removeNavibarMenu();
    createNavibarMenu();
    MainFrame::foot(this)->changeOptionPicture(menuButtonPicture());
}

void UnitDeckEditScene::removeNavibarMenu()
{
    if (!child(kMenuPanelTag)) return;
    removeChild(kMenuPanelTag);
    MainFrame::foot(this)->changeOptionPicture(menuButtonPicture());
}

void UnitDeckEditScene::createNavibarMenu()
{
    struct Entry {
        const char* picture;
        Callback tapped;
    };
    std::vector<Entry> entries;
    if (kind_ == Kind::Normal) {
        entries.push_back({"unit_deck_menu_auto.png", bind(this, &UnitDeckEditScene::deckAutoMakeConfirm)});
        entries.push_back({"unit_deck_menu_reset.png", bind(this, &UnitDeckEditScene::resetButtonCallback)});
    }
    entries.push_back({"unit_ui_team_btn_input.png", bind(this, &UnitDeckEditScene::didTapLoad)});
    entries.push_back({"unit_ui_team_btn_save.png", bind(this, &UnitDeckEditScene::didTapSave)});

    const float height = kind_ == Kind::Normal ? 215 : 120;
    const Ref<Layer> panel = make<Layer>();
    panel->setPosition(kPanelPlace);
    constexpr float kMiddle = kPanelWidth / 2;
    const float foot =
        put(panel, "cmn_unit_menu_frame_bottom.png", {kMiddle, 0}, Anchor::kFoot)->contentSize().height;
    const float head =
        put(panel, "cmn_unit_menu_frame_top.png", {kMiddle, height}, Anchor::kTop)->contentSize().height;
    Node* middle = put(panel, "cmn_unit_menu_frame_middle.png", {kMiddle, foot}, Anchor::kFoot);
    middle->setScaleY((height - head - foot) / std::max(1.0f, middle->contentSize().height));

    const Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create();
    float y = 40;
    for (const Entry& entry : entries) {
        put(menu, MenuItemSpriteButton::create(entry.picture, entry.tapped), {kMiddle, y});
        y += 45;
    }
    panel->addChild(menu, 18);
    addChild(panel, kPanelZ, kMenuPanelTag);
}

// --- Kept teams

void UnitDeckEditScene::didTapLoad()
{
    removeNavibarMenu();
    openList(DeckEditList::kLoadTeam);
}

void UnitDeckEditScene::didTapSave()
{
    removeNavibarMenu();
    if (currentDeck().members.front().card.userCardId > 0) return showOpenSaveListEffect();
    const LiteralReader texts = LiteralReader::create("unit_deck");
    KemoDialog::createDialogOK(
        texts.getString("team_save_warning_no_leader", "リーダーがいないチームは保存できません。"))
        ->mShowDialog(this);
}

/// The list comes behind the animation.
void UnitDeckEditScene::showOpenSaveListEffect()
{
    constexpr int kZ = 15;
    constexpr float kCovered = 0.8f;
    SSPlayLayer::create("system_team_save_anime.ssd", 1)->show(this, kZ, kNoTag);
    run(sequence({delay(kCovered), call(bind(this, [this] { openList(DeckEditList::kSaveTeam); }))}));
}

// --- Emptying a team

void UnitDeckEditScene::resetButtonCallback()
{
    confirm(commonText("deck_reset_comfirm"), "チームリセット", &UnitDeckEditScene::deckResetRequest);
}

void UnitDeckEditScene::callbackResetCharacterBattleDeck()
{
    confirm("このチームをリセットしますか？", "チームリセット", &UnitDeckEditScene::deckResetRequest);
}

void UnitDeckEditScene::deckResetRequest()
{
    changeDeck(Method::kPost, "/reset", {});
}

// --- The automatic team

void UnitDeckEditScene::deckAutoMakeConfirm()
{
    confirm(commonText("deck_auto_make_confirm"), "おまかせ編成",
            &UnitDeckEditScene::deckAutoMakeWithGetUnits);
}

void UnitDeckEditScene::deckAutoMakeWithGetUnits()
{
    UnitCacheController::getUnitCacheController().setNeedsUpdate(true);
    Fresh::units(*this, &UnitDeckEditScene::deckAutoMake);
}

void UnitDeckEditScene::deckAutoMake()
{
    // Frogs have no skills, and nobody feeds them while they stand in a team.
    const auto canFight = [](const UserCardInfo& unit) {
        return !unit.onlySupport && !unit.character.isFrog;
    };
    const std::vector<UserCardInfo> picks =
        DeckAutoMakeLogic::execute(UnitCacheController::getUnitCacheController().select(canFight),
                                   UserDeckCost(UserDeckData::getMaxCost()));
    if (picks.empty()) return;
    Body places; // those without a pick are emptied: who stands there now may cost too much
    for (size_t place = 0; place < UserDeckInfo::kMembers; ++place)
        places["card_" + std::to_string(place + 1)] =
            place < picks.size() ? Body::mapped_type(picks[place].userCardId) : nullptr;
    changeDeck(Method::kPost, "", {{"deck", places}}, SOUND_SE::kTeamChanged);
}
