#include "tutorial/QuestDeckSelectTutorialScene.h"

#include "battle/store/DungeonData.h"
#include "engine/director/view.h"
#include "game/core/handover/Lessons.h"
#include "game/core/net/Fresh.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/ui/bar/BottomNavibarLayer.h"
#include "game/ui/bar/GlobalFooter.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/layer/Curtain.h"
#include "game/ui/layer/MainFrame.h"
#include "game/ui/layer/put.h"
#include "game/ui/tutorial/Guide.h"
#include "game/ui/tutorial/PointerSquare.h"
#include "quest/map/AnyPurposeQuestDatabase.h"
#include "quest/map/QuestChoice.h"
#include "quest/map/QuestSupportersData.h"
#include "quest/party/TeamPage.h"
#include "tutorial/LessonPlate.h"
#include "tutorial/QuestSupporterSelectTutorialLayer.h"

using namespace engine;

static const RegisteredScreen<QuestDeckSelectTutorialScene> registered("QuestDeckSelectTutorialScene");

namespace {

constexpr Point kMessagePlace = View::kCentre + Point{0, 172};

SupporterInfo guest()
{
    const SupporterIndexInfo& guests = QuestSupportersData::sharedData().getTutorialData();
    return guests.empty() ? QuestSupporterSelectTutorialLayer::builtInGuest() : guests.front();
}

UserDeckInfo firstTeam()
{
    const UserDeckInfo* team = UserDeckData::sharedUserDeckData().getDecksDataByIndex(0);
    return team ? *team : UserDeckInfo();
}

} // namespace

void QuestDeckSelectTutorialScene::initScene()
{
    addChild(BackgroundLayer::create("qst_stage_bg_normal.png", 2, 0), 0);
    MainFrame::addBars(this, FooterView::kNone);
    MainFrame::showTitle(this, "チーム選択");
    BottomNavibarLayer* foot = MainFrame::showBareFoot(this);
    foot->downMarquee();
    foot->showBackButton({});
    foot->showOptionButton("cmn_btn_deckedit.png", {});
    foot->setBackButtonEnable(false);
    foot->setOptionButtonEnable(false);
    engine::visit(foot, [](Node* part) { part->setColour(FooterView::kMasked); });
    addLessonPlate(this);
    Fresh::teams(*this, &QuestDeckSelectTutorialScene::mCreateQuestDeckSelectTutorialScene);
}

void QuestDeckSelectTutorialScene::mCreateQuestDeckSelectTutorialScene()
{
    addChild(make<TeamPage>(firstTeam(), guest(), TeamPage::ChipTapped()));
    touches_.beginInteractionExclusiveControl(true, gorvanBase::InteractionControl::kNobody, this);
    MainFrame::footer(this)->getView()->setFooterTutorialMask();
    mShowGotoQuestButton();
    after<&QuestDeckSelectTutorialScene::mShowMessageZNF01>(0.5f);
}

/// It comes after the lock, so that it alone can be tapped.
void QuestDeckSelectTutorialScene::mShowGotoQuestButton()
{
    const Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create();
    put(menu,
        MenuItemSpriteButton::create("quest_btn_start.png",
                                     bind(this, &QuestDeckSelectTutorialScene::gotoQuestScene)),
        View::kCentre - Point{0, 144});
    menu->setEnabled(false); // until the guide has shown the supporter
    addChild(menu);
    start_ = menu;
}

void QuestDeckSelectTutorialScene::mShowMessageZNF01()
{
    Guide::show(this,
                {{{.text = "助っ人に選んだコイツも\nバトルの味方として使える\nってわけだ！",
                   .place = kMessagePlace,
                   .entrance = Guide::Entrance::SlideDown},
                  [](Node* page) {
                      put(page, PointerSquare::create(0.55f, 0.66f), {280, 314});
                  }}},
                bind(this, &QuestDeckSelectTutorialScene::mShowMessageZNF02));
}

void QuestDeckSelectTutorialScene::mShowMessageZNF02()
{
    addChild(Guide::createFinger({160, 100}), Guide::kZ);
    addChild(Guide::createBox(
                 {.text = "それじゃあいくぜ！", .place = kMessagePlace, .entrance = Guide::Entrance::None}),
             Guide::kZ);
    start_->setEnabled(true);
}

void QuestDeckSelectTutorialScene::gotoQuestScene()
{
    Curtain::fall(this, 0.5f, Curtain::kOverAll,
                  bind(this, &QuestDeckSelectTutorialScene::mFadeOutCompletedCallback));
}

void QuestDeckSelectTutorialScene::mFadeOutCompletedCallback()
{
    AnyPurposeQuestDatabase::remove(std::to_string(QuestChoice::sGetLastQuestId()));
    DungeonData::setCurrentDeckIndex(1);
    DungeonData& session = DungeonData::sharedData();
    for (const UserDeckInfo::Member& member : firstTeam().members)
        session.setCardInfoToDeckData(member.card);
    session.setCardInfoToDeckData(session.getSupporterInfo().card);
    session.setSupporterInfo(guest());
    DungeonData::setCurrentSupporterID(Lessons::QuestDeckSelect::sTutorialSupporterId);
    ScreenRegister::open("QuestStartScene");
}
