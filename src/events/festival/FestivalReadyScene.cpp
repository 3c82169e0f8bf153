#include "events/festival/FestivalReadyScene.h"

#include "events/festival/BattleFierceStartConnection.h"
#include "events/festival/FestivalConfirmLayer.h"
#include "events/festival/FestivalDeckEditLayer.h"
#include "events/festival/FestivalScene.h"
#include "game/core/records/UserDeckData.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/ui/animation/UIAnimation.h"
#include "game/ui/bar/BottomNavibarLayer.h"
#include "game/ui/bar/NavibarLayer.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/dialog/KemoDialog.h"
#include "game/ui/layer/MainFrame.h"
#include "game/ui/layer/put.h"
#include "units/teamedit/UnitSupportCollectSelectorLayer.h"

#include <utility>

using namespace engine;

namespace {

const RegisteredScreen<FestivalReadyScene> registered("FestivalReadyScene");

constexpr int kSortByLevel = 1;

} // namespace

void FestivalReadyScene::initScene()
{
    MainFrame::build(this, BG_IMAGE::kFestival2, FooterView::kNone);
    team_ = std::exchange(BattleFierceStartConnection::festivalTeam, {});
    requestUnits(&FestivalReadyScene::createDeckEditLayer);
}

void FestivalReadyScene::showFoot(void (FestivalReadyScene::*back)())
{
    MainFrame::showFoot(this, "common", "festival_team", bind(this, back));
}

// --- The three places

void FestivalReadyScene::createDeckEditLayer()
{
    MainFrame::showTitle(this, "チーム編成");
    showFoot(&FestivalReadyScene::backToFestivalSelect);
    const auto places = make<FestivalDeckEditLayer>(
        team_, UserDeckData::getMaxCost(), [this](int place) { deckUnitChangeButtonCallback(place); },
        bind(this, &FestivalReadyScene::deckFixButtonCallback));
    UIAnimation::slidIn(places);
    addChild(places, MainFrame::kNavibarZ, kDeckEditTag);
}

void FestivalReadyScene::moveToDeckEditLayer()
{
    removeChild(kSelectorTag);
    if (UnitTableLayer* leaving = list()) {
        leaving->setTag(kNoTag);
        UIAnimation::slidOut(leaving, removeSelf());
    }
    createDeckEditLayer();
}

void FestivalReadyScene::deckUnitChangeButtonCallback(int place)
{
    place_ = place;
    createUnitTableLayer("ユニット選択");
    list()->setUnitTapCallback([this](const UserCardInfo& unit) { selectDeckUnitCallback(unit); });
}

/// Who is in the team already, would be too costly or can't fight is grey.
void FestivalReadyScene::createUnitTableLayer(const std::string& title)
{
    removeChild(kDeckEditTag);
    MainFrame::showTitle(this, title);
    showFoot(&FestivalReadyScene::moveToDeckEditLayer);

    UnitTableLayer* table = addList(UnitTableFilter::kUnits, UnitTableLayer::kNoDial);
    table->setUnits(ownedUnits());
    table->setShowCostOver(true);
    table->setRemainderCostCapacity(UserDeckData::getMaxCost() - team_.cost());
    for (const UserCardInfo& unit : table->units())
        if (table->isCostOver(unit) || unit.onlySupport || unit.currentLifePoint < 1)
            table->addGrayOutCardID(unit.userCardId);
    for (const auto& [place, unit] : team_.members) {
        table->addGrayOutCardID(unit.userCardId);
        table->setDeckLabel(unit.userCardId);
    }
    for (const auto& [place, units] : team_.supporters)
        for (const UserCardInfo& unit : units) {
            table->addGrayOutCardID(unit.userCardId);
            table->setSupportLabel(unit.userCardId);
        }
    table->sortWithSortTypeStore(kSortByLevel);
    UIAnimation::slidIn(table);
}

void FestivalReadyScene::selectDeckUnitCallback(const UserCardInfo& unit)
{
    team_.members[place_] = unit;
    team_.supporters.erase(place_); // their slots were those of the unit before
    moveToDeckEditLayer();
}

// --- Who lends abilities

UnitSupportCollectSelectorLayer* FestivalReadyScene::selector() const
{
    return child<UnitSupportCollectSelectorLayer>(kSelectorTag);
}

void FestivalReadyScene::supportUnitChangeButtonCallback(int place)
{
    const auto member = team_.members.find(place);
    if (member == team_.members.end()) return;
    place_ = place;
    createUnitTableLayer("サポートユニット選択");
    list()->setUnitTapCallback([this](const UserCardInfo& unit) { selectSupportUnitCallback(unit); });
    createSupporterSelectorLayer(member->second);
}

void FestivalReadyScene::createSupporterSelectorLayer(const UserCardInfo& member)
{
    MainFrame::foot(this)->removeBackGround(); // the panel stands there, on a higher one
    MainFrame::foot(this)->removeMarquee();

    AbilitySlotChoice choice({.card = member}, 1);
    for (const UserCardInfo& unit : team_.supporters[place_])
        choice.addSupportUnit(unit);
    const auto panel = make<UnitSupportCollectSelectorLayer>(
        choice, bind(this, &FestivalReadyScene::supporterSelectorOkButtonCallback));
    UIAnimation::grow(panel);
    addChild(panel, 0, kSelectorTag);

    const auto reset = MenuItemSpriteButton::create(
        "unit_btn_abilityreset.png", bind(this, &FestivalReadyScene::supporterSelectorRestButtonCallback));
    reset->setPosition(290, 415);
    MainFrame::title(this)->addChild(MenuSpriteButtonKemo::create({reset}), 19);
}

void FestivalReadyScene::selectSupportUnitCallback(const UserCardInfo& unit)
{
    AbilitySlotChoice& choice = selector()->choice();
    if (choice.canAfford(unit)) choice.addSupportUnit(unit);
    selector()->refresh();
}

void FestivalReadyScene::supporterSelectorRestButtonCallback()
{
    selector()->choice().resetAbility();
    selector()->refresh();
}

void FestivalReadyScene::supporterSelectorOkButtonCallback()
{
    FestivalTeam::Units& chosen = team_.supporters[place_];
    chosen.clear();
    for (int slot = 1; slot <= AbilitySlotChoice::kSlots; ++slot)
        if (const UserCardInfo* unit = selector()->choice().unitIn(slot)) chosen.push_back(*unit);
    moveToDeckEditLayer();
}

// --- The ways on

void FestivalReadyScene::deckFixButtonCallback()
{
    if (!team_.members.empty()) return replaceToNextScene();
    KemoDialog::createDialogOK("ユニットが1体も選ばれていません")->mShowDialog(this);
}

void FestivalReadyScene::replaceToNextScene()
{
    BattleFierceStartConnection::festivalTeam = team_;
    replaceScene<BattleFierceStartConnection>();
}

void FestivalReadyScene::createConfirmLayer()
{
    removeChild(kDeckEditTag);
    MainFrame::showTitle(this, "限界突破突入");
    showFoot(&FestivalReadyScene::backToFestivalSelect);
    addChild(make<FestivalConfirmLayer>(team_, bind(this, &FestivalReadyScene::deckFixButtonCallback)), 0,
             kConfirmTag);
}

void FestivalReadyScene::confirmDialog()
{
    ScreenRegister::open("UnitDeckEditScene");
}

void FestivalReadyScene::backToFestivalSelect()
{
    replaceScene<FestivalScene>();
}
