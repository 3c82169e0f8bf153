#include "battle/store/DungeonData.h"
#include "engine/director/view.h"
#include "game/core/handover/TeamVisit.h"
#include "game/core/records/PersonalDatabase.h"
#include "game/core/records/UserDeckData.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/text/fill.h"
#include "game/ui/animation/UIAnimation.h"
#include "game/ui/bar/BottomNavibarLayer.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/dialog/CommonPopupLayer.h"
#include "game/ui/dialog/KemoDialog.h"
#include "game/ui/help/HelpImageLayer.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/MainFrame.h"
#include "game/ui/layer/put.h"
#include "quest/map/FreshStageMap.h"
#include "quest/map/MapPlace.h"
#include "quest/map/QuestBackground.h"
#include "quest/map/QuestChoice.h"
#include "quest/map/StageListState.h"
#include "quest/map/StageMapData.h"
#include "quest/modes/QuestDescriptionScene.h"
#include "quest/modes/RequiemRoadAreaResetPopupLayer.h"
#include "quest/modes/TowerPanel.h"
#include "quest/rewards/StageUtil.h"

using namespace engine;
using Kind = UserDeckData::Kind;

namespace {

constexpr const char* kStrResetTowerTitle = "全フロアリセット";
constexpr const char* kStrResetTowerMsg =
    "全フロアリセットすると、\n全てのフロアのユニットのロックは解除され、\n"
    "フロア1からやり直しになりますがよろしいですか？\n"
    "※獲得済の報酬はリセットされません。";
constexpr const char* kStrResetAreaTitle = "エリア移動";
constexpr const char* kStrResetNoCount =
    "すでにエリア移動済みです。\n毎週土曜日4:00にリセット状態が戻ります。";
constexpr const char* kStrNoLeaderUnit =
    "この%sにセットされたチームのリーダーユニットが設定されていません。チームを編成してください。";
constexpr const char* kStrTooCostly =
    "この%sにセットされたチームのコストが上限を超えています。チームを編成してください。";
constexpr const char* kApiRequiemTowerReset = "/user_requiem_tower_battle_progresses/reset";
constexpr const char* kApiRequiemTowerResetConfirm = "/user_requiem_tower_battle_progresses/reset_confirm";

constexpr const char* kImageChallengeButton = "qst_btn_challenge02.png";
constexpr const char* kImageUnopenedButton = "qst_btn_challenge02_off.png";
constexpr const char* kImageChallengeGrayButton = "qst_btn_challenge03.png";

constexpr Point kPosBase{160, 252}, kPosQuestButton{160, 100};

PersonalDatabase& personal()
{
    return *PersonalDatabase::getInstance();
}

/// The page of a tower's floor. Each floor has a team of its own, in the order of the floors; the requiem
/// tower, which is climbed area by area, has one for all.
class QuestTowerBattleScene : public QuestDescriptionScene {
public:
    QuestTowerBattleScene() : QuestDescriptionScene("") {} // its foot bar is lower, without advice

    void initScene() override
    {
        personal().update(&UserAction::isTowerBattleIndexFromQuest, false);
        initSetGlobalFlame();
        MainFrame::foot(this)->downMarquee();
        // What the requiem tower has to show depends on where the player stands in it.
        if (climb()) return reload();
        showFloor();
        Fresh::requestStageMap(*this, StagePart::kSpecial, &QuestTowerBattleScene::askForTeams);
    }

    /// The player may come back from the teams, where floors can be given up. Until the floor is known again,
    /// only the background is there.
    void onEnter() override
    {
        if (personal().userAction().isTowerBattleIndexFromQuest) {
            personal().update(&UserAction::isTowerBattleIndexFromQuest, false);
            if (view_) view_->removeAllChildren();
            reload();
        }
        QuestDescriptionScene::onEnter();
    }

private:
    /// Null in a tower of floors.
    static const RequiemTowerBattle* climb()
    {
        return StageMapData::sharedData().getRequiemTowerBattle(MapPlace::sGetLastContentId());
    }

    // --- Loading

    void reload()
    {
        hasTeams_ = false;
        if (climb())
            Fresh::requestSpecialStage(*this, MapPlace::sGetLastContentId(),
                                       &QuestTowerBattleScene::didReload);
        else
            Fresh::requestStageMap(*this, StagePart::kSpecial, &QuestTowerBattleScene::didReload);
    }

    void didReload()
    {
        if (QuestChoice::lastQuest()) showFloor();
        askForTeams();
    }

    void askForTeams()
    {
        if (!QuestChoice::lastQuest()) return mGotoFloor();       // the tower has closed: the list says so
        UserDeckData::sharedUserDeckData().setUpdateNeeded(true); // those kept may be of another tower
        Fresh::teams(*this, &QuestTowerBattleScene::storeDecksData, Kind::TowerBattle, quest_.stageId);
    }

