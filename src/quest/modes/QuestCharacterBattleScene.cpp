/*
 * Builds the page of a character battle and, on an uncleared tutorial quest, leads the player
 * through a lesson in two steps. mShow blocks the quest button and has the guide point at the team
 * button; mTeamChangeCallBack notes the visit to the team and pushes its screen; when the player
 * comes back, onEnter moves the guide on to the quest button. The steps share isLesson_ and
 * hasSeenTeam_, which last because this scene stays alive beneath the pushed one.
 */
#include "battle/store/DungeonData.h"
#include "game/core/handover/Lessons.h"
#include "game/core/records/PersonalDatabase.h"
#include "game/core/records/UserDeckData.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/text/fill.h"
#include "game/ui/animation/UIAnimation.h"
#include "game/ui/bar/BottomNavibarLayer.h"
#include "game/ui/layer/MainFrame.h"
#include "game/ui/layer/put.h"
#include "game/ui/tutorial/Guide.h"
#include "game/ui/tutorial/PointerSquare.h"
#include "quest/map/StageMapData.h"
#include "quest/modes/QuestDescriptionScene.h"
#include "quest/modes/RewardTexts.h"

using namespace engine;

namespace {

// The background's number is padded to four digits and the rank follows as text: 12 and "x" would
// give "qst_stage_charabattle_bg_0012_x.png".
constexpr const char* kImageBase = "qst_stage_charabattle_bg_%04d_%s.png";
constexpr const char* kImageClear = "qst_get02.png";
constexpr const char* kImageTeamButton = "qst_deck.png";
constexpr const char* kImageQuestButton = "qst_btn_challenge02.png";
constexpr const char* kImageQuestLockedButton = "qst_btn_challenge02_off.png";

constexpr Point kPosBase{160, 252}, kPosQuestButton{160, 110};
// On the panel
constexpr Point kPosClear{100, 141}, kPosRewardsText{15, 125}, kPosTeambutton{30, 18};

Guide::Step explain(const char* text, Guide::Entrance entrance)
{
    constexpr Point kBelowBothButtons{160, 48};
    return {{.text = text, .place = kBelowBothButtons, .entrance = entrance}};
}

/// What doesn't answer during the lesson is dark.
void setAnswering(Node* part, bool answers)
{
    // Changes colours only. Whether a button takes taps is set apart with setEnabled, so the two
    // calls have to go together.
    engine::visit(part, [&](Node* each) { each->setColour(answers ? kWhite : FooterView::kMasked); });
}

/// The page of a character battle, which is fought by a team that the game has prepared. Before the first one
/// the guide sends the player to look at that team.
class QuestCharacterBattleScene : public QuestDescriptionScene {
public:
    QuestCharacterBattleScene() : QuestDescriptionScene("character_battle") {}

    void onEnter() override
    {
        // The flag is cleared as it's read, so the second step comes once for each return from the
        // team. On the first entry it's still false; when it's true, mShow has long made the quest
        // button that the step needs.
        if (std::exchange(hasSeenTeam_, false)) explainQuestButton();
        QuestDescriptionScene::onEnter();
    }

private:
    void mShow() override
    {
        showTitle();
        DungeonData::sharedData().setCharacterClearRewards(quest_.characterBattleRewards);
        if (Node* panel =
                addPanel(fill(kImageBase, {quest_.descriptionBgId, quest_.characterBattleRank}), kPosBase)) {
            RewardTexts::addColumn(panel, quest_.characterBattleRewards, kPosRewardsText);
            if (quest_.cleared) put(panel, kImageClear, kPosClear, Anchor::kUpperLeft);
            teamButton_ = addButton(panel, kImageTeamButton, kPosTeambutton,
                                    bind(this, &QuestCharacterBattleScene::mTeamChangeCallBack));
            teamButton_->setAnchor(Anchor::kLowerLeft);
        }
        questButton_ = addButton(this, quest_.locked ? kImageQuestLockedButton : kImageQuestButton,
                                 kPosQuestButton, bind(this, [this] { mGotoSupporterSelectScene(); }));
        questButton_->setEnabled(!quest_.locked);
        UIAnimation::sliding(questButton_, 0.45f);

        // Once the quest is cleared the lesson no longer comes, and the page behaves like that of
        // other character battles.
        if (!quest_.cleared && StageMapData::isCharaBattleTutorialQuest(quest_.questId)) {
            isLesson_ = true;
            // Keeps the battle out of reach until the team has been seen; explainQuestButton turns
            // the button on again.
            questButton_->setEnabled(false);
            setAnswering(questButton_, false);
            // The foot is there already, since initScene adds the bars before it calls mShow.
            MainFrame::foot(this)->setBackButtonEnable(false);
            engine::visit(MainFrame::foot(this), [](Node* part) {
                if (as<MenuItemSpriteButton>(part)) setAnswering(part, false);
            });
            // The pointer has a fixed place, so it waits a little longer than the 0.45 given to
            // the sliding button and panel.
            after<&QuestCharacterBattleScene::explainTeamButton>(0.6f);
        }
        mFadeInEasily();
    }

    void mTeamChangeCallBack()
    {
        // Opening a screen passes on only its name and the way to change, so what the team's
        // screen has to know is put into shared state first.
        UserDeckData::sharedUserDeckData().kind = UserDeckData::Kind::CharacterBattle;
        PersonalDatabase::getInstance()->update(&UserAction::isCharacterBattleIndexFromQuest, true);
        // Outside the lesson both flags become false, and coming back changes nothing on this
        // page.
        hasSeenTeam_ = Lessons::UnitDeckEdit::sRequestQuestEditTutorial = isLesson_;
        // Push keeps this scene below the new one; replacing it would lose hasSeenTeam_ and with
        // it the lesson's second step.
        ScreenRegister::open("UnitDeckEditScene", ScreenChange::Push);
    }

    // --- The lesson

    /// Until the player has done it, also when the guide has said all.
    void pointAt(Point place, float width, float height)
    {
        constexpr int kSquareTag = 25;
        // One tag serves both steps, so the pointer at the team button goes before the one at the
        // quest button comes.
        removeChild(kSquareTag);
        put(this, PointerSquare::create(width, height), place, Anchor::kCentre, 28, kSquareTag);
    }

    void explainTeamButton()
    {
        pointAt({83, 160}, 1, 0.4f);
        Guide::show(this,
                    {explain("キャラクターバトルでは\n用意されたチームと\n自分のアビリティで戦ってくれ！",
                             Guide::Entrance::Slide),
                     explain("まずはチームを確認するぜ！", Guide::Entrance::None)});
    }

    void explainQuestButton()
    {
        // The two buttons change roles here: the team's goes dark and stops answering, and the
        // quest's takes over. The foot isn't touched and stays as mShow left it.
        pointAt(kPosQuestButton, 1.4f, 0.4f);
        if (teamButton_) {
            teamButton_->setEnabled(false);
            setAnswering(teamButton_, false);
        }
        questButton_->setEnabled(true);
        setAnswering(questButton_, true);
        Guide::show(this, {explain("準備したチームで\nクエストに挑め！", Guide::Entrance::Slide)});
    }

    // Set by mShow and not reset while the page lives; it decides whether a visit to the team
    // counts as a step.
    bool isLesson_ = false;
    bool hasSeenTeam_ = false; ///< in the lesson: the player comes back from the team
    // Below the panel and the page
    MenuItemSpriteButton* teamButton_ = nullptr; ///< null without a panel
    MenuItemSpriteButton* questButton_ = nullptr;
};

const RegisteredScreen<QuestCharacterBattleScene> registered("QuestCharacterBattleScene");

} // namespace
