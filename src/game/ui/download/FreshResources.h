#pragma once

#include "engine/base/callback.h"
#include "game/core/loading/LoadingLock.h"
#include "game/core/resources/ResourceListDownloadDriver.h"
#include "game/core/screen/RedirectScene.h"

/// Makes sure that a screen has the newest pictures and data before it goes on:
///
///     FreshResources::check(this, Redirect::MyPage, bind(this, &MyPageScene::requestUsersHome));
///
/// The screen waits for the list of containers. When there is something new, the download takes its place and
/// leads to `comeBackTo` afterwards. When the list can't be had, the player is told, and it's tried again.
class FreshResources : public engine::Node, private ResourceListDownloadListener {
public:
    /// With a `story` it also needs the containers of that scenario, or with 0 those of all.
    static void check(gorvanBase::GXSceneBaseLayer* screen, Redirect comeBackTo, const engine::Callback& then,
                      std::optional<uint64_t> story = {});
    /// For a screen of the gacha: it also waits until the gacha's pictures, the last ones, are in the game.
    static void checkGasha(gorvanBase::GXSceneBaseLayer* screen, Redirect comeBackTo,
                           const engine::Callback& then);

    /// For a screen that waits for containers on its own. One that was damaged doesn't come by waiting: when
    /// there is any, the download takes the screen's place and leads to `comeBackTo` afterwards.
    static bool fetchDamaged(Redirect comeBackTo);

    FreshResources(gorvanBase::GXSceneBaseLayer* screen, Redirect comeBackTo, engine::Callback then);

private:
    void start();
    void resourceListDownloadProcessFinish(bool isChanged) override;
    void resourceListDownloadProcessError() override;
    void resourceAttachWait();

    gorvanBase::GXSceneBaseLayer* screen_; // parent
    Redirect comeBackTo_;
    engine::Callback then_;
    std::optional<uint64_t> story_;
    bool needsGasha_ = false;
    LoadingLock loading_;
};
