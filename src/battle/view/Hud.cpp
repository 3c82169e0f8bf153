/*
 * Keeps the counters on the battle screen up to date: drops, enemies or chips, the combo and the
 * guide's items, and it opens and closes the soul poker's reward list. The numbers are read anew
 * at each update from the wave, the mode and the quest's session. The views are mostly found again
 * by their tags, so a missing one is skipped or made on the spot. Of the display itself, only the
 * combo's view and the colour of the enemies' plate are remembered between calls.
 */
#include "battle/view/Hud.h"

#include "battle/Battle.h"
#include "battle/field/FieldQueries.h"
#include "battle/menus/Menus.h"
#include "battle/menus/Parts.h"
#include "battle/modes/Constraints.h"
#include "battle/modes/QuestMode.h"
#include "battle/modes/Tutorial.h"
#include "battle/store/BattleGlobals.h"
#include "battle/store/BattleOverlays.h"
#include "battle/store/MasterTables.h"
#include "battle/store/TutorialMode.h"
#include "battle/unit/UnitSetup.h"
#include "battle/view/Stage.h"
#include "engine/director/view.h"
#include "engine/text/label.h"
#include "game/core/text/fill.h"
#include "quest/map/StageMapSoulPokerInfo.h"

#include <algorithm>

using namespace engine;

