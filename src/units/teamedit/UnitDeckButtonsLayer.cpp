/*
 * Draws the bar over the team pages: a background that depends on the kind of teams, the title
 * buttons, and the texts for number, name and cost. Each text is put under a fixed tag, and its
 * show method removes the old label by that tag first, so it can be called again whenever the page
 * changes. The arrow is a toggle with two faces; showTitleMenu() creates it, and the methods that
 * work on it do nothing before that.
 */
#include "units/teamedit/UnitDeckButtonsLayer.h"

#include "engine/director/view.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"
#include "units/team/TeamNames.h"
#include "units/teamedit/TeamSelector.h"

using namespace engine;
using Kind = UserDeckData::Kind;

namespace {

constexpr float kWidth = View::kDesign.width, kTop = View::kDesign.height;
constexpr float kButtonsY = kTop - 55;
constexpr FontDefinition kNumberLooks{.font = "TT_TelopMin-B", .size = 13};
constexpr Size kNameArea{132, 26};

Ref<MenuItem> arrow(bool isOpen)
{
    constexpr const char* kPicture = "unit_btn_arrow_pulldown.png";
    const Ref<MenuItem> face = MenuItem::create(kPicture, kPicture);
    if (!isOpen) return face;
    // Mirroring flips a picture about its anchor. One that stood from 0 to 20 on its lower edge
    // would then reach from -20 to 0, and adding its height brings it back to its place. Both
    // pictures need this, or the arrow would jump while pressed.
    for (Node* picture : {face->normalPicture(), face->selectedPicture()}) {
        if (!picture) continue;
        picture->setScaleY(-1);
        picture->setPosition(picture->position() + Point{0, picture->contentSize().height});
    }
    return face;
}

} // namespace

UnitDeckButtonsLayer::UnitDeckButtonsLayer(Kind kind) : kind_(kind)
{
    const bool isPlain = kind == Kind::CharacterBattle || kind == Kind::OtherPlayer;
    put(this, isPlain ? "unit_base_charalist_cb.png" : "unit_base_charalist_0003.png",
        {kWidth / 2, kTop - 215});
}

void UnitDeckButtonsLayer::showTitleMenu(const Callback& editName, const Callback& toggleSelector)
{
    const Ref<MenuSpriteButtonKemo> edit = MenuSpriteButtonKemo::create();
    put(edit, MenuItemSpriteButton::create("unit_btn_edit_teamname.png", editName), {65, kButtonsY});
    addChild(edit, 1, kEditTag);

    // The order matters: index 0 is the arrow for the closed list, which unselectedToogleMenu()
    // relies on.
    const Ref<ToggleItem> toggle = ToggleItem::create({arrow(false), arrow(true)});
    toggle->onTap(toggleSelector);
    toggle->setPurpose(TeamSelector::kPurpose);
    const Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create();
    toggle_ = put(menu, toggle, {kWidth - 90, kButtonsY});

    // An empty node serves as the face of this item, so it draws nothing and merely takes taps. It
    // begins at x = 90 and is 132 wide, which is where showTeamName() puts the name for kinds
    // other than OtherPlayer and TowerBattle.
    const Ref<Node> area = Node::create();
    area->setContentSize(kNameArea);
    const Ref<MenuItem> name = MenuItem::create(area);
    name->onTap(bind(this, &UnitDeckButtonsLayer::resetToggleMenu));
    // The name carries the same purpose as the arrow, because its tap is passed on to the arrow.
    name->setPurpose(TeamSelector::kPurpose);
    put(menu, name, {90, kButtonsY}, Anchor::kLeft);
    addChild(menu, 1, kToggleTag);
}

void UnitDeckButtonsLayer::resetToggleMenu()
{
    // Activating the toggle, rather than calling the callback directly, leaves the turning of the
    // arrow to the toggle itself.
    if (toggle_) toggle_->activate();
}

void UnitDeckButtonsLayer::unselectedToogleMenu()
{
    if (toggle_) toggle_->setIndex(0);
}

void UnitDeckButtonsLayer::showDeckName(const std::string& text)
{
    removeChild(kDeckNameTag);
    // Kinds with a team name beside the number have the number at x = 25. For the others it stands
    // alone in the middle.
    const bool hasName = kind_ == Kind::Normal || kind_ == Kind::TowerBattle;
    put(this, KemoLabelTTF::create(text, kNumberLooks), {hasName ? 25 : kWidth / 2, kTop - 55},
        Anchor::kCentre, 0, kDeckNameTag);
}

void UnitDeckButtonsLayer::showCharacterBattleDeckName(const std::string& rank)
{
    removeChild(kDeckNameTag);
    put(this, KemoLabelTTF::create(TeamNames::convertCharacterBattleDeckName(rank), kNumberLooks),
        {kWidth / 2, kTop - 59}, Anchor::kCentre, 0, kDeckNameTag);
}

void UnitDeckButtonsLayer::showTeamName(const std::string& text)
{
    constexpr FontDefinition kName{.font = "TT_NewCezanne-B", .size = 13};
    removeChild(kTeamNameTag);
    const Ref<KemoLabelTTF> name = KemoLabelTTF::create(text, kName);
    // 132 - 12 leaves 120 for the text; a longer name is shortened to that.
    name->shortenWidth(kNameArea.width - 12); // a gap before the arrow
    // Another player's team has its name centred at a fixed height, while the others begin at the
    // left on the line of the buttons. For a tower battle that is x = 40 instead of 90.
    if (kind_ == Kind::OtherPlayer)
        put(this, name, {kWidth / 2, 421}, Anchor::kCentre, 0, kTeamNameTag);
    else
        put(this, name, {kind_ == Kind::TowerBattle ? 40.0f : 90.0f, kButtonsY}, Anchor::kLeft, 0,
            kTeamNameTag);
}

void UnitDeckButtonsLayer::showCost(const std::string& text)
{
    // Without this the new cost would be drawn over the old one.
    removeChild(kCostTag);
    put(this, KemoLabelTTF::create(text, {.font = "Formal436BT-Regular", .size = 12}),
        {kWidth - 30, kTop - 52}, Anchor::kCentre, 0, kCostTag);
}
