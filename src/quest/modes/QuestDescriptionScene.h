#pragma once

#include "game/core/net/HttpJsonloaderDelegate.h"
#include "game/core/screen/GXScene.h"
#include "game/ui/button/MenuItemSpriteButton.h"
#include "quest/map/StageMapInfo.h"
#include "quest/select/QuestGate.h"

#include <string>
#include <string_view>

/// The page of a quest with rules of its own. It stands between the list of quests and the choice of the
/// supporter, says what is special, and leads on with its challenge button.
///
/// Each mode has a page that derives from this one. It gives the name of its line of advice, and draws what
/// is its own:
///
///     class QuestGimmickStageScene : public QuestDescriptionScene {
///     public:
///         QuestGimmickStageScene() : QuestDescriptionScene("gimmick_stage") {}
///
///     private:
///         void mShow() override
///         {
///             showTitle();                                             // the ground, and the quest's name
///             Node* panel = addPanel("qst_stage_gimmick_bg_0007.png", {160, 252});
///             put(panel, KemoLabelTTF::create(quest_.context, kText), {16, 106}, Anchor::kLeft);
///             addChallengeButton(panel, {160, 31});
///             mFadeInEasily();
///         }
///     };
///     const RegisteredScreen<QuestGimmickStageScene> registered("QuestGimmickStageScene");
///
/// The rest is done here: header, footer and foot bar, stamina and unit box, and the ways out. A page keeps
/// no lock or flag, because popups, requests and fades take its input.
///
/// To know:
/// - `QuestEntry` opens the page, and `QuestSupporterSelectScene::screenBefore` leads back to it: a new mode
///   has a line in both.
/// - What the quest's file says is in `quest_` before `mShow` begins. What the battle and the result need of
///   it, the page hands to `DungeonData` there.
/// - A page that asks the server before it can be drawn overrides `initScene` and calls
///   `initSetGlobalFlame`, `mGetStageMapQuestInfo` and `mShow` itself. Its answers come to its own functions:
///   `ask(Method::kGet, "/decks", &QuestTowerBattleScene::storeDecksData)`.
class QuestDescriptionScene : public gorvanBase::GXScene<QuestDescriptionScene>,
                              public HttpJsonloaderDelegate<QuestDescriptionScene> {
public:
    /// Builds the frame, looks the quest up, and shows the page.
    void initScene() override;

protected:
    /// `advice` is a text of "navigation_text_common.json".
    explicit QuestDescriptionScene(std::string_view advice) : advice_(advice) {}

    /// Draws the page, and ends with `mFadeInEasily`.
    virtual void mShow() = 0;

    // --- Its pieces

    void initSetGlobalFlame();
    /// Takes the chosen quest out of the stage map, with what its file says.
    void mGetStageMapQuestInfo();
    /// The ground that the special quests share, and the quest's name.
    void showTitle();
    void addTitle(engine::Node* parent);
    /// Slides in. Null when there is no such picture.
    engine::Node* addPanel(const std::string& picture, engine::Point middle);
    /// Gives the button, which may be scaled or switched off.
    MenuItemSpriteButton* addButton(engine::Node* parent, const char* picture, engine::Point place,
                                    const engine::Callback& tapped);
    void addChallengeButton(engine::Node* parent, engine::Point place);
    /// What every quest with borders has on its panel: the challenge, the list of the rewards, and the
    /// picture that helps.
    void addBorderButtons(engine::Node* panel, const engine::Callback& showRewards, const char* help);
    /// The page comes out of the dark, and takes no touch until then.
    void mFadeInEasily();

    // --- The ways out

    /// On to the supporters, when the player has the stamina and room for more units.
    void mGotoSupporterSelectScene();
    void mReturnToQuestSelectScene();
    /// The page has gone dark on the way back.
    virtual void mFadeOutCompletedCallback_QUESTSELECTSCENE();
    /// What all of them do first.
    void mFadeOutEasily(const engine::Callback& faded);

    StageMapQuestInfo quest_;

private:
    std::string advice_;
    engine::Ref<QuestGate> gate_;
};
