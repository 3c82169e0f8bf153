// The card with which a constraint is dealt, and the list of those in force.

#include "battle/Battle.h"
#include "battle/menus/Menus.h"
#include "battle/modes/Constraints.h"
#include "battle/modes/QuestMode.h"
#include "battle/resume/BattleResumeDatabase.h"
#include "battle/view/Stage.h"
#include "engine/action/actions.h"
#include "engine/director/view.h"
#include "framework/ui/CXLineListView.h"
#include "game/core/config/LiteralReader.h"
#include "game/core/text/fill.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"

using namespace engine;
using gorvanApp::ui::CXVerticalListView;

namespace Zyn {
namespace {

constexpr FontDefinition kCaption{.font = "TT_TelopMin-H", .size = 25, .shadow = kStandardShadow};

constexpr int kListZ = 120;
constexpr Size kListSize{View::kDesign.width - 40, 294};
constexpr FontDefinition kLine{
    .font = "TT_TelopMin-B", .size = 12, .box = {kListSize.width, 0}, .align = Align::Left};

void addList(Node* dialog, const std::vector<std::string>& lines)
{
    CXVerticalListView* list =
        put(dialog, CXVerticalListView::create(kListSize), {20, 22}, Anchor::kLowerLeft);
    list->setVerticalInterval(5);
    list->setMargins({.top = 8, .left = 0, .bottom = 8});
    for (const std::string& line : lines)
        list->addItem(KemoLabelTTF::create(line, kLine));
}

} // namespace

// --- The card

void Constraints::mShowConstraintOpenEffect(BattleConstraintData constraint)
{
    GXSSTextureChangeDataKemo change;
    change.mAdd("zyn_system_soulpoker_restriction_trump_card_dummy.png",
                fill("soulpoker_restriction_trump_card_%04d.png", {constraint.meritType}));
    const Ref<GXSSPlayerKemo> leaving =
        GXSSPlayerKemo::create("zyn_system_soulpoker_restriction_trump_out_anime.ssd", 1, &change);
    leaving->setPosition(View::kCentre);
    leaving->setCallbackForEndOfAnimation(bind(&battle_, [this] { mEndConstraintCloseCallback(); }));
    playAndStay(battle_.screen, "zyn_system_soulpoker_restriction_trump_in_anime.ssd",
                {.at = View::kCentre, .z = Stage::kTopZ, .tag = kCardTag, .change = &change})
        .setCallbackForEndOfAnimation(
            bind(&battle_, [this, leaving] { mEndConstraintOpenCallback(leaving); }));

    const LiteralReader texts = LiteralReader::create("battle_constraint");
    KemoLabelTTF* caption =
        put(&battle_.screen, KemoLabelTTF::create(constraint.GetConstraintTargetNameData(&texts), kCaption),
            View::kCentre + Point{0, 15}, Anchor::kCentre, Stage::kTopZ, kCaptionTag);
    caption->shortenWidth(View::kDesign.width - 24);
    caption->setOpacity(0);
    caption->run(sequence({delay(1), fadeIn(0.5f), delay(0.5f), fadeOut(0.5f)}));
}

void Constraints::mEndConstraintOpenCallback(const Ref<Node>& leavingCard)
{
    battle_.screen.removeChild(kCardTag);
    battle_.screen.removeChild(kCaptionTag);
    battle_.screen.addChild(leavingCard, Stage::kTopZ, kCardTag);
}

void Constraints::mEndConstraintCloseCallback()
{
    mConstraintOpening = false;
    battle_.screen.removeChild(kCardTag);
    BattleResumeDatabase::getInstance()->saveUnitData(battle_, battle_.actor());
}

// --- The list

void Constraints::mShowConstraintList()
{
    battle_.menus.cancelStandbySkill(battle_.action.mOperateBody);
    battle_.action.mOperateBody = nullptr;
    mCreateConstraintList();
}

std::vector<std::string> Constraints::listLines()
{
    const LiteralReader texts = LiteralReader::create("battle_constraint_list");
    const auto line = [&](BattleConstraintData constraint) {
        return "・" + constraint.GetConstraintTargetNameData(&texts);
    };

    std::vector<std::string> lines;
    const BattleConstraintData* showsNext = mGetActiveConstraintData_Single(kBattleConstraint::ShowsNext);
    if (showsNext && soulPoker())
        lines = {line(*showsNext), texts.getString("next_constraint_top", "===次発動する制約==="),
                 line(peekNext()), texts.getString("next_constraint_bottom", "==================")};
    for (const BattleConstraintData& constraint : mActiveConstraints)
        if (constraint.active && constraint.type != kBattleConstraint::ShowsNext)
            lines.push_back(line(constraint));
    if (lines.empty()) lines.push_back(texts.getString("no_constraint", "いまは ありません"));
    return lines;
}

void Constraints::mCreateConstraintList()
{
    if (std::exchange(mConstraintListOpen, true)) return;
    battle_.screen.removeChild(kListTag);

    const Ref<ColorLayer> shade = ColorLayer::create(kBlack, 128);
    Sprite* dialog = put(shade, "zyn_soulpoker_restriction_dialog.png", View::kCentre + Point{0, 28},
                         Anchor::kCentre, 0, kListTag);
    const float middle = middleOf(dialog).x;
    Sprite* pointer = put(dialog, "zyn_skpp_line.png", {middle + 22, dialog->contentSize().height + 2});
    pointer->setRotation(180);
    pointer->setScale(-0.6f, 0.6f);
    addList(dialog, listLines());
    put(dialog, "zyn_soulpoker_restriction_dialog_top.png", {middle, 316}, Anchor::kTop);
    put(dialog, "zyn_soulpoker_restriction_dialog_bottom.png", {middle, 22}, Anchor::kFoot);
    battle_.screen.addChild(shade, kListZ, kListTag);
}

void Constraints::touchInConstraintList(Point touch)
{
    const Node* shade = battle_.screen.child(kListTag);
    if (!shade || !shade->child(kListTag)->bounds().contains(touch)) mCloseConstraintList();
}

void Constraints::mCloseConstraintList()
{
    battle_.menus.returnToField();
    mConstraintListOpen = false;
    battle_.screen.removeChild(kListTag);
}

} // namespace Zyn
