#include "quest/party/QuestDeckSelectScene.h"

#include "battle/store/DungeonData.h"
#include "game/core/handover/StoryVisit.h"
#include "game/core/net/Fresh.h"
#include "game/core/records/PersonalDatabase.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/screen/UnitRows.h"
#include "game/core/sound/SoundManager.h"
#include "game/ui/bar/BottomNavibarLayer.h"
#include "game/ui/bar/HeaderData.h"
#include "game/ui/dialog/KemoDialog.h"
#include "game/ui/layer/Curtain.h"
#include "game/ui/layer/MainFrame.h"
#include "quest/map/AnyPurposeQuestDatabase.h"
#include "quest/map/FreshStageMap.h"
#include "quest/map/MapPlace.h"
#include "quest/map/QuestChoice.h"
#include "quest/map/StageListState.h"
#include "quest/map/StageMapData.h"
#include "quest/party/CharacterBattleLesson.h"
#include "quest/party/PartyFrame.h"
#include "quest/party/QuestSupporterSelectScene.h"
#include "quest/party/SoulChipTutorial.h"
#include "quest/party/StartRules.h"
#include "quest/rewards/StageUtil.h"

using namespace engine;
using Kind = UserDeckData::Kind;

namespace {

/// Waits under the editing of teams. When that is left, the choice is built anew, with the teams as they are.
class ToQuestDeckSelectScene : public gorvanBase::GXScene<ToQuestDeckSelectScene> {
    void initScene() override { startUpdate(); }
    void update(float) override
    {
        stopUpdate();
        replaceScene<QuestDeckSelectScene>();
    }
};

const RegisteredScreen<QuestDeckSelectScene> registered("QuestDeckSelectScene");
const RegisteredScreen<ToQuestDeckSelectScene> registeredRelay("ToQuestDeckSelectScene");

const DungeonData::QuestInfo& quest()
{
    return DungeonData::sharedData().getQuestInfo();
}

PersonalDatabase& personal()
{
    return *PersonalDatabase::getInstance();
}

Kind kindOfTeams()
{
    if (quest().eventTowerBattle) return Kind::TowerBattle;
    return quest().eventCharacterBattle ? Kind::CharacterBattle : Kind::Normal;
}

int teamToOpenOn(Kind kind)
{
    if (kind == Kind::TowerBattle)
        return quest().requiem ? 0 : DungeonData::sharedData().getTowerBattleFloorNumber() - 1;
    return UserDeckData::currentIndex(kind);
}

} // namespace

// --- Building

void QuestDeckSelectScene::initScene()
{
    kind_ = kindOfTeams();
    addBars();
    Fresh::teams(*this, &QuestDeckSelectScene::mLoadEnd, kind_, quest().stageId);
    if (kind_ == Kind::TowerBattle && personal().userAction().isTowerBattleIndexFromQuest) checkTowerFloor();
}

void QuestDeckSelectScene::addBars()
{
    MainFrame::addBars(this, FooterView::kNone);
    MainFrame::showTitle(this, kind_ == Kind::TowerBattle ? "チーム確認" : "チーム選択");
    BottomNavibarLayer* foot = MainFrame::showBareFoot(this);
    foot->downMarquee();
    if (PartyFrame::isSoulChipLesson()) return;
    foot->showBackButton(bind(this, &QuestDeckSelectScene::mBackButtonCallback));
    if (kind_ != Kind::TowerBattle)
        foot->showOptionButton("cmn_btn_deckedit.png",
                               bind(this, &QuestDeckSelectScene::mTeamEditButtonCallback));
}