    void storeDecksData()
    {
        hasTeams_ = UserDeckData::sharedUserDeckData().storedKind() == Kind::TowerBattle;
        chooseTeam();
    }

    void chooseTeam()
    {
        const int floor = DungeonData::sharedData().getTowerBattleFloorNumber();
        if (floor > 0) UserDeckData::setCurrentIndex(UserDeckData::Kind::TowerBattle, floor - 1);
        TeamVisit::sSelectTowerBattleStageId = quest_.stageId;
    }

    // --- Showing

    void showFloor()
    {
        mGetStageMapQuestInfo();
        handOverRewards();
        if (view_) {
            view_->removeAllChildren();
            return mShow();
        }
        showBackground();
        view_ = put(this, Node::create(), {}, Anchor::kLowerLeft);
        mShow();
        mFadeInEasily();
    }

    /// The battle's result and the list of quests announce them.
    void handOverRewards()
    {
        DungeonData::Rewards clear, challenge;
        if (quest_.clearedCount == 0) {
            clear = quest_.floorClearRewards;
            if (TowerPanel::isTopFloor(quest_, climb()) && !quest_.stageClearReward.contentType.empty())
                clear.push_back(towerClearReward());
            if (!quest_.challengeRewardReceived) challenge = quest_.floorChallengeRewards;
        }
        DungeonData& session = DungeonData::sharedData();
        session.setTowerClearRewards(clear);
        session.setFloorChallengeRewards(challenge);
        session.setQuestChallenged(quest_.challengeRewardReceived);
    }

    RewardInfo towerClearReward() const
    {
        const StageClearRewardInfo& reward = quest_.stageClearReward;
        return {.contentId = reward.contentId,
                .contentType = reward.contentType,
                .number = reward.number,
                .rarity = reward.rarity,
                .text = TowerPanel::textOf(reward)};
    }

    void showBackground()
    {
        const bool isTechnical = quest_.getEventTypeRegulation();
        addChild(BackgroundLayer::create(climb()       ? QuestBackground::kSpecial
                                         : isTechnical ? QuestBackground::kTechnicalTower
                                                       : QuestBackground::kTower,
                                         climb() ? QuestBackground::kScale : 1, 0));
    }

    void mShow() override
    {
        const RequiemTowerBattle* climb = this->climb();
        const bool isTechnical = quest_.getEventTypeRegulation();
        addTitle(view_);

        const Ref<Node> panel =
            TowerPanel::create(quest_, climb,
                               {bind(this, &QuestTowerBattleScene::mTeamChangeCallBack),
                                climb ? bind(this, &QuestTowerBattleScene::requestRequiemTowerResettable)
                                      : bind(this, &QuestTowerBattleScene::mResetConfirmationScene),
                                bind(this, &QuestTowerBattleScene::mHelpShowScene)});
        put(view_, panel, kPosBase + Point{0, climb || isTechnical ? 5.0f : 0.0f});
        UIAnimation::sliding(panel, 0.45f);
        if (climb)
            showChallengeButton(quest_.notContinue, kImageChallengeGrayButton);
        else
            showChallengeButton(quest_.locked, kImageUnopenedButton);
    }

    void showChallengeButton(bool isGray, const char* grayImage)
    {
        const Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create();
        put(menu,
            MenuItemSpriteButton::create(isGray ? grayImage : kImageChallengeButton,
                                         bind(this, &QuestTowerBattleScene::tapChallenge)),
            kPosQuestButton, Anchor::kFoot);
        menu->setEnabled(!isGray);
        view_->addChild(menu);
        UIAnimation::sliding(menu, 0.45f);
    }

    // --- Into the battle

    void tapChallenge()
    {
        const int index = climb() ? 0 : DungeonData::sharedData().getTowerBattleFloorNumber() - 1;
        const UserDeckInfo* team =
            hasTeams_ && index >= 0
                ? UserDeckData::sharedUserDeckData().getDecksDataByIndex(static_cast<size_t>(index))
                : nullptr;
        if (!team) return;
        if (team->members[0].card.userCardId == 0)
            return tell(fill(kStrNoLeaderUnit, {climb() ? "エリア" : "フロア"}));
        // Its members' slots may have risen since it was formed. An answer may have left out the limit.
        if (const int32_t limit = UserDeckData::getMaxCost(); limit > 0 && team->totalCost > limit)
            return tell(fill(kStrTooCostly, {climb() ? "エリア" : "フロア"}));

        // Who comes along is chosen next, and checked with the team.
        const StageUtil::kBattleTypeRegulationResult result =
            StageUtil::isValidDeckBattleTypeRegulation(*team, {}, quest_);
        if (quest_.getEventTypeRegulation() && !result.isValid()) {
            KemoDialog::createDialogOKWithTitle(StageUtil::regulationMessage(result),
                                                "フロアの突入条件を満たしておりません")
                ->mShowDialog(this);
            return;
        }
        mGotoSupporterSelectScene();
    }

