#pragma once

#include "framework/ui/Observable.h"
#include "game/core/net/HttpJsonloaderDelegate.h"
#include "game/core/screen/GXScene.h"

class ZynBattleData;

namespace Zyn {
class Battle;
}

/// The screen of one wave. It holds the `Battle`, and hands it frames, touches and the server's answers.
/// A quest is begun with `BattleDeckScene`, which prepares each wave.
class BattleScene : public gorvanBase::GXScene<BattleScene>,
                    public HttpJsonloaderDelegate<BattleScene>,
                    public gorvanBase::Observable {
public:
    BattleScene();
    ~BattleScene() override;

    Zyn::Battle& battle() const { return *battle_; }

    /// Names the battle's animations and pictures to the shared caches; with `loadsNow` they are loaded.
    static void createTextureCache(bool loadsNow);

    // The ways on from the quest's result.
    static void resultNextAdvBossEndCallback();
    static void resultNextStageListCallback();
    static void resultNextQuestSelectCallBack();
    static void resultNextFriendSuggestionCallBack();

    /// Turn, wave, hit points and places; `docs/battle.md` lists them.
    Facts facts() const override;

    void initScene() override;
    void update(float seconds) override;
    void touchesBegan(const engine::Touches& touches) override;
    void touchesMoved(const engine::Touches& touches) override;
    void touchesEnded(const engine::Touches& touches) override;
    void touchesCancelled(const engine::Touches& touches) override;
    /// Also a finger that has come down where the last tap was may pull a coin, but none that presses a
    /// button.
    bool followsPull(engine::Touch* touch, engine::Point way) override;
    bool backKey() override;

private:
    void startUpdateScene();
    /// "own1" or "enemy2", numbered as they stand in their decks.
    static std::string nameOf(const ZynBattleData& unit);

    engine::Ref<Zyn::Battle> battle_;
};
