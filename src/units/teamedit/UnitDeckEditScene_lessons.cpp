// The guide explains a character battle's team: shortly to who opens it for the first time, at length on the
// way to the first such battle.

#include "units/teamedit/UnitDeckEditScene.h"

#include "battle/store/DungeonData.h"
#include "engine/director/view.h"
#include "game/core/config/LiteralReader.h"
#include "game/core/handover/Lessons.h"
#include "game/core/records/PersonalDatabase.h"
#include "game/core/text/fill.h"
#include "game/ui/layer/put.h"
#include "game/ui/tutorial/Guide.h"
#include "game/ui/tutorial/PointerSquare.h"

using namespace engine;
using Lesson = Lessons::UnitDeckEdit;

namespace {

/// What a step points at: the middle of the frame, and its size as the frame's factors.
struct Target {
    Point place;
    float width, height;
};
constexpr Target kBar{{161, 421}, 2.35f, 0.19f};
constexpr Target kLocks{{161, 388}, 2.5f, 0.25f};
constexpr Target kAbilities{{161, 226}, 2.4f, 0.55f};
constexpr Target kFreePlace{{197, 298}, 0.6f, 1.72f};
constexpr Target kBackButton{{30, 85}, 0.4f, 0.4f};

/// The message is a number in the lesson's texts; its box stands at the height.
Guide::Step step(int message, const Target& target, float height)
{
    static const LiteralReader texts = LiteralReader::create("chara_battle_tutorial");
    return {{.text = texts.getString(fill("message%02d", {message})),
             .place = {View::kCentre.x, height},
             .entrance = Guide::Entrance::None,
             .anchor = Anchor::kFoot},
            [target](Node* page) {
                put(page, PointerSquare::create(target.width, target.height), target.place);
            }};
}

void show(Node* screen, std::vector<Guide::Step> steps, const Callback& ended = {})
{
    steps.front().message.entrance = Guide::Entrance::Grow;
    Guide::show(screen, std::move(steps), ended);
}

} // namespace

void UnitDeckEditScene::createCharacterBattleTutorialView()
{
    if (kind_ != Kind::CharacterBattle) return;
    if (Lesson::sRequestQuestEditTutorial) {
        if (!isQuestLesson_ || DungeonData::sharedData().getQuestCleared()) return;
        Lesson::sRequestQuestEditTutorial = false;
        startQuestEditTutorial();
    } else if (PersonalDatabase::getInstance()->userAction().isFirstCharacterBattleDeckEdit) {
        startEditTutorial();
    }
}

void UnitDeckEditScene::startEditTutorial()
{
    constexpr float kHeight = 70;
    show(this, {step(1, kBar, kHeight), step(2, kBar, kHeight)},
         bind(this, &UnitDeckEditScene::callbackFinishCharacterBattleEdit));
}

/// It ends at the way back to the quest.
void UnitDeckEditScene::startQuestEditTutorial()
{
    constexpr float kHeight = 20, kOverBackButton = 300;
    show(this, {step(3, kBar, kHeight), step(4, kBar, kHeight), step(5, kLocks, kHeight),
                step(6, kLocks, kHeight), step(7, kFreePlace, kHeight), step(8, kAbilities, kHeight),
                step(9, kAbilities, kHeight), step(10, kBackButton, kOverBackButton)});
}

void UnitDeckEditScene::callbackFinishCharacterBattleEdit()
{
    PersonalDatabase::getInstance()->update(&UserAction::isFirstCharacterBattleDeckEdit, false);
    replaceScene<UnitDeckEditScene>();
}
