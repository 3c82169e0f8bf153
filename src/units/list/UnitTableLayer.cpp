#include "units/list/UnitTableLayer.h"

#include "engine/action/actions.h"
#include "engine/director/director.h"
#include "engine/director/view.h"
#include "game/core/records/UserCardFavoriteDatabase.h"
#include "game/core/records/UserDeckData.h"
#include "game/core/util/UserCardIdMap.h"
#include "game/ui/bar/BottomNavibarLayer.h"
#include "game/ui/list/UtilFunc_lists.h"
#include "game/ui/sprite/ColorBlendSpriteKemo.h"
#include "units/list/SelectionBar.h"
#include "units/list/UnitCoinMarks.h"
#include "units/list/UnitTableLayerPopup.h"

#include <algorithm>
#include <cmath>

using namespace engine;
using gorvanApp::ui::CXScrollView;

UnitTableLayer::UnitTableLayer(Layer* host, Context context)
    : host_(host), context_(context), popupParent_(host)
{
}

/// One that opens while the list leaves has nobody else to close it.
UnitTableLayer::~UnitTableLayer()
{
    Director::get().post([popup = popup_] {
        if (popup) popup->close();
    });
}

bool UnitTableLayer::init()
{
    if (!Layer::init()) return false;
    UnitTableFilter::getInstance()->initUnitFilter(context_);
    setTableMode(UnitTableNormalMode::create());
    startUpdate();
    return true;
}

/// Another list may have been open above this one, and the filter was that one's.
void UnitTableLayer::onEnter()
{
    UnitTableFilter::getInstance()->initUnitFilter(context_);
}

void UnitTableLayer::setTableMode(const Ref<UnitTableMode>& mode)
{
    mode_ = mode;
    mode_->table_ = this;
}

// The units
// ----------------------------------------------------------------------------------------------------

void UnitTableLayer::setUnits(std::vector<UserCardInfo> units)
{
    units_ = std::move(units);
    for (UserCardInfo& unit : units_)
        unit.passesFilter = true; // until the next sort
    UserCardIdMap::getInstance()->setUnits(units_);
    grayIds_.clear();
    showUnits();
}

const UserCardInfo* UnitTableLayer::findUnit(int64_t userCardId) const
{
    const auto unit = std::ranges::find(units_, userCardId, &UserCardInfo::userCardId);
    return unit == units_.end() ? nullptr : &*unit;
}

void UnitTableLayer::moveToFront(const std::vector<int64_t>& userCardIds)
{
    auto front = units_.begin();
    for (int64_t id : userCardIds) {
        const auto unit = std::ranges::find(front, units_.end(), id, &UserCardInfo::userCardId);
        if (unit != units_.end()) std::rotate(front++, unit, unit + 1);
    }
    if (list_) showUnits(); // during a sort there's none: it comes afterwards
}

void UnitTableLayer::showUnits()
{
    constexpr float kLongPressSeconds = 0.5f;
    constexpr size_t kRowsAtOnce = 10;
    if (units_.empty()) return;

    clearListView();
    UnitTableMode::Layout looks = mode_->layout();
    const bool isBesideDial = bar_ && bar_->getCustomFilterLayer();
    looks.margins.bottom = SelectionBar::top(isBesideDial) + panelRaise_ + looks.hanging;
    const Size view{View::kDesign.width, View::kDesign.height - looks.shorterBy};
    Ref<List> list = List::create(view, looks.columns * kRowsAtOnce,
                                  {.verticalInterval = looks.gaps.height,
                                   .horizontalInterval = looks.gaps.width,
                                   .itemCount = units_.size() + leadingCells(),
                                   .itemSize = looks.cell,
                                   .columns = looks.columns,
                                   .margins = looks.margins},
                                  this);
    list->setLongTouchInterval(kLongPressSeconds);
    UtilFunc::mHiddenImageInListScrollView(list->getScrollView(), Sprite::create("chara_zombie_top.png"),
                                           Sprite::create("chara_zombie_bottom.png"));
    addChild(list);
    list_ = list;
    list_->start();
}

void UnitTableLayer::clearListView()
{
    coins_.clear();
    raisedCells_ = 0;
    if (list_) std::exchange(list_, nullptr)->remove();
}

const UserCardInfo* UnitTableLayer::unitAt(size_t cell) const
{
    const size_t index = cell - leadingCells();
    return isLeaveCell(cell) || index >= units_.size() ? nullptr : &units_[index];
}

void UnitTableLayer::requestedShowItem(List*, size_t cell, Node* holder)
{
    Ref<Node>& coin = coins_[cell];
    if (coin && cutsAnimation_) coin->stopActions();
    if (!coin && isLeaveCell(cell)) coin = ColorBlendSpriteKemo::create("zyn_piece_remove.png");
    if (const UserCardInfo* unit = coin ? nullptr : unitAt(cell)) coin = createCoin(*unit);
    holder->removeAllChildren(false);
    if (!coin) return;
    coin->setAnchor(0, 0);
    if (!coin->isRunning()) coin->setPosition(0, raiseOf(cell)); // else it's on its way there
    coin->setTag(static_cast<int>(cell));
    holder->addChild(coin);
}

