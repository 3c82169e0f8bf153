/*
 * Builds the rows for kept teams, with number, name, units and the buttons to rename and delete.
 * create() first asks whether the team is saved; if not, the row keeps its layout but shows no
 * units, and its buttons are disabled. createExtension() gives a shaded row with the expand
 * picture and no buttons.
 */
#include "units/teamedit/KeptTeamRow.h"

#include "game/ui/button/KemoScrollMenu.h"
#include "game/ui/button/MenuItemSpriteButton.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"
#include "units/sprite/UnitSpriteCreater.h"

using namespace engine;

namespace {

constexpr const char* kPaper = "unit_ui_team_paper_back.png";
constexpr const char* kShade = "unit_ui_team_paper_back_lock.png";

void addNumber(Node* row, size_t number)
{
    // Two digits need more room, so the size drops from 18 to 16 and the label moves one point to
    // the left: 9 stands at 17, 10 at 16.
    const bool isLong = number >= 10;
    put(row,
        KemoLabelTTF::create(std::to_string(number),
                             {.font = "TT_TelopMin-B",
                              .size = isLong ? 16.0f : 18.0f,
                              .shadow = FontDefinition::Shadow{.offset = {1.5f, -1.5f}}}),
        {isLong ? 16.0f : 17.0f, 96});
}

void addUnits(Node* row, const UserDeckInfo& team)
{
    constexpr float kY = 53, kLinkX = 273, kScale = 0.77f;
    const auto add = [row](const UserCardInfo& unit, float x) {
        if (unit.userCardId <= 0) return;
        UnitSpriteCreater creater(unit);
        creater.setSpecialAbilitySlotLabel(unit.specialAbilitySlotStatus);
        put(row, creater.getThumbnail(), {x, kY})->setScale(kScale);
    };
    // Four members stand at 43, 99, 155 and 211, left of the link unit at 273. x moves on for an
    // empty place too, so the others keep their positions.
    float x = 43;
    for (const UserDeckInfo::Member& member : team.members) {
        add(member.card, x);
        x += 56;
    }
    add(team.linkSkillCard, kLinkX);
}

} // namespace

Ref<Sprite> KeptTeamRow::create(const UserDeckInfo& team) const
{
    const Ref<Sprite> row = Sprite::createOrEmpty(kPaper);
    const bool isSaved = hasTeam(team);
    addNumber(row, number);
    put(row, KemoLabelTTF::create(team.deckName, {.font = "TT_TelopMin-H", .size = 13, .align = Align::Left}),
        {54, 94}, Anchor::kLeft)
        ->shortenWidth(140);
    if (isSaved) addUnits(row, team);

    const Ref<KemoScrollMenu> menu = KemoScrollMenu::create();
    menu->setTouchRect({0, 100, 320, 310}); // between the bars
    // Who presses a button doesn't press the row.
    menu->setTouchPriority(0);
    menu->setSwallowsTouches(true);
    // In a row without a saved team, a button gets an empty callback and is disabled too.
    const auto addButton = [&](const Ref<Node>& image, Point place, const Callback& tapped) {
        put(menu, MenuItemSpriteButton::create(image, isSaved ? tapped : Callback()), place)
            ->setEnabled(isSaved);
    };
    addButton(Sprite::createOrEmpty(isSaved ? "unit_btn_edit_teamname_02.png"
                                            : "unit_btn_edit_teamname_02_off.png"),
              {43, 93}, rename);
    // An image without a picture that lies over the name, so a tap on the name renames as the
    // button beside it does. Its width of 140 is the one the label is shortened to.
    const Ref<Node> name = Node::create();
    name->setContentSize({140, 24});
    addButton(name, {122, 94}, rename);
    addButton(Sprite::createOrEmpty(isSaved ? "unit_btn_delete.png" : "unit_btn_delete_off.png"), {287, 93},
              forget);
    row->addChild(menu, 1);

    // At 10 the shade lies above the menu, which is at 1, and so covers the buttons along with the
    // rest of the row.
    if (isLocked) put(row, kShade, middleOf(row), Anchor::kCentre, 10);
    return row;
}

Ref<Sprite> KeptTeamRow::createExtension()
{
    const Ref<Sprite> row = Sprite::createOrEmpty(kPaper);
    put(row, kShade, middleOf(row), Anchor::kCentre, 11);
    put(row, "unit_ui_team_expand.png", {17, 7}, Anchor::kLowerLeft, 11);
    return row;
}
