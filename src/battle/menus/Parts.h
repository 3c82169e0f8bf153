#pragma once

#include "battle/menus/MenuButton.h"
#include "engine/director/view.h"
#include "engine/scene/layer.h"
#include "game/ui/button/MenuItemSpriteButton.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"

class ZynBattleData;
struct BattleSkillData;
struct QuestCardInfo;

/// What the battle's menus and windows are built from.
namespace Zyn {

class Battle;

namespace Font {
inline constexpr const char* kPlain = "TT_NewCezanne-M";
inline constexpr const char* kTelop = "TT_TelopMin-H";
inline constexpr const char* kBoldTelop = "TT_TelopMin-B";
inline constexpr const char* kNumbers = "Formal436BT-Regular";
} // namespace Font

/// A text whose lines begin at the left.
engine::Ref<KemoLabelTTF> text(const std::string& words, const char* font, float size, engine::Size box = {});

/// A unit's name. One of two lines is written smaller.
engine::Ref<KemoLabelTTF> nameLabel(const std::string& name, float size = 15);
/// A row of icons, each with its upper left corner `pitch` to the right of the last.
void addIcons(engine::Node& parent, const std::vector<engine::Ref<engine::Sprite>>& icons,
              engine::Point first, float pitch, float scale = 1);

inline constexpr int kPointsPerBar = 200;
/// In bars of the gauge: "2", or "2.5". Without a unit, nothing makes it cheaper.
std::string commandCostInBars(const BattleSkillData& skill, const ZynBattleData* unit);
int commandLevelOf(const QuestCardInfo& card);

struct ButtonSpot {
    const char* picture;
    MenuButton does;
    engine::Point place;
    engine::Point anchor = Anchor::kCentre;
};
/// One menu with these buttons, which are its children in this order.
MenuSpriteButtonKemo& addButtons(Battle& battle, engine::Node& parent, const std::vector<ButtonSpot>& buttons,
                                 int z = 100, int tag = engine::kNoTag);

/// An empty frame in the middle of the screen's width, with its upper edge at `top`.
engine::Ref<engine::Node> mCreateDialog(float height, float top);
/// Half darkens the screen.
engine::Ref<engine::ColorLayer> createShade();

} // namespace Zyn