Ref<Node> UnitTableLayer::createCoin(const UserCardInfo& unit)
{
    Ref<Node> coin = mode_->createUnitSprite(unit);
    if (!coin) return nullptr;
    if (context_ == UnitTableFilter::kTowerMembers &&
        UserDeckData::sharedUserDeckData().kind == UserDeckData::Kind::TowerBattle)
        UnitCoinMarks::addLabelSelectTeam(*coin, unit);
    showMarks(*coin, unit);
    return coin;
}

Node* UnitTableLayer::coinOf(int64_t userCardId) const
{
    const UserCardInfo* unit = findUnit(userCardId);
    const auto coin = unit ? coins_.find(unit - units_.data() + leadingCells()) : coins_.end();
    return coin == coins_.end() ? nullptr : coin->second.get();
}

void UnitTableLayer::forEachCoin(const std::function<void(Node& coin, size_t index)>& visit) const
{
    for (const auto& [cell, coin] : coins_)
        if (coin && unitAt(cell)) visit(*coin, cell - leadingCells());
}

void UnitTableLayer::makeRoomAbove(int64_t userCardId, float height)
{
    constexpr float kSeconds = 0.2f;
    const UserCardInfo* unit = findUnit(userCardId);
    if (!unit) return;
    const size_t cell = unit - units_.data() + leadingCells();
    raisedCells_ = cell - cell % mode_->layout().columns;
    raise_ = height;
    for (const auto& [above, coin] : coins_)
        if (coin && above < raisedCells_) coin->run(moveTo(kSeconds, {0, raiseOf(above)}));
}

// The list
// ----------------------------------------------------------------------------------------------------

CXScrollView* UnitTableLayer::getScrollView() const
{
    return list_ ? list_->getScrollView() : nullptr;
}

void UnitTableLayer::setListTouchable(bool touchable)
{
    if (list_) getScrollView()->setTouchable(touchable);
}

float UnitTableLayer::getScrollViewPerY() const
{
    return list_ ? getScrollView()->getScrollPerY() : 0;
}

void UnitTableLayer::setScrollViewPerY(float part)
{
    if (list_) getScrollView()->setScrollPerY(part);
}

void UnitTableLayer::scrollToUnit(int64_t userCardId)
{
    if (const UserCardInfo* unit = findUnit(userCardId); unit && list_)
        list_->showItem(unit - units_.data() + leadingCells(), true);
}

/// The dial fades while the list moves, and then takes no fingers.
void UnitTableLayer::update(float seconds)
{
    CustomFilterLayer* dial = bar_ ? bar_->getCustomFilterLayer() : nullptr;
    if (!dial || !list_) return;
    const bool rests = !getScrollView()->isOperating();
    dial->setTouchAccepted(rests);
    const auto opacity = static_cast<float>(dial->opacity());
    dial->setOpacity(static_cast<int>(rests ? std::ceil(opacity + (255 - opacity) * seconds)
                                            : opacity - 2 * opacity * seconds));
}

// Labels and marks
// ----------------------------------------------------------------------------------------------------

void UnitTableLayer::mark(Ids& marked, const Ids& userCardIds)
{
    marked.insert(userCardIds.begin(), userCardIds.end());
    refreshMarks(userCardIds);
}

void UnitTableLayer::showMarks(Node& coin, const UserCardInfo& unit) const
{
    UnitCoinMarks::grayOutSprite(coin, !mode_->canChoose(unit));
    mode_->showMarks(coin, unit);
}

void UnitTableLayer::refreshMarks(const Ids& userCardIds)
{
    forEachCoin([&](Node& coin, size_t index) {
        if (userCardIds.contains(units_[index].userCardId)) showMarks(coin, units_[index]);
    });
}

void UnitTableLayer::refreshMarks()
{
    forEachCoin([&](Node& coin, size_t index) { showMarks(coin, units_[index]); });
}

void UnitTableLayer::setFavoriteUnits(bool alsoGrayOut)
{
    const Ids& favorites = UserCardFavoriteDatabase::getInstance()->getFavoriteUserCards();
    Ids changed;
    std::ranges::set_symmetric_difference(marks_.favorite, favorites, std::inserter(changed, changed.end()));
    marks_.favorite = favorites;
    if (alsoGrayOut) grayIds_.insert(favorites.begin(), favorites.end());
    refreshMarks(changed);
}

void UnitTableLayer::removeSelectedMark(int64_t userCardId)
{
    marks_.selected.erase(userCardId);
    refreshMarks({userCardId});
}

void UnitTableLayer::removeAllSelectedMark()
{
    refreshMarks(std::exchange(marks_.selected, {}));
}

void UnitTableLayer::toggleSelectedMark(int64_t userCardId, size_t limit)
{
    if (marks_.selected.contains(userCardId))
        removeSelectedMark(userCardId);
    else if (marks_.selected.size() < limit)
        setSelectedMark(userCardId);
}

// Grey units
// ----------------------------------------------------------------------------------------------------

bool UnitTableLayer::isGrayOutCard(const UserCardInfo& unit) const
{
    return grayIds_.contains(unit.userCardId) ||
           (UnitTableFilter::getInstance()->isActiveFilter() && !unit.passesFilter);
}

bool UnitTableLayer::isGrayOutCardWithNumber(int32_t number)
{
    return UserDeckData::sharedUserDeckData().isRequiemLocked(number);
}
