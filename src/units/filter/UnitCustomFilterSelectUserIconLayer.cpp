/*
 * Picking a unit icon takes two popups, one over the other. The first offers a button for each
 * distinct unit number in the unit cache; a tap opens the second, which offers that unit on ten
 * grounds and asks for confirmation. The answer travels back through callbacks: the second closes
 * and reports the ground, then the first closes and hands unit and ground to whoever opened it.
 */
#include "units/filter/UnitCustomFilterSelectUserIconLayer.h"

#include "engine/director/view.h"
#include "game/core/records/UnitCacheController.h"
#include "game/core/text/fill.h"
#include "game/ui/bar/CustomFilterLayer.h"
#include "game/ui/layer/put.h"
#include "units/filter/UnitCustomFilterIconCreater.h"
#include "units/filter/UnitCustomFilterScrollView.h"
#include "units/filter/UnitSortMenuLayer.h"

#include <set>

using namespace engine;

namespace {

constexpr Size kScrollViewSize{350, 325};
constexpr Point kScrollViewPos{-20, -25};
constexpr float kFirstLeft = 30;
constexpr float kIconScale = 23.0f / 29;

/// A button as large as what is seen of the piece.
Ref<MenuItemSpriteButton> pieceButton(int unit, const Callback& tapped)
{
    Ref<Sprite> piece = Sprite::createOrEmpty(fill("zyn_piece_%d.png", {unit}));
    // The size goes on a plain node around the sprite, so the button measures what is seen and not
    // the unscaled picture: a piece 58 wide gives a node 46 wide.
    const Size size = piece->contentSize() * kIconScale;
    piece->setScale(kIconScale);
    Ref<Node> image = Node::create();
    image->setContentSize(size);
    put(image, piece, middleOf(image));
    return MenuItemSpriteButton::create(image, tapped);
}

} // namespace

// Units
// ----------------------------------------------------------------------------------------------------

void UnitCustomFilterSelectUserIconLayer::open(const Node* opener, const Chosen& chosen)
{
    make<UnitCustomFilterSelectUserIconLayer>(chosen)->openOver(opener, UnitSortMenuLayer::getDefaultHeight(),
                                                                UnitSortMenuLayer::kPlaceInPopup);
}

bool UnitCustomFilterSelectUserIconLayer::init()
{
    std::vector<int> units; // in the order in which the first of each kind came
    std::set<int> known;
    // Without a cache the list stays empty, and the popup still opens with its title and an empty
    // page.
    if (const auto* cache = UnitCacheController::getUnitCacheController().getCache())
        for (const auto& [id, unit] : *cache)
            if (known.insert(unit.number).second) units.push_back(unit.number);

    ButtonRows rows = UnitCustomFilterIconCreater().iconRows({kFirstLeft, 280});
    // An empty list counts as one row, so the page never gets a height of just the margin.
    const float height =
        static_cast<float>(std::max<size_t>(rows.count(units.size()), 1)) * rows.step.height + 16;
    // A page taller than the view starts its rows 35 below its own top, so a height of 400 puts
    // the first at 365. A shorter page keeps 280.
    if (height > kScrollViewSize.height) rows.first.y = height - 35;

    UnitCustomFilterScrollView::Items items;
    for (int unit : units) {
        items.push_back(
            pieceButton(unit, bind(this, &UnitCustomFilterSelectUserIconLayer::callbackSelectUnit)));
        // The tag carries the unit's number to callbackSelectUnit, which has nothing but the
        // tapped button to go by.
        items.back()->setTag(unit);
        items.back()->setPosition(rows.place(items.size() - 1));
    }
    Ref<UnitCustomFilterScrollView> page =
        UnitCustomFilterScrollView::create(kScrollViewSize, {kScrollViewSize.width, height});
    page->setPosition(kScrollViewPos);
    page->addMenu(items, {});
    addChild(page, 1);
    put(this, "custom_filter_title_unit.png", {View::kCentre.x - 35, 320});
    return Layer::init();
}

void UnitCustomFilterSelectUserIconLayer::callbackSelectUnit(Node* icon)
{
    const int unit = icon->tag();
    // The ground comes later, when this popup may be gone, so the callback holds it weakly and
    // does nothing without it.
    UnitCustomFilterSelectUnitBgLayer::open(
        this, unit, [self = Weak<UnitCustomFilterSelectUserIconLayer>(this), unit](int ground) {
            if (!self) return;
            self->close();
            self->chosen_(unit, ground);
        });
}

// Grounds
// ----------------------------------------------------------------------------------------------------

void UnitCustomFilterSelectUnitBgLayer::open(const Node* opener, int unit, const Chosen& chosen)
{
    constexpr float kHeight = 135, kRaised = 130;
    make<UnitCustomFilterSelectUnitBgLayer>(unit, chosen)->openOver(opener, kHeight, {0, kRaised}, kRaised);
}

bool UnitCustomFilterSelectUnitBgLayer::init()
{
    constexpr int kGrounds = 10;
    const ButtonRows rows{View::kCentre - Point{110, 115}, {55, 52}};
    UnitCustomFilterScrollView::Items buttons;
    // Grounds count from 1 but places from 0: ground 1 takes place 0, ground 10 takes place 9.
    for (int ground = 1; ground <= kGrounds; ++ground) {
        buttons.push_back(MenuItemSpriteButton::create(
            CustomFilterLayer::makeIcon({.characterIcon = unit_, .characterIconBackground = ground}),
            bind(this, [this, ground] { callbackAddConfirmButton(ground); })));
        buttons.back()->setPosition(rows.place(buttons.size() - 1));
    }
    addChild(MenuSpriteButtonKemo::create(buttons));
    put(this, "custom_filter_title_background.png", {View::kCentre.x, 175});
    return Layer::init();
}

void UnitCustomFilterSelectUnitBgLayer::callbackAddConfirmButton(int ground)
{
    // A tap on a ground reports nothing yet; chosen_ runs only from the confirmation's callback.
    confirmIcon({.characterIcon = unit_, .characterIconBackground = ground}, bind(this, [this, ground] {
                    close();
                    chosen_(ground);
                }));
}
