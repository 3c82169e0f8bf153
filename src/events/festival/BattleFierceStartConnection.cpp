#include "events/festival/BattleFierceStartConnection.h"

#include "battle/BattleScene.h"
#include "battle/TeamPictures.h"
#include "battle/resume/BattleResumeDatabase.h"
#include "battle/store/BattleGlobals.h"
#include "battle/store/DungeonData.h"
#include "battle/store/TimeMeasure.h"
#include "events/festival/FestivalReadyScene.h"
#include "framework/animation/GXSSPlayerKemo.h"
#include "game/core/resources/ResourceAttachController.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/sound/SoundManager.h"
#include "game/core/text/fill.h"
#include "game/ui/download/FreshResources.h"
#include "game/ui/layer/BackgroundLayer.h"

#include <utility>

using namespace engine;

namespace {

const RegisteredScreen<BattleFierceStartConnection> registered("BattleFierceStartConnection");

/// For who comes without having chosen one.
constexpr int32_t kUsualFestival = 1234;

} // namespace

void BattleFierceStartConnection::initScene()
{
    addChild(BackgroundLayer::create(BG_IMAGE::kFestival2));
    SoundManager::getAudio()->playBGM(SOUND_BGM::kBattleRaid);
    // A battle that was saved before would be mixed up with this one, which can't be gone on with later.
    BattleResumeDatabase::getInstance()->clearData();
    DungeonData::deleteData();
    Zyn::globals().sFestivalId = festivalID < 0 ? kUsualFestival : festivalID;
    festivalID = kNone;
    team_ = std::exchange(festivalTeam, {});
    FreshResources::check(this, Redirect::MyPage, bind(this, &BattleFierceStartConnection::sendStart));
}

void BattleFierceStartConnection::sendStart()
{
    ask(Method::kPost, fill("/fierce_battles/%d/start", {Zyn::globals().sFestivalId}), team_.startBody(),
        &BattleFierceStartConnection::didStart, {.mayBeEmpty = true});
}

void BattleFierceStartConnection::didStart(JSON::Value answer)
{
    DungeonData& session = DungeonData::sharedData();
    if (const JSON::Value decks = answer.getValue("decks"); decks.getLength() > 0)
        session.setDeckData(decks.getValue(0));
    if (const JSON::Value battles = answer.getValue("battles"); battles.getLength() > 0)
        session.setEnemyBattles(battles);
    const DungeonData::BattleData* first = session.getNextZYNBattle();
    if (!first || session.getDeckData().units.empty()) return httpRefusedCallback({});

    session.limitBreak = true;
    session.addZYNBattle(first->number);
    BattleScene_TimeMeasure::getInstance()->reset();
    loading_ = lockForLoading(this);
    every<&BattleFierceStartConnection::enterWhenLoaded>(0);
}

/// Right after the login, the battle's pictures are still on their way.
void BattleFierceStartConnection::enterWhenLoaded()
{
    if (!Resource::ResourceAttachController::getInstance()->isAttachedBattleResource()) {
        if (FreshResources::fetchDamaged(Redirect::MyPage))
            stop<&BattleFierceStartConnection::enterWhenLoaded>();
        return;
    }
    stop<&BattleFierceStartConnection::enterWhenLoaded>();
    GXSSPlayerKemo::resetTextureCache();
    Zyn::addTextureCacheNameList();
    BattleScene::createTextureCache(true);
    ScreenRegister::open("BattleDeckScene");
}

void BattleFierceStartConnection::httpRefusedCallback(const Refusal& refusal)
{
    refusal.tell(this, {}, bind(this, &BattleFierceStartConnection::backToChoice));
}

void BattleFierceStartConnection::backToChoice()
{
    festivalID = Zyn::globals().sFestivalId;
    festivalTeam = team_;
    SoundManager::getAudio()->playBGM(SOUND_BGM::kCommon);
    replaceScene<FestivalReadyScene>();
}
