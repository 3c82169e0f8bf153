// The lesson on teams, which comes before the player edits one for the first time. It is only read.

#include "tutorial/UnitTutorialScene.h"

#include "engine/director/view.h"
#include "game/core/config/LiteralReader.h"
#include "game/core/records/PersonalDatabase.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/text/fill.h"
#include "game/ui/layer/put.h"
#include "game/ui/tutorial/Guide.h"
#include "game/ui/tutorial/PointerSquare.h"
#include "units/team/UserDeck.h"
#include "units/teamedit/UnitDeckButtonsLayer.h"
#include "units/teamedit/UnitDeckOverviewLayer.h"

using namespace engine;

namespace {

/// What is pointed at, by the middle of the frame and its factors.
struct Target {
    Point place;
    float width = 0, height = 0;
};
constexpr Target kNothing{}, kFirstThree{{123, 337}, 1.8f, 1}, kLast{{271, 337}, 0.6f, 1},
    kLeader{{50, 337}, 0.6f, 1}, kLeaderSkill{{View::kCentre.x, 178}, 2.5f, 0.4f},
    kLinkSkill{{View::kCentre.x, 135}, 2.5f, 0.4f};

struct Step {
    int message; ///< in the lesson's texts
    const Target& target;
    float height = 70; ///< of the box's foot
};
constexpr Step kSteps[] = {
    {201, kNothing},        {202, kNothing},        {203, kFirstThree},      {204, kLast},
    {205, kLast},           {206, kLeader},         {207, kLeaderSkill, 20}, {208, kLeaderSkill, 20},
    {209, kLinkSkill, 300}, {210, kNothing, 300},
};

std::vector<Guide::Step> createSteps()
{
    const LiteralReader texts = LiteralReader::create("unit_tutorial");
    std::vector<Guide::Step> steps;
    for (const Step& step : kSteps)
        steps.push_back({{.text = texts.getString(fill("message%04d", {step.message})),
                          .place = {View::kCentre.x, step.height},
                          .entrance = steps.empty() ? Guide::Entrance::Grow : Guide::Entrance::None,
                          .anchor = Anchor::kFoot},
                         [&target = step.target](Node* page) {
                             if (target.width > 0)
                                 put(page, PointerSquare::create(target.width, target.height), target.place);
                         }});
    return steps;
}

} // namespace

void UnitTutorialScene::startDeckTutorial()
{
    const UserDeckInfo* team = UserDeckData::sharedUserDeckData().getDecksDataByIndex(0);
    const Ref<UnitDeckButtonsLayer> bar = make<UnitDeckButtonsLayer>(UserDeckData::Kind::Normal);
    bar->showTitleMenu({}, {});
    bar->showDeckName(fill("1/%d", {UserDeckData::sharedUserDeckData().getDeckDataAll().size()}));
    bar->showTeamName("チーム1");
    if (team) bar->showCost(UserDeck(*team).costText(UserDeckData::Kind::Normal, UserDeckData::getMaxCost()));
    addChild(bar);
    showFoot(Sprite::createOrEmpty("unit_deck_menu_bt_off.png"));
    addChild(make<UnitDeckOverviewLayer>(team ? *team : UserDeckInfo(),
                                         UnitDeckOverviewLayer::Looks{.needsDeckChangeButton = false},
                                         UnitDeckOverviewLayer::Taps()));
    Guide::show(this, createSteps(), bind(this, [] {
                    PersonalDatabase::getInstance()->update(&UserAction::isFirstDeckEdit, false);
                    ScreenRegister::open("UnitDeckEditScene");
                }));
}