    void mTeamChangeCallBack()
    {
        UserDeckData::sharedUserDeckData().kind = Kind::TowerBattle;
        personal().update(&UserAction::isTowerBattleIndexFromQuest, true);
        chooseTeam();
        ScreenRegister::open("UnitDeckEditScene", ScreenChange::Push);
    }

    void mHelpShowScene()
    {
        HelpImageLayer::create(climb() ? HelpImageLayer::kRequiemTowerBattle : HelpImageLayer::kTowerBattle)
            ->showHelp(this);
    }

    // --- Back to the first floor

    void mResetConfirmationScene()
    {
        confirm(kStrResetTowerMsg, kStrResetTowerTitle, &QuestTowerBattleScene::mResetTowerScene);
    }

    void mResetTowerScene()
    {
        const UserDeckInfo* first = UserDeckData::sharedUserDeckData().getDecksDataByIndex(0);
        if (!hasTeams_ || !first) return;
        ask(Method::kPut, fill("/decks/%d/unlock", {first->deckId}), &QuestTowerBattleScene::didReset);
    }

    void didReset()
    {
        StageMapData::sSetReloadFlag(true, StagePart::kSpecial);
        if (auto* areas = child<CommonPopupLayer>(CommonPopupLayer::kPlace)) areas->scaleClose();
        tell("リセットしました",
             bind(this, [this] { mFadeOutEasily(bind(this, &QuestTowerBattleScene::mGotoFloor)); }));
    }

    void mGotoFloor()
    {
        if (climb()) StageMapData::sharedData().setStatus(StageMapData::kNotLoaded);
        ScreenRegister::open("QuestSelectScene");
    }

    // --- Back to an earlier area

    void requestRequiemTowerResettable()
    {
        ask(Method::kPost, kApiRequiemTowerResetConfirm, {{"stage_id", quest_.stageId}},
            &QuestTowerBattleScene::showAreas);
    }

    void showAreas(JSON::Value answer)
    {
        const RequiemTowerBattle* climb = this->climb();
        if (!climb) return;
        if (JSON::getInteger64(answer, "remaining_reset_count") <= 0) return tell(kStrResetNoCount);
        RequiemRoadAreaResetPopupLayer::show(this, climb->currentFloor, climb->floorIntervalArchive,
                                             [this](int area) { requimeRoadResetAreaDialogCallback(area); });
    }

    void requimeRoadResetAreaDialogCallback(int area)
    {
        const Ref<KemoDialog> dialog = createRequiemDialog(area);
        dialog->mSetTarget(this, [this, area](KemoDialog* answered) {
            if (answered->result() == KemoDialog::kYes) resetRequiemTowerScene(area);
        });
        dialog->mShowDialog(this);
    }

    static Ref<KemoDialog> createRequiemDialog(int area)
    {
        constexpr Colour kOrange{251, 150, 0};
        const Ref<Node> lines = Node::create();
        Point place{50, View::kCentre.y + 30};
        const auto write = [&](const std::string& text, Colour colour) {
            return put(lines,
                       KemoLabelTTF::create(text, {.font = "TT_NewCezanne-M",
                                                   .size = 11,
                                                   .align = Align::Left,
                                                   .colour = colour,
                                                   .shadow = kStandardShadow}),
                       place, Anchor::kLowerLeft);
        };
        const Node* name = write(fill("エリア%d", {area}), kOrange);
        const float lineHeight = name->contentSize().height;
        place.x += name->contentSize().width;
        write("まで戻しますが、よろしいですか？", kWhite);
        place.x = 50;
        for (const char* note : {"週に１度、戻すことができます", "獲得した報酬はリセットされません"}) {
            place.y -= lineHeight;
            write(note, kOrange);
        }
        return KemoDialog::createDialogMessage(kStrResetAreaTitle, "", "cmn_btn_yes.png", "cmn_btn_no.png",
                                               lines, 200);
    }

    void resetRequiemTowerScene(int area)
    {
        ask(Method::kPost, kApiRequiemTowerReset, {{"stage_id", quest_.stageId}, {"reset_floor", area}},
            &QuestTowerBattleScene::didReset);
    }

    // --- Leaving

    /// The requiem tower has no list of floors.
    void mFadeOutCompletedCallback_QUESTSELECTSCENE() override
    {
        if (!climb()) return QuestDescriptionScene::mFadeOutCompletedCallback_QUESTSELECTSCENE();
        StageListState::sReplacedSceneFromOtherScene = true;
        ScreenRegister::open("StageListScene");
    }

    void tell(const std::string& text, const Callback& read = {})
    {
        const Ref<KemoDialog> dialog = KemoDialog::createDialogOK(text);
        dialog->mSetTarget(read);
        dialog->mShowDialog(this);
    }

    Node* view_ = nullptr;  // child; everything but the bars and the background
    bool hasTeams_ = false; ///< the tower's have come
};

const RegisteredScreen<QuestTowerBattleScene> registered("QuestTowerBattleScene");

} // namespace
