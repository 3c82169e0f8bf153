// The pages of three modes that only have something to tell.

#include "game/core/screen/ScreenRegister.h"
#include "game/core/text/fill.h"
#include "game/ui/bar/BottomNavibarLayer.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/MainFrame.h"
#include "game/ui/layer/put.h"
#include "quest/modes/QuestDescriptionScene.h"
#include "quest/rewards/StageUtil.h"

using namespace engine;

namespace {

/// A panel with a text, and the challenge button below it.
class NoticeScene : public QuestDescriptionScene {
protected:
    using QuestDescriptionScene::QuestDescriptionScene;

    void showNotice(const std::string& panelPicture, const std::string& text)
    {
        constexpr FontDefinition kText{.font = "TT_TelopMin-H",
                                       .size = 12,
                                       .box = {180, 0},
                                       .align = Align::Left,
                                       .vertical = VerticalAlign::Top,
                                       .shadow = kStandardShadow};
        showTitle();
        if (Node* panel = addPanel(panelPicture, {160, 252})) {
            put(panel, KemoLabelTTF::create(text, kText), {16, 106}, Anchor::kLeft);
            addChallengeButton(panel, {160, 31});
        }
        mFadeInEasily();
    }
};

/// Who falls in this quest can't go on as often as they like.
class QuestContinueLimitStageScene : public NoticeScene {
public:
    QuestContinueLimitStageScene() : NoticeScene("continue_limit_stage") {}

private:
    void mShow() override
    {
        showNotice(fill("qst_stage_continue_limit_bg_%04d.png", {quest_.descriptionBgId}), quest_.context);
    }
};

/// Obstacles stand on the field.
class QuestGimmickStageScene : public NoticeScene {
public:
    QuestGimmickStageScene() : NoticeScene("gimmick_stage") {}

private:
    void mShow() override
    {
        showNotice(fill("qst_stage_gimmick_bg_%04d.png", {quest_.descriptionBgId}), quest_.context);
    }
};

/// Each round works a skill on everybody. The quests that only some units may enter share the page.
class QuestRoundSkillStageScene : public NoticeScene {
public:
    QuestRoundSkillStageScene() : NoticeScene("round_skill_stage") {}

private:
    void mShow() override
    {
        if (quest_.getEventTypeRegulation()) {
            MainFrame::foot(this)->showMarquee("common", "regulation_stage");
            return showNotice("qst_stage_regulation_bg.png",
                              quest_.context.empty() ? StageUtil::createQuestRegulationExplanation(quest_)
                                                     : quest_.context);
        }
        showNotice(quest_.descriptionBgId
                       ? fill("qst_stage_round_skill_bg_%03d.png", {quest_.descriptionBgId})
                       : "qst_stage_round_skill_bg.png",
                   quest_.context);
    }
};

const RegisteredScreen<QuestContinueLimitStageScene> continueLimit("QuestContinueLimitStageScene");
const RegisteredScreen<QuestGimmickStageScene> gimmick("QuestGimmickStageScene");
const RegisteredScreen<QuestRoundSkillStageScene> roundSkill("QuestRoundSkillStageScene");

} // namespace