void QuestDeckSelectScene::mLoadEnd()
{
    PartyFrame::addGround(this);
    const UserDeckData& teams = UserDeckData::sharedUserDeckData();
    // An answer without teams leaves the old ones, which may be of another kind.
    if (teams.getDeckDataAll().empty() || teams.storedKind() != kind_)
        return tell("チームが見つかりませんでした。", bind(this, &QuestDeckSelectScene::mBackButtonCallback));

    const bool isLesson = PartyFrame::isSoulChipLesson();
    const auto overview = make<QuestDeckOverviewLayer>(
        kind_,
        isLesson ? std::vector{SoulChipTutorial::mCreateTeamLayer_SoulChipTutorial()}
                 : teams.getDeckDataAll(),
        teamToOpenOn(kind_),
        QuestDeckOverviewLayer::Taps{bind(this, &QuestDeckSelectScene::tapStart),
                                     [this](const UserCardInfo& member) { tapSoulChip(member); }});
    addChild(overview);
    overview_ = overview;
    if (isLesson) overview_->setStartable(false);
    Curtain::rise(this, 0.2f, bind(this, &QuestDeckSelectScene::explain));
    PartyFrame::addQuestTitle(this, 0);
}

void QuestDeckSelectScene::explain()
{
    CharacterBattleLesson::explainTeam(this);
    if (PartyFrame::isSoulChipLesson())
        SoulChipTutorial::mShowMessageZNF(this, bind(this, [this] { overview_->setStartable(true); }));
}

const UserDeckInfo* QuestDeckSelectScene::getCurrentDeckInfo() const
{
    return overview_ ? &overview_->getCurrentDeckInfo() : nullptr;
}

void QuestDeckSelectScene::tell(const std::string& text, const Callback& read)
{
    const Ref<KemoDialog> dialog = KemoDialog::createDialogOK(text);
    dialog->mSetTarget(read);
    dialog->mShowDialog(this);
}

// --- The start

void QuestDeckSelectScene::tapStart()
{
    // Of the player's own teams any may be empty. A quest's team is what the quest wants.
    if (kind_ == Kind::Normal && overview_->getCurrentDeckInfo().members[0].card.userCardId == 0)
        return tell("チームのリーダーユニットが設定されていません。\nチームを編成してください。");
    quest().eventSoulPoker ? mSoulChipBetPopup() : mGotoQuestButtonCallback();
}

void QuestDeckSelectScene::mGotoQuestButtonCallback()
{
    QuestChoice::sUseTicket = false;
    const bool needsTicket = MapPlace::sGetLastPartId() == StagePart::kTicket;
    if (!(needsTicket ? admitsByTicket() : admitsByRegulation())) return;
    SoundManager::getAudio()->playSE(SOUND_SE::kQuestStart);
    gotoQuestScene();
}

bool QuestDeckSelectScene::admitsByTicket()
{
    const auto refuse = [this](const char* why) {
        tell(why, bind(this, &QuestDeckSelectScene::leaveForStageList));
        return false;
    };
    HeaderData& player = HeaderData::getData();
    const int stage = MapPlace::sGetLastContentId();
    switch (HeaderData::judgeTicket(player.getUserQuestTicket(stage))) {
        using enum HeaderData::Ticket;
    case Expired:
        return refuse("クエストチケットの使用期限を過ぎているため、本クエストチケットは使用できません。");
    case TimeIsUp:
        return refuse("クエストチケットの開放時間を過ぎているため、本クエストはプレイできません。");
    case NoneLeft: return refuse("クエストチケットを持っていないため、本クエストはプレイできません。");
    case Spend:
        player.spendQuestTicket(stage);
        QuestChoice::sUseTicket = true;
        break;
    case Open: break;
    }
    return true;
}

void QuestDeckSelectScene::leaveForStageList()
{
    MapPlace::sSetLastPartId(HeaderData::getData().hasQuestTickets() ? StagePart::kTicket
                                                                     : StagePart::kSpecial);
    StageListState::sReplacedSceneFromOtherScene = true;
    Curtain::fall(this, 0.4f, Curtain::kBelowBars,
                  bind(this, [] { ScreenRegister::open("StageListScene"); }));
}

