// What happens on the story's map when a stage opens, when a part begins, and when it is cleared.

#include "quest/stages/GlimrockAdventureStageIndexLayer.h"

#include "engine/action/actions.h"
#include "framework/animation/GXSSPlayerKemo.h"
#include "game/core/text/fill.h"
#include "game/ui/layer/put.h"
#include "quest/map/StageMapData.h"
#include "quest/stages/StageListScene.h"

#include <cmath>

using namespace engine;

namespace {

constexpr int kFlashZ = 901;

} // namespace

// --- A stage opens: a light runs along the road, and in a flash the closed plate becomes the open one.

void GlimrockAdventureStageIndexLayer::showNextStageEffect()
{
    if (rows_.empty()) return effectEnded_();
    lock();
    const size_t stage = getLatestStageIndex();
    comeBackTo(stage);
    if (hasWalks()) return showNextStageEffectForPart3(stage);

    Node* row = rowNode(stage);
    row->removeAllChildren();
    ui_->setupItem(rows_[stage], row, true);
    const Point flashPlace{std::trunc(row->child(UI::kClosedPlateTag)->position().x) - 65,
                           ui_->getShowNextStageEffectFlashPositionY()};

    GXSSPlayerKemo* light =
        put(row, GXSSPlayerKemo::create(fill("qst_%d_map_open_0001_anime.ssd", {partIndex_ + 1}), 1),
            {UI::kMiddle, ui_->getShowNextStageEffectPositionY()}, Anchor::kCentre,
            ui_->getShowNextStageEffectZOrder(row));
    light->setReverseX(rows_[stage].index % 2 != 0);
    light->setCallbackForEndOfAnimation(
        bind(this, [this, stage, flashPlace] { showNextStageEffectFlash(stage, flashPlace, kFlashZ); }));

    list_->showItem(stage + 1, false);
    scrollBy(halfARow());
}

/// Here the closed look lies over the row, and over the one above it, until the footprints have arrived.
void GlimrockAdventureStageIndexLayer::showNextStageEffectForPart3(size_t stage)
{
    Node* row = rowNode(stage);
    const int z = ui_->getShowNextStageEffectZOrder(row);
    if (const Ref<Node> walk = ui_->createNextStageEffect(rows_[stage].index))
        rowNode(stage + 1)->addChild(walk, z);

    Node* closed = put(row, Node::create(), {}, Anchor::kLowerLeft, z);
    ui_->setupItem(rows_[stage], closed, true);
    if (stage > 0)
        ui_->setupItem(rows_[stage - 1],
                       put(closed, Node::create(), {0, closed->contentSize().height}, Anchor::kLowerLeft),
                       true);

    const Point piece = closed->child(UI::kMapPieceTag)->position();
    showNextStageEffectFlash(stage, piece + Point{0, 160}, z)->setReverseX(rows_[stage].index % 2 != 0);

    list_->showItem(stage, false);
    if (stage == 0) scrollBy(-halfTheList());
}

GXSSPlayerKemo* GlimrockAdventureStageIndexLayer::showNextStageEffectFlash(size_t stage, Point place, int z)
{
    Node* row = rowNode(stage);
    const int chapter = StageMapData::sharedData().getDispChapter();
    GXSSPlayerKemo* flash =
        put(row, GXSSPlayerKemo::create(fill("qst_%d_map_light_0001_anime.ssd", {chapter}), 1), place,
            Anchor::kCentre, z);
    const auto open = [this, stage, row, flash] {
        for (Node* part : row->children())
            if (part != flash) part->remove();
        ui_->setupItem(rows_[stage], row, false);
    };
    const auto end = [this] {
        unlock();
        effectEnded_();
    };
    flash->run(sequence({delay(flash->getTotalTime()), call(bind(this, open)), fadeOut(0.5f),
                         call(bind(this, end)), removeSelf()}));
    return flash;
}

// --- A part begins

void GlimrockAdventureStageIndexLayer::showChapterStartEffect()
{
    lock();
    list_->showItem(footItem(), false);
    GXSSPlayerKemo* effect = ui_->setupChapterStartEffect(item(footItem()));
    if (!effect) return showChapterStartEffectEnd();
    effect->setCallbackForEndOfAnimation(bind(this, [this](Node* ended) {
        ended->remove();
        showChapterStartEffectEnd();
    }));
}

void GlimrockAdventureStageIndexLayer::showChapterStartEffectEnd()
{
    unlock();
    list_->getScrollView()->setEaseOutRate(0.75f);
    // The second stage comes to the top, with the first below it; or else the only one.
    list_->showItem(std::max<size_t>(rows_.size(), 2) - 1, true);
}

// --- A part is cleared

void GlimrockAdventureStageIndexLayer::showChapterClearEffect()
{
    lock();
    list_->showItem(0, false);
    header()->removeAllChildren();
    clearEffect_ = ui_->showChapterClearEffect(header());
    startUpdate();
}

void GlimrockAdventureStageIndexLayer::update(float)
{
    GXSSPlayerKemo* effect = clearEffect_;
    if (effect && effect->isRun() && effect->getFrameNo() < ui_->getChapterClearEffectPauseFrame()) return;
    stopUpdate();
    if (effect && ui_->fadesChapterClearEffect())
        effect->run(fadeOut(2));
    else if (effect)
        effect->pause();
    unlock(); // the request has a lock of its own, which ends also when it fails
    requestGlimrockAdventureChapterReward(true);
}

void GlimrockAdventureStageIndexLayer::requestGlimrockAdventureChapterReward(bool showsMedal)
{
    showsMedal_ = showsMedal;
    screen_.requestGlimrockAdventureChapterReward();
}

void GlimrockAdventureStageIndexLayer::showChapterRewards(JSON::Value answer)
{
    rewards_.setChapterReawrd(answer);
    if (!showsMedal_) return showRewardDialog();
    rewards_.showMedal(&screen_, StageListScene::kPopupZ,
                       bind(this, &GlimrockAdventureStageIndexLayer::showRewardDialog));
}

void GlimrockAdventureStageIndexLayer::skipChapterRewards()
{
    showChapterClearEffectEnd();
    effectEnded_();
}

void GlimrockAdventureStageIndexLayer::showRewardDialog()
{
    after<&GlimrockAdventureStageIndexLayer::showChapterClearEffectEnd>(0.5f);
    rewards_.showDialog(&screen_, effectEnded_);
}

void GlimrockAdventureStageIndexLayer::showChapterClearEffectEnd()
{
    header()->removeAllChildren();
    ui_->setupHeader(header(), true);
    header()->setTag(UI::kCompletedHeaderTag);
}
