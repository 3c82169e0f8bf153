/*
 * Shows one announcement at a time: an animated band, and one or two lines of text that slide in,
 * stay and fade.
 */
#include "battle/view/BattleFlowMessage.h"

#include "battle/view/Pictures.h"
#include "engine/action/actions.h"
#include "engine/director/view.h"
#include "game/ui/label/KemoLabelTTF.h"

using namespace engine;

namespace {

constexpr float kHeight = 140;

void addLine(Node& texts, const std::string& text, float size, float y)
{
    Ref<KemoLabelTTF> line =
        KemoLabelTTF::create(text, {.font = "TT_TelopMin-H", .size = size, .shadow = kStandardShadow});
    line->shortenWidth(250);
    line->setPosition(160, y);
    texts.addChild(line);
}

} // namespace

void BattleFlowMessage::add(const std::string& name, const std::string& secondLine, float wait,
                            kBattleSideId side)
{
    constexpr float kWidth = View::kDesign.width;
    // This also drops a message that is still waiting or fading, so two never overlap.
    removeAllChildren();

    const char* band = side == kBattleSideId::Own ? "zyn_system_skill_telop_user_root.ssd"
                                                  : "zyn_system_skill_telop_enemy_root.ssd";
    Zyn::playOnce(*this, band, {.at = {kWidth / 2, kHeight}, .tag = kBandTag}).setDelayPlay(wait);

    Ref<Node> texts = Node::create();
    texts->setDimsChildren(true);
    addLine(*texts, name, 20, secondLine.empty() ? 0 : 10);
    if (!secondLine.empty()) addLine(*texts, secondLine, 13, -10);

    const float comesFrom = side == kBattleSideId::Enemy ? 1 : -1;
    // The move takes back just the screen's width, which leaves the 32: lines placed at 160 come
    // to rest at 192 for the enemy and at 128 otherwise.
    texts->setPosition(comesFrom * (kWidth + 32), kHeight);
    // After the wait come 0.167 seconds of sliding, 1.283 of rest and 0.067 of fading, about 1.52
    // in all.
    texts->run(sequence({delay(wait + 0.0001f), moveBy(1 / 6.0f, {-comesFrom * kWidth, 0}), delay(1.2833333f),
                         fadeOut(1 / 15.0f), removeSelf()}));
    addChild(texts, 0, kTextsTag);
}
