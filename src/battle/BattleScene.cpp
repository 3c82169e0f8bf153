#include "battle/BattleScene.h"

#include "battle/Battle.h"
#include "battle/BattleLog.h"
#include "battle/BattleSetup.h"
#include "battle/Preload.h"
#include "battle/flow/Flow.h"
#include "battle/input/Aim.h"
#include "battle/view/AnimationCommands.h"
#include "engine/base/notices.h"
#include "framework/animation/GXSSPlayerKemo.h"
#include "framework/core/log/Log.h"

using namespace engine;

BattleScene::BattleScene() : battle_(make<Zyn::Battle>(*this)) {}

BattleScene::~BattleScene() = default;

void BattleScene::createTextureCache(bool loadsNow)
{
    Zyn::listBattlePictures();
    if (loadsNow) GXSSPlayerKemo::createTextureCache(false);
}

void BattleScene::initScene()
{
    Zyn::obeyAnimations();
    if (!GX_independence_log_skip(kLogTrace)) battle_->log.start(&BattleScene::nameOf);
    Zyn::setUpBattle(*battle_);
    setHearsBackKey(true);
    startUpdateScene();
    Notices::get().listen(this, "Battle_startUpdateScene", bind(this, &BattleScene::startUpdateScene));
}

void BattleScene::startUpdateScene()
{
    setTouchable(true);
    startUpdate();
}

void BattleScene::update(float seconds)
{
    battle_->flow.updateScene(seconds);
}

void BattleScene::touchesBegan(const Touches& touches)
{
    battle_->aim.touchesBegan(touches);
}

void BattleScene::touchesMoved(const Touches& touches)
{
    battle_->aim.touchesMoved(touches);
}

void BattleScene::touchesEnded(const Touches& touches)
{
    battle_->aim.touchesEnded(touches);
}

void BattleScene::touchesCancelled(const Touches&)
{
    battle_->aim.touchesCancelled();
}

bool BattleScene::followsPull(Touch* touch, Point)
{
    return touch->isLate() && battle_->aim.mayPullFrom(touch->start());
}

bool BattleScene::backKey()
{
    GX_independence_log(kLogTrace, "BattleScene", "keyBackClicked");
    battle_->aim.keyBackClicked();
    return true;
}