bool QuestDeckSelectScene::admitsByRegulation()
{
    const std::optional<StageMapQuestInfo> listed = QuestChoice::lastQuest();
    if (!listed || !listed->getEventTypeRegulation()) return true;
    const StageUtil::kBattleTypeRegulationResult result = StageUtil::isValidDeckBattleTypeRegulation(
        overview_->getCurrentDeckInfo(), DungeonData::sharedData().getSupporterInfo().card, *listed);
    if (result.isValid()) return true;

    const char* title = listed->isTowerBattle ? "フロアの突入条件を満たしておりません"
                                              : "クエストの突入条件を満たしておりません";
    KemoDialog::createDialogOKWithTitle(StageUtil::regulationMessage(result), title)->mShowDialog(this);
    return false;
}

void QuestDeckSelectScene::gotoQuestScene()
{
    DungeonData::setCurrentDeckIndex(overview_->currentIndex() + 1);
    DungeonData& session = DungeonData::sharedData();
    for (const UserDeckInfo::Member& member : overview_->getCurrentDeckInfo().members)
        session.setCardInfoToDeckData(member.card);
    session.setCardInfoToDeckData(session.getSupporterInfo().card);
    Curtain::fall(this, 0.15f, Curtain::kOverAll,
                  bind(this, &QuestDeckSelectScene::mFadeOutCompletedCallback));
}

void QuestDeckSelectScene::mFadeOutCompletedCallback()
{
    AnyPurposeQuestDatabase::remove(std::to_string(DungeonData::getCurrentQuestID()));
    StoryVisit::mAdvName = StageMapData::getEnabledScenarioSkip() ? "" : StartRules::sceneBefore(quest());
    ScreenRegister::open(StoryVisit::mAdvName.empty() ? "QuestStartScene" : "AdvScene");
}

// --- The foot bar

void QuestDeckSelectScene::mBackButtonCallback()
{
    Curtain::fall(this, 0.2f, Curtain::kBelowBars,
                  bind(this, [] { replaceScene<QuestSupporterSelectScene>(); }));
    PartyFrame::moveBarsOut(this);
}

void QuestDeckSelectScene::mTeamEditButtonCallback()
{
    if (kind_ == Kind::CharacterBattle) personal().update(&UserAction::isCharacterBattleIndexFromQuest, true);
    replaceScene<ToQuestDeckSelectScene>();
    UnitRows::openTeams(kind_);
}

// --- A tower's floor after its teams were edited

/// Teams that have to be loaded anew have changed since the player saw them.
void QuestDeckSelectScene::checkTowerFloor()
{
    const auto index = static_cast<size_t>(UserDeckData::currentIndex(Kind::TowerBattle));
    const UserDeckInfo* team =
        overview_ ? UserDeckData::sharedUserDeckData().getDecksDataByIndex(index) : nullptr;
    if (!team) {
        // With the teams the floors may have changed.
        StageMapData::sSetReloadFlag(true, StagePart::kSpecial);
        Fresh::requestStageMap(*this, StagePart::kSpecial,
                               &QuestDeckSelectScene::didGetQuestSpecialFloorReset);
        personal().update(&UserAction::isTowerBattleIndexFromQuest, false);
    } else if (team->members[0].card.userCardId == 0) {
        backToTower("このフロアにセットされたチームのリーダーユニットが設定されていません。"
                    "チームを編成してください。");
    }
}

void QuestDeckSelectScene::didGetQuestSpecialFloorReset()
{
    UserDeckData::sharedUserDeckData().setUpdateNeeded(false);
    const std::optional<StageMapQuestInfo> floor = QuestChoice::lastQuest();
    if (floor && floor->locked)
        backToTower("このフロアは未解放状態となりました。\nこのフロアをプレイする事はできません。");
}

void QuestDeckSelectScene::backToTower(const std::string& why)
{
    tell(why, bind(this, [] { ScreenRegister::open("QuestTowerBattleScene"); }));
}
