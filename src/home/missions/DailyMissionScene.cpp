#include "home/missions/DailyMissionScene.h"

#include "engine/director/view.h"
#include "framework/core/util/Random.h"
#include "framework/ui/CXToast.h"
#include "game/core/handover/HomeState.h"
#include "game/core/records/PersonalDatabase.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/text/fill.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/help/HelpDetailScene.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/MainFrame.h"
#include "game/ui/layer/put.h"
#include "home/missions/TarotCard.h"

using namespace engine;

namespace {

const RegisteredScreen<DailyMissionScene> registered("DailyMissionScene");

constexpr Point kMiddle = View::kCentre;
constexpr float kReceiveY = kMiddle.y - 160;

/// What the fortune teller says, and how she looks then.
struct Line {
    std::string picture, text;
};

std::vector<Line> readLines()
{
    std::vector<Line> lines;
    const auto file = JSON::parseFile("literals_daily_mission.json");
    for (int n = 1; file; ++n) {
        const JSON::Value line = file->getRoot().getValue(fill("line_%03d", {n}).c_str());
        if (line.getLength() == 0) break;
        const Line read{JSON::getString(line.getValue(0)), JSON::getString(line.getValue(1))};
        if (!read.text.empty()) lines.push_back(read);
    }
    return lines;
}

} // namespace

void DailyMissionScene::initScene()
{
    MainFrame::build(this, BG_IMAGE::kMyPage, FooterView::kNone);
    setHearsBackKey(true);
    ask(Method::kGet, "/user_tarot_card_missions", &DailyMissionScene::showContents);
}

bool DailyMissionScene::backKey()
{
    goHome();
    return true;
}

void DailyMissionScene::goHome()
{
    ScreenRegister::open("MyPageScene", ScreenChange::Top);
}

void DailyMissionScene::httpRefusedCallback(const Refusal& refusal)
{
    constexpr int32_t kTooLate = 27000;
    refusal.tell(this,
                 {{kTooLate, "受け取り期間が過ぎています。\n\n[code] %d"},
                  {Refusal::kOtherCodes, "予期せぬエラーが発生しました。"}},
                 bind(this, [] { goHome(); }));
}

/// On the first visit of a day all cards lie upright. A reward that home has told of is seen at once.
void DailyMissionScene::showContents(JSON::Value answer)
{
    day_ = DailyMissions::read(answer);
    if (HomeState::sIsHitDailyMissionAPI)
        day_.restore(PersonalDatabase::getInstance()->userAction().dailyMissionCards);
    day_.turnRewardsUp();
    storeCards();
    showHelp();
    if (day_.entries.empty()) return;
    showCharacter();
    showTarotCards();
    showTimeLimit();
    showReceive();
}

void DailyMissionScene::storeCards()
{
    PersonalDatabase::getInstance()->update(&UserAction::dailyMissionCards, day_.cards);
}

// --- What there is to see

void DailyMissionScene::showCharacter()
{
    constexpr FontDefinition kText{.font = "TT_TelopMin-B", .size = 13};
    const std::vector<Line> lines = readLines();
    if (lines.empty()) return;
    const Line& line =
        HomeState::sIsHitDailyMissionAPI
            ? lines[static_cast<size_t>(gorvanBase::Random::between(0, static_cast<int>(lines.size()) - 1))]
            : lines.front();
    put(this, line.picture, kMiddle, Anchor::kCentre, 3);
    put(this, KemoLabelTTF::create(line.text, kText), kMiddle + Point{73, 105}, Anchor::kCentre, 4);
}

void DailyMissionScene::showTarotCards()
{
    const Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create();
    float x = -106;
    for (const DailyMissionCard& card : day_.cards) {
        const Point place = kMiddle + Point{x, -80};
        x += 106;
        if (!day_.find(card)) continue;
        const Ref<Sprite> picture = createTarotCard(card);
        const Ref<Node> face = Node::create(); // a button turns round with its picture
        face->setContentSize(picture->contentSize());
        put(face, picture, middleOf(face));
        put(menu, MenuItemSpriteButton::create(face, bind(this, [this, card] { createPopup(card); })), place)
            ->setScale(0.86f);
    }
    removeChild(kCardsTag);
    addChild(menu, 7, kCardsTag);
}

void DailyMissionScene::showTimeLimit()
{
    constexpr FontDefinition kText{.size = 11, .shadow = FontDefinition::Shadow{.offset = {1.5f, -1}}};
    put(this, KemoLabelTTF::create(day_.entries.front().mission.expireAt, kText), kMiddle + Point{95, -2},
        Anchor::kCentre, 8);
}

void DailyMissionScene::showHelp()
{
    const Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create();
    put(menu,
        MenuItemSpriteButton::create("cpn_btn_howtoplay.png",
                                     bind(this,
                                          [this] {
                                              HelpDetailScene::mSetHelpId(day_.helpId);
                                              ScreenRegister::open("HelpDetailScene", ScreenChange::Push);
                                          })),
        {283, 270});
    addChild(menu, 7);
}

void DailyMissionScene::showReceive()
{
    const Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create();
    const Ref<Node> row = Node::create();
    float x = -105;
    for (const DailyMissionCard& card : day_.cards) {
        const Point place{kMiddle.x + x, kReceiveY};
        x += 105;
        const DailyMissions::Entry* entry = day_.find(card);
        if (!entry) continue;
        if (entry->mission.status == DailyMissions::kReceived) {
            put(row, KemoLabelTTF::create("受け取り済", {.size = 11}), place);
            continue;
        }
        const bool isOn = entry->mission.status == DailyMissions::kAchieved;
        put(menu,
            MenuItemSpriteButton::create(isOn ? "reward_button_on.png" : "reward_button_off.png",
                                         bind(this, [this, id = entry->mission.id] { receiveButton(id); })),
            place)
            ->setEnabled(isOn);
    }
    row->addChild(menu);
    removeChild(kReceiveTag);
    addChild(row, 7, kReceiveTag);
}

// --- One card

void DailyMissionScene::createPopup(const DailyMissionCard& card)
{
    if (const DailyMissions::Entry* entry = day_.find(card))
        popup_ = DailyMissionConfirmationLayer::show(this, *this, *entry);
}

const DailyMissions::Entry* DailyMissionScene::turnCard(int32_t cardNumber)
{
    const DailyMissions::Entry* turned = day_.turn(cardNumber);
    storeCards();
    showTarotCards();
    showReceive();
    return turned;
}

void DailyMissionScene::receiveButton(int64_t missionId)
{
    ask(Method::kPut, fill("/user_tarot_card_missions/%d/received", {missionId}),
        [missionId](DailyMissionScene& screen) { screen.didReceive(missionId); });
}

void DailyMissionScene::didReceive(int64_t missionId)
{
    const DailyMissions::Entry* received = day_.find(missionId);
    if (!received) return;
    for (DailyMissions::Entry& entry : day_.entries)
        if (entry.mission.tarotCardNumber == received->mission.tarotCardNumber)
            entry.mission.status = DailyMissions::kReceived;
    showReceive();
    if (popup_) popup_->setMissionInfo(*received);
    if (!received->reward.text.empty())
        gorvanApp::ui::CXToast::showMessage(received->reward.text + "をメッセージBOXへ送りました。");
}
