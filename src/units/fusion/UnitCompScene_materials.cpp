#include "game/core/records/UserCardFavoriteDatabase.h"
#include "game/core/text/KeywordToText.h"
#include "game/ui/animation/UIAnimation.h"
#include "game/ui/bar/BottomNavibarLayer.h"
#include "game/ui/bar/HeaderData.h"
#include "game/ui/layer/MainFrame.h"
#include "units/fusion/UnitCompScene.h"
#include "units/fusion/UnitSlaveSelectorLayer.h"

#include <algorithm>

using namespace engine;

/// The line of advice has its place below the panel.
static constexpr float kPanelRaise = 12;

void UnitCompScene::requestSlaveUserCards(Face then)
{
    if (fusion_.base.userCardId == 0) return;
    ask(Method::kPost, "/compositions/slave_user_cards", {{"master_user_card_id", fusion_.base.userCardId}},
        [then](UnitCompScene& screen, JSON::Value answer) {
            screen.parseSlaveUserCards(answer);
            (screen.*then)();
        });
}

void UnitCompScene::parseSlaveUserCards(JSON::Value answer)
{
    HeaderData::takeCurrentUser(answer);
    UnitCacheController::getUnitCacheController().addLabels(answer);
    for (const JSON::Value info : answer.getValue("slave_infos")) {
        const auto unit = units_.find(JSON::getInteger64(info, "user_card_id"));
        if (unit == units_.end()) continue;
        unit->second.increaseExp = JSON::getInteger32(info, "increase_exp");
        unit->second.increaseCommandSkillExp = JSON::getInteger32(info, "increase_command_skill_exp");
    }
    fusion_.unitCost = JSON::getInteger32(answer, "unit_cost");
    fusion_.money = HeaderData::getData().getMoney();
    for (UserCardInfo& material : fusion_.materials)
        material = units_.at(material.userCardId);
}

void UnitCompScene::createUnitTableLayerForSlaves()
{
    addMaterialList();
    UIAnimation::slidIn(list());
}

void UnitCompScene::addMaterialList()
{
    isSlaveSelectMode_ = true;
    removeChild(kConfirmTag);
    MainFrame::showTitle(this, commonText("comp_slaves_select_title"));
    MainFrame::showFoot(this, "unit", "", bind(this, &UnitCompScene::decideSlaveCard))
        ->removeBackGround(); // the panel brings a higher one
    showBoxStatus();

    UnitTableLayer* table = addList(UnitTableFilter::kFusionMaterials, UnitTableLayer::kFusionMaterialsDial);
    table->setTouchEffectEnable(false);
    table->setPanelRaise(kPanelRaise);
    table->setUnitTapCallback([this](const UserCardInfo& unit) { setSlaveCard(unit); });
    table->setFilterButtonCallback(bind(this, &UnitCompScene::resetSlaveCard));
    table->setSortMenuPopupCloseCallback(bind(this, &UnitCompScene::createSlaveSelectorLayer));
    Units others;
    for (const auto& [id, unit] : units_)
        if (id != fusion_.base.userCardId) others.push_back(unit);
    listUnits(std::move(others), true);
    grayOutUnitsInUse();
    for (const UserCardInfo& unit : table->units())
        if (!fusion_.gainsFrom(unit)) table->addGrayOutCardID(unit.userCardId);
    table->sortByStoredSortType();
    for (const UserCardInfo& unit : fusion_.materials)
        table->setSelectedMark(unit.userCardId);
    createSlaveSelectorLayer();
    favoriteCount_ = countFavorites();
}

// Picking
// ----------------------------------------------------------------------------------------------------

void UnitCompScene::setSlaveCard(const UserCardInfo& unit)
{
    list()->toggleSelectedMark(unit.userCardId, Fusion::kMostMaterials);
    updateMaterials();
}

void UnitCompScene::resetSlaveCard()
{
    list()->removeAllSelectedMark();
    updateMaterials();
}

void UnitCompScene::updateMaterials()
{
    fusion_.materials.clear();
    for (const int64_t id : list()->marks().selected)
        fusion_.materials.push_back(units_.at(id));
    bar_->show(fusion_);
}

/// The sort menu may have changed the panel's shape.
void UnitCompScene::createSlaveSelectorLayer()
{
    if (bar_) bar_->remove();
    const Ref<UnitSlaveSelectorLayer> bar = make<UnitSlaveSelectorLayer>();
    bar->setOkButtonCallback(bind(this, &UnitCompScene::decideSlaveCard));
    bar->setPosition(0, kPanelRaise);
    bar->show(fusion_);
    addChild(bar, kListZ);
    bar_ = bar;

    BottomNavibarLayer* foot = MainFrame::foot(this);
    foot->removeMarquee(); // beside the dial the panel reaches down to its place
    if (!SelectionBar::isCustomFilterOn()) foot->showMarquee("unit", "composition_slaves_select");
}

// The detail
// ----------------------------------------------------------------------------------------------------

size_t UnitCompScene::countFavorites() const
{
    const UserCardFavoriteDatabase& favorites = *UserCardFavoriteDatabase::getInstance();
    return static_cast<size_t>(
        std::ranges::count_if(units_, [&](const auto& unit) { return favorites.isFavorite(unit.first); }));
}

/// Favourites can't be taken in: when there's another one, the choice begins anew. Once the player has seen
/// the materials, the base's detail leads to them, too.
void UnitCompScene::backFromDetail()
{
    if (!isSlaveSelectMode_) return;
    const bool hasChanged = countFavorites() != favoriteCount_;
    if (hasChanged) fusion_.materials.clear();
    if (!list()) return createUnitTableLayerForSlaves();
    if (!hasChanged) return;
    const float scrolled = list()->getScrollViewPerY();
    addMaterialList();
    list()->setScrollViewPerY(scrolled);
}
