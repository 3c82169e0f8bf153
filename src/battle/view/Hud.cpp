#include "battle/view/Hud.h"

#include "battle/Battle.h"
#include "battle/NotYet.h"
#include "battle/field/FieldQueries.h"
#include "battle/modes/QuestMode.h"
#include "battle/store/BattleGlobals.h"
#include "battle/store/TutorialMode.h"
#include "battle/unit/UnitSetup.h"
#include "battle/view/Stage.h"
#include "engine/director/view.h"
#include "engine/text/label.h"
#include "game/core/text/fill.h"

#include <algorithm>

using namespace engine;

namespace Zyn {

namespace {

constexpr int kCardCountTag = 85;
constexpr int kItemCountTag = 86;
constexpr int kComboTensTag = 74;
constexpr int kComboOnesTag = 75;
constexpr Point kCorner{0, 0};

void showDigit(Node& parent, int tag, int digit)
{
    constexpr Size kCell{17, 22};
    if (Sprite* strip = parent.child<Sprite>(tag))
        strip->setTextureRect({{kCell.width * static_cast<float>(std::clamp(digit, 0, 9)), 0}, kCell});
}

void addPlate(Node& header, const char* name, int tag)
{
    header.addChild(picture(name, {323, 40}, {1, 1}), 12, tag);
}

} // namespace

// --- Drops

void Hud::addDropCounts()
{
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
        if (Label* label = battle_.stage.screen().child<Label>(tag)) label->setText(fill("%02d", {count}));
    };
    show(kCardCountTag, battle_.wave.mDrops.size());
    show(kItemCountTag, battle_.wave.mDropsExtra.size());
}

// --- Enemies to come

void Hud::mUpdateTopRightCount()
{
    if (battle_.mode.is(kQuestModeType::SoulPoker))
        mUpdateChipPoint(false);
    else
        mUpdateEnemyCount();
}

void Hud::mUpdateEnemyCount()
{
    const QuestMode& mode = battle_.mode;
    Node& header = battle_.stage.headerLayer();

    int count = 0;
    if (mode.hasWalls()) {
        DungeonData::sharedData().setLimitBattleEnemyCount(mode.enemyCount);
    } else {
        mUpdateEnemyCountBG(mSearchStateAllUnitInWorld(battle_, kBattleState::ShowsReinforcements));
        count = getStockUnitCount(kBattleSideId::Enemy);
    }
    if (mode.is(kQuestModeType::LimitBattle)) {
        const int beforeBoss = mode.enemyCount - mode.bossPlace;
        count = beforeBoss > 0 ? beforeBoss : mode.enemyCount;
        if (beforeBoss <= 0 && !header.child(kBossPlateTag))
            addPlate(header, "zyn_ui_enemystocbg.png", kBossPlateTag);
    }
    showDigit(header, kEnemyOnesTag, count % 10);
    showDigit(header, kEnemyTensTag, count / 10);
}

void Hud::mUpdateEnemyCountBG(bool isRed)
{
    Node& header = battle_.stage.headerLayer();
    if (isRed == isPlateRed_ || !header.child(kEnemyPlateTag)) return;
    header.removeChild(kEnemyPlateTag);
    addPlate(header, isRed ? "zyn_ui_enemystocbg_red.png" : "zyn_ui_enemystocbg.png", kEnemyPlateTag);
    isPlateRed_ = isRed;
}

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
    return session.getAllRoundNumber() > 0 && session.getNowRoundNumber() >= session.getAllRoundNumber();
}

// --- The combo

void Hud::mUpdateComboView(int count)
{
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
    count = std::min(count, 99);
    comboView_->removeChild(kComboTensTag);
    comboView_->removeChild(kComboOnesTag);
    if (count >= 10) show(count / 10, {21.5f, 39}, kComboTensTag);
    show(count % 10, {49.5f, 50}, kComboOnesTag);
}

void Hud::mClearComboView()
{
    Node* view = std::exchange(comboView_, nullptr);
    if (!view) return;
    if (globals().sTutorialMode == kTutorialFling && !hasExplainedCombo && battle_.comboCount() > 1)
        view->setTag(kHeldComboTag);
    else
        view->remove();
}

// --- Soul poker, the guide, and the wave's panel

void Hud::mUpdateChipPoint(bool)
{
    notYet();
}

int Hud::mGetChipPoint() const
{
    return notYet(0);
}

void Hud::mUpdateZNFView()
{
    notYet();
}

void Hud::mShowRewardList()
{
    notYet();
}

void Hud::touchInRewardList(engine::Point)
{
    notYet();
}

void Hud::mCloseRewardList()
{
    notYet();
}

void Hud::mShowRoundInfo()
{
    notYet();
}

void Hud::mCreateRoundInfo()
{
    notYet();
}

void Hud::mCloseRoundInfo(kStep)
{
    notYet();
}

void Hud::mCloseRoundInfoAuto()
{
    notYet();
}

void mForceNextRoundCallBack(Battle&)
{
    notYet();
}

} // namespace Zyn
