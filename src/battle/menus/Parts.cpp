#include "battle/menus/Parts.h"

#include "battle/Battle.h"
#include "battle/menus/Menus.h"
#include "battle/unit/StateQueries.h"
#include "battle/unit/ZynBattleData.h"
#include "battle/view/Pictures.h"
#include "game/core/master/BattleSkillData.h"
#include "game/core/text/fill.h"

using namespace engine;

namespace Zyn {

Ref<KemoLabelTTF> text(const std::string& words, const char* font, float size, Size box)
{
    return KemoLabelTTF::create(
        words,
        {.font = font, .size = size, .box = box, .align = Align::Left, .vertical = VerticalAlign::Top});
}

Ref<KemoLabelTTF> nameLabel(const std::string& name, float size)
{
    return KemoLabelTTF::create(name, Font::kTelop, name.find('\n') == std::string::npos ? size : 12);
}

void addIcons(Node& parent, const std::vector<Ref<Sprite>>& icons, Point first, float pitch, float scale)
{
    for (const Ref<Sprite>& icon : icons) {
        put(&parent, icon, first, Anchor::kUpperLeft)->setScale(scale);
        first.x += pitch;
    }
}

int commandLevelOf(const QuestCardInfo& card)
{
    return card.commandSkills.empty() ? 0 : card.commandSkills.front().skillId % 100;
}

std::string commandCostInBars(const BattleSkillData& skill, const ZynBattleData* unit)
{
    const int points = skill.getCalcedCost(true, unit ? mGetReduceCommandSkillCost(*unit) : 0,
                                           unit && mCheckSkillGaugeUseCostZeroForceState(*unit, true, false));
    if (points % kPointsPerBar == 0) return std::to_string(points / kPointsPerBar);
    return fill("%.1f", {static_cast<float>(points) / kPointsPerBar});
}

MenuSpriteButtonKemo& addButtons(Battle& battle, Node& parent, const std::vector<ButtonSpot>& buttons, int z,
                                 int tag)
{
    const Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create();
    for (const ButtonSpot& spot : buttons) {
        const Callback tapped =
            bind(&battle, [&battle, does = spot.does] { battle.menus.mMenuCallback(does); });
        put(menu, MenuItemSpriteButton::create(picture(spot.picture), tapped), spot.place, spot.anchor);
    }
    parent.addChild(menu, z, tag);
    return *menu;
}

Ref<Node> mCreateDialog(float height, float top)
{
    const Ref<Node> dialog = Node::create();
    const Ref<Sprite> head = picture("cmn_frame_up.png");
    const auto [width, headHeight] = head->contentSize();
    dialog->setContentSize({width, height});
    dialog->setAnchor(Anchor::kTop);
    dialog->setPosition(View::kCentre.x, top);

    put(dialog, head, {width / 2, height}, Anchor::kTop, 3);
    const Sprite* foot = put(dialog, "cmn_frame_under.png", {width / 2, 0}, Anchor::kFoot, 1);
    // The middle piece is one pixel high.
    put(dialog, "cmn_frame_middle.png", {width / 2, height - headHeight}, Anchor::kTop, 2)
        ->setScaleY((height - headHeight - foot->contentSize().height) * 2);
    return dialog;
}

Ref<ColorLayer> createShade()
{
    return ColorLayer::create(kBlack, 128);
}

} // namespace Zyn
