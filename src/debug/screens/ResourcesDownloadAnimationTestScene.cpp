/*
 * Shows one pair of animations at a time, a waiting one and one for a touch, and lets arrows go
 * through the pairs of the newest theme. createLoadingAnime() builds the players hidden;
 * changeLoadingAnime() then shows the waiting one of a pair, and touchedChangeLoadingAnime() swaps
 * it for the other. update() checks in each frame whether the touch animation has ended and goes
 * back. Which of the two players is visible is state that these methods share, next to the index
 * of the pair.
 */
#include "engine/director/view.h"
#include "framework/animation/GXSSPlayerKemo.h"
#include "game/core/config/ResourceController.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/text/fill.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/TouchEffectLayer.h"
#include "game/ui/layer/put.h"

#include <cmath>

using namespace engine;

namespace {

// The counter lies over the buttons, and the touch effect over both.
constexpr int kButtonZ = 150, kCounterZ = 155, kEffectZ = 200;

/// The creatures with which the player waits for a download, one after the other. A touch has them play what
/// they do then.
class ResourcesDownloadAnimationTestScene : public gorvanBase::GXScene<ResourcesDownloadAnimationTestScene> {
    struct tagLoadingAnimeSet {
        // Children of the screen.
        GXSSPlayerKemo* loading;
        GXSSPlayerKemo* touch;
        // An empty name stands for the default effect.
        std::string effect;
        // True when the theme names no touch animation for this entry, or names the same file
        // twice.
        bool isSameAnimation;
    };

    void initScene() override
    {
        const auto button = [this](const char* picture, Point place, Point anchor, const Callback& tapped) {
            const Ref<MenuItemSpriteButton> item = MenuItemSpriteButton::create(picture, tapped);
            item->setAnchor(anchor);
            item->setPosition(place);
            addChild(MenuSpriteButtonKemo::create({item}), kButtonZ);
        };
        button("arrow_left.png", {10, 455}, Anchor::kUpperLeft,
               bind(this, [] { ScreenRegister::open("DebugScene"); }));
        button("arrow_left.png", {10, 50}, Anchor::kUpperLeft, bind(this, [this] { turn(-1); }));
        button("arrow_right.png", {290, 50}, Anchor::kUpperLeft, bind(this, [this] { turn(1); }));
        put(this, KemoLabelTTF::create("戻る", "TT_NewCezanne-B", 14), {10, 470}, Anchor::kUpperLeft,
            kButtonZ);
        counter_ = put(this, KemoLabelTTF::create("", "TT_NewCezanne-B", 14), {140, 50}, Anchor::kUpperLeft,
                       kCounterZ);

        createLoadingAnime();
        // Touches and updates stay off for an empty list, because their handlers index it without
        // asking.
        if (sets_.empty()) return; // this season has none
        changeLoadingAnime(0);
        setTouchMode(TouchMode::Single);
        setTouchable(true);
        startUpdate();
    }

    void createLoadingAnime()
    {
        const ResourceController::Theme::LoadingFile& files =
            ResourceController::getInstance()->getNewestTheme().loading;
        // The lists of taps and effects may be shorter than that of the animations; what is
        // missing counts as an empty name.
        const auto nameAt = [](const std::vector<std::string>& names, size_t i) {
            return i < names.size() ? names[i] : std::string();
        };
        for (size_t i = 0; i < files.animations.size(); ++i) {
            const std::string& loading = files.animations[i];
            std::string touch = nameAt(files.taps, i);
            if (touch.empty()) touch = loading;
            sets_.push_back(
                {addPlayer(loading, 0), addPlayer(touch, 1), nameAt(files.effects, i), touch == loading});
            sets_.back().touch->setStep(0);
        }
        const Ref<TouchEffectLayer> effect = TouchEffectLayer::create();
        effect->setFistEffectSize({0, 0}, View::kDesign);
        addChild(effect, kEffectZ);
        effect_ = effect;
    }

    GXSSPlayerKemo* addPlayer(const std::string& file, int loop)
    {
        GXSSPlayerKemo* player =
            put(this, GXSSPlayerKemo::create(file, loop), View::kCentre + Point{0, 4}, Anchor::kCentre);
        player->setVisible(false);
        return player;
    }

    void changeLoadingAnime(size_t index)
    {
        for (const tagLoadingAnimeSet& set : sets_) {
            set.loading->setVisible(false);
            set.touch->setVisible(false);
        }
        // Set before touchedChangeLoadingAnime() is called below, which finds its pair through
        // index_.
        index_ = index;
        const tagLoadingAnimeSet& set = sets_[index];
        set.touch->setStep(0);
        set.loading->setVisible(true);
        // With one file for both, the touch player runs from the start. When it ends, update()
        // comes back here and starts it again, so it repeats.
        if (set.isSameAnimation) touchedChangeLoadingAnime();
        effect_->mSetEffectFile(set.effect.empty() ? TouchEffectLayer::DataLoadingSceneTouchEffectFileName
                                                   : set.effect);
        counter_->setText(fill("%d / %d", {index + 1, sets_.size()}));
    }

    void touchedChangeLoadingAnime()
    {
        const tagLoadingAnimeSet& set = sets_[index_];
        // Winds the player back before it plays, since it may stand at the end of an earlier run.
        set.touch->clearLoopCount();
        set.touch->setFrame(0, false);
        set.touch->setFrameNo(0);
        set.touch->setStep(1);
        set.touch->play();
        set.touch->startUpdate();
        set.touch->setVisible(true);
        set.loading->setVisible(false);
    }

    // Goes round at both ends: with 3 sets, a step back from 0 is (0 + 3 - 1) % 3 = 2, and a step
    // on from 2 is (2 + 3 + 1) % 3 = 0. Without the added size, a step back from 0 would wrap to a
    // huge unsigned number.
    void turn(int way)
    {
        if (!sets_.empty()) changeLoadingAnime((index_ + sets_.size() + way) % sets_.size());
    }

    void update(float) override
    {
        const tagLoadingAnimeSet& set = sets_[index_];
        // A hidden waiting player means that the touch animation was started; once that no longer
        // runs, the pair returns to waiting.
        if (!set.loading->isVisible() && !set.touch->isRun()) changeLoadingAnime(index_);
    }

    bool touchBegan(Touch*) override { return true; }
    void touchEnded(Touch* touch) override
    {
        constexpr float kReach = 25;
        const tagLoadingAnimeSet& set = sets_[index_];
        const Point way = touch->location() - set.loading->position();
        // The reach is a square of 50 by 50 around the waiting player's position. A visible touch
        // player isn't started over, so a pair with the same file for both doesn't react to a tap.
        if (std::abs(way.x) <= kReach && std::abs(way.y) <= kReach && !set.touch->isVisible())
            touchedChangeLoadingAnime();
    }

    std::vector<tagLoadingAnimeSet> sets_;
    size_t index_ = 0;
    // Children
    KemoLabelTTF* counter_ = nullptr;
    TouchEffectLayer* effect_ = nullptr;
};

const RegisteredScreen<ResourcesDownloadAnimationTestScene> registered("ResourcesDownloadAnimationTestScene");

} // namespace