namespace Zyn {

namespace {

constexpr int kCardCountTag = 85;
constexpr int kItemCountTag = 86;
constexpr int kComboTensTag = 74;
constexpr int kComboOnesTag = 75;
constexpr int kChipRollTag = 46;
constexpr int kRewardListTag = 67;
// Up to five items count on from here, so 107 to 111 must stay free among the screen's children.
constexpr int kFirstGuideItemTag = 107;
constexpr int kGuideCountTag = 1;
constexpr Point kCorner{0, 0};

// Null when the quest has no soul poker; the callers check for it.
StageMapSoulPokerInfo* pokerOfQuest()
{
    return DungeonData::sharedData().getQuestInfo().soulPoker.get();
}

Ref<Node> createGuideItem(const BattleGadgetData& gadget)
{
    const std::string& file = gadget.neutralFileName;
    const Ref<Node> item = gadget.useSsData ? Ref<Sprite>(GXSSPlayerKemo::create(file, 1)) : picture(file);
    item->setScale(0.5f);
    // The count is placed at the right edge of the x, so this text has to exist first. The tag on
    // the count lets mUpdateZNFView() replace the 0.
    const Node* times =
        put(item, text("x", Font::kNumbers, 40), {item->contentSize().width + 4, 0}, Anchor::kLowerLeft);
    put(item, text("0", Font::kNumbers, 40), {times->bounds().right(), 0}, Anchor::kLowerLeft, 0,
        kGuideCountTag);
    return item;
}

void addPlate(Node& header, const char* name, int tag)
{
    header.addChild(picture(name, {323, 40}, {1, 1}), 12, tag);
}

} // namespace

// --- Drops

void Hud::addDropCounts()
{
    // The labels start empty and get their text from the update below, so the format stands in one
    // place.
    for (const auto& [tag, x] : {std::pair{kCardCountTag, 257.0f}, std::pair{kItemCountTag, 295.0f}}) {
        const Ref<Label> count = Label::create("", "TT_NewCezanne-M", 12);
        count->setPosition(x, View::kDesign.height - 408);
        battle_.stage.screen().addChild(count, 13, tag);
    }
    mUpdateDropCount();
}

void Hud::mUpdateDropCount()
{
    const auto show = [&](int tag, size_t count) {
        // Before addDropCounts() has made the labels, an update does nothing. Two digits are the
        // least: 7 shows as 07.
        if (Label* label = battle_.stage.screen().child<Label>(tag)) label->setText(fill("%02d", {count}));
    };
    show(kCardCountTag, battle_.wave.mDrops.size());
    show(kItemCountTag, battle_.wave.mDropsExtra.size());
}

// --- Enemies to come

void Hud::mUpdateTopRightCount()
{
    // The corner is shared: a soul poker shows its chips where other quests count their enemies.
    if (battle_.mode.is(kQuestModeType::SoulPoker))
        mUpdateChipPoint(false);
    else
        mUpdateEnemyCount();
}

// Finds the count for the quest's mode and writes it into the two digit sprites, as far as the
// header has them.
void Hud::mUpdateEnemyCount()
{
    const QuestMode& mode = battle_.mode;
    Node& header = battle_.stage.headerLayer();

    int count = 0;
    if (mode.hasWalls()) {
        // With walls the count goes to the session instead, and the digits get 0 unless the limit
        // battle below sets them.
        DungeonData::sharedData().setLimitBattleEnemyCount(mode.enemyCount);
    } else {
        mUpdateEnemyCountBG(mSearchStateAllUnitInWorld(battle_, kBattleState::ShowsReinforcements));
        count = getStockUnitCount(kBattleSideId::Enemy);
    }
    if (mode.is(kQuestModeType::LimitBattle)) {
        // Counts down to the boss first, then the enemies that are left. With the boss at 3, 10
        // enemies show 7; at 3 enemies the difference is 0, so 3 is shown and the boss plate
        // appears, once.
        const int beforeBoss = mode.enemyCount - mode.bossPlace;
        count = beforeBoss > 0 ? beforeBoss : mode.enemyCount;
        if (beforeBoss <= 0 && !header.child(kBossPlateTag))
            addPlate(header, "zyn_ui_enemystocbg.png", kBossPlateTag);
    }
    if (auto* ones = header.child<Sprite>(kEnemyOnesTag)) showDigit(*ones, count % 10);
    if (auto* tens = header.child<Sprite>(kEnemyTensTag)) showDigit(*tens, count / 10);
}

// The strip holds the digits side by side in cells 17 wide, so 7 starts at 119. The clamp keeps
// the cell within 0 to 9.
void Hud::showDigit(Sprite& strip, int digit)
{
    constexpr Size kCell{17, 22};
    strip.setTextureRect({{kCell.width * static_cast<float>(std::clamp(digit, 0, 9)), 0}, kCell});
}

// Swaps the plate only when the colour changes. The flag is set after the swap, so a call made
// before the plate exists isn't taken for done.
void Hud::mUpdateEnemyCountBG(bool isRed)
{
    Node& header = battle_.stage.headerLayer();
    if (isRed == isPlateRed_ || !header.child(kEnemyPlateTag)) return;
    header.removeChild(kEnemyPlateTag);
    addPlate(header, isRed ? "zyn_ui_enemystocbg_red.png" : "zyn_ui_enemystocbg.png", kEnemyPlateTag);
    isPlateRed_ = isRed;
}

// Adds up the kills of all members over all rounds in the session's results.
int mGetTotalKillCount()
{
    int kills = 0;
    for (const DungeonData::ZYNResult& round : DungeonData::sharedData().getZYNResults())
        for (const auto& member : round.members)
            kills += member.killCount;
    return kills;
}

bool mIsLastRound()
{
    const DungeonData& session = DungeonData::sharedData();
    // Without any rounds the total is 0, and the first check keeps that from counting as the last
    // round.
    return session.getAllRoundNumber() > 0 && session.getNowRoundNumber() >= session.getAllRoundNumber();
}

// --- The combo

void Hud::mUpdateComboView(int count)
{
    // Zero changes nothing, and a negative count only makes sure that the background is there,
    // without digits.
    if (count == 0) return;
    if (!comboView_) {
        const Ref<Node> view = Node::create();
        view->setPosition(0, -88);
        view->addChild(picture("zyn_combo_bg.png", {}, kCorner), 1);
        view->addChild(picture("zyn_combo_txthits.png", {}, kCorner), 2);
        battle_.stage.hudLayer().addChild(view);
        comboView_ = view;
    }
    if (count < 0) return;

    const auto show = [&](int digit, Point at, int tag) {
        playAndStay(*comboView_.get(), fill("zyn_ui_combo_math_anime_hits_%04d_anime_1.ssd", {digit}),
                    {.at = at, .z = 2, .tag = tag});
    };
    // There is room for two digits, so longer combos stay at 99.
    count = std::min(count, 99);
    // Both old digits go before the new ones come; otherwise a tens digit could stay behind when
    // the count falls below 10.
    comboView_->removeChild(kComboTensTag);
    comboView_->removeChild(kComboOnesTag);
    if (count >= 10) show(count / 10, {21.5f, 39}, kComboTensTag);
    show(count % 10, {49.5f, 50}, kComboOnesTag);
}

void Hud::mClearComboView()
{
    // The pointer is given up in either case, so the next combo builds a view of its own, even if
    // this one stays on the screen.
    Node* view = std::exchange(comboView_, nullptr);
    if (!view) return;
    // In the fling tutorial a combo above 1 that hasn't been praised yet keeps its view, which
    // gets a tag to be found by.
    if (globals().sTutorialMode == kTutorialFling && !battle_.tutorial.comboPraised &&
        battle_.comboCount() > 1)
        view->setTag(kHeldComboTag);
    else
        view->remove();
}

// --- A soul poker's chips

int Hud::mGetChipPoint() const
{
    const StageMapSoulPokerInfo* poker = pokerOfQuest();
    // The constraints' bonus plus the bet for each kill: a bonus of 50, a bet of 10 and 7 kills
    // make 120.
    return poker ? battle_.constraints.mConstraintPlusPoint + poker->betTotal * mGetTotalKillCount() : 0;
}

void Hud::mUpdateChipPoint(bool withEffect)
{
    StageMapSoulPokerInfo* poker = pokerOfQuest();
    if (!poker || !battle_.mode.is(kQuestModeType::SoulPoker)) return;

    const int chips = mGetChipPoint();
    // The exchange stands first, so the new score is stored even when no effect is wanted. The
    // roll plays only on a change, and not while another is still there.
    if (std::exchange(poker->score, chips) != chips && withEffect && !battle_.screen.child(kChipRollTag))
        playOnce(battle_.screen, "zyn_system_soulpoker_chip_roll_anime.ssd",
                 {.at = View::kCentre, .z = 21, .tag = kChipRollTag});

    Node& header = battle_.stage.headerLayer();
    auto* label = header.child<KemoLabelTTF>(kChipsTag);
    // The label and the gradation over it are made at the first update; later ones only change the
    // text.
    if (!label) {
        label = put(&header, text("", Font::kBoldTelop, 20), {314, 14}, Anchor::kLowerRight, 13, kChipsTag);
        put(&header, "zyn_text_gradation_soulpoker.png", {314, 14}, Anchor::kLowerRight, 13);
    }
    label->setText(std::to_string(chips));
    // Keeps a long number within 54, as it grows to the left from its right corner.
    label->shortenWidth(54);
}

void Hud::mShowRewardList()
{
    // The standby skill is cancelled while the operated body is still known, since the call needs
    // it.
    battle_.menus.cancelStandbySkill(battle_.action.mOperateBody);
    battle_.action.mOperateBody = nullptr;

    const BattleOverlays::MakePokerRewards makeList = BattleOverlays::get().pokerRewards;
    const Callback closed = bind(&battle_, [this] { mCloseRewardList(); });
    const Ref<Node> list =
        makeList && pokerOfQuest() ? makeList(*pokerOfQuest(), [closed] { closed(); }) : nullptr;
    // If no list could be made, it closes at once, or the menus wouldn't return to the field.
    list ? battle_.screen.addChild(list, Stage::kTopZ, kRewardListTag) : mCloseRewardList();
}

void Hud::touchInRewardList(Point touch)
{
    const Node* list = battle_.screen.child(kRewardListTag);
    const Node* frame = list ? list->child(BattleOverlays::kPokerRewardsFrameTag) : nullptr;
    // The frame's bounds are in the list's coordinates, so the touch is converted first. A touch
    // outside the frame closes the list, and so does any touch when the list or its frame is
    // missing.
    if (!frame || !frame->bounds().contains(list->toLocal(touch))) mCloseRewardList();
}

void Hud::mCloseRewardList()
{
    battle_.menus.returnToField();
    battle_.screen.removeChild(kRewardListTag);
}

// --- The guide's items

void Hud::mUpdateZNFView()
{
    constexpr int kMostShown = 5;
    if (globals().mFieldEventMode == 0) return;
    const BattleZNFData& items = gGetBattleZNFData();
    for (int index = 0; index < std::min<int>(kMostShown, std::ssize(items)); ++index) {
        const auto [id, count] = items[index];
        const int tag = kFirstGuideItemTag + index;
        Node* item = battle_.screen.child(tag);
        // The gadget is looked up only for an item that isn't on the screen yet.
        if (const BattleGadgetData* gadget = item ? nullptr : gAddGadgetData(id)) {
            // The row ends at the right edge with 44 for each item: of three, the first stands 132
            // from the edge and the last 44. The place is set at creation and not moved later.
            const Point place{View::kDesign.width - static_cast<float>(std::ssize(items) - index) * 44,
                              View::kDesign.height - 40};
            item = put(&battle_.screen, createGuideItem(*gadget), place, Anchor::kLowerLeft, 12, tag);
        }
        // The count is renewed at every call. An id without a gadget has no item and is passed
        // over.
        if (item) item->child<Label>(kGuideCountTag)->setText(std::to_string(count));
    }
}

} // namespace Zyn
