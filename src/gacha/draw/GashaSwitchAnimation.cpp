#include "gacha/draw/GashaSwitchAnimation.h"

#include "engine/action/actions.h"
#include "engine/director/view.h"
#include "game/ui/layer/put.h"

using namespace engine;

namespace {

constexpr Size kSize{320, 170};
constexpr Point kMiddle{View::kDesign.width / 2, 122};

std::vector<GashaSwitchParam> withoutEmpty(std::vector<GashaSwitchParam> params)
{
    std::erase_if(params, [](const GashaSwitchParam& param) { return param.IsEmpty(); });
    return params;
}

} // namespace

Ref<GashaSwitchAnimation> GashaSwitchAnimation::create(Mode mode, std::vector<GashaSwitchParam> params)
{
    return make<GashaSwitchAnimation>(mode, std::move(params));
}

GashaSwitchAnimation::GashaSwitchAnimation(Mode mode, std::vector<GashaSwitchParam> params)
    : mode_(mode), params_(withoutEmpty(std::move(params)))
{
    setContentSize(kSize);
    startUpdate();
}

void GashaSwitchAnimation::start()
{
    if (params_.empty()) return;
    switch (mode_) {
    case Mode::Normal: return showNext();
    case Mode::FreeSingle: return freeAnimationStart("pc05_gasha_select_count_bonus_single_cm.png");
    case Mode::FreePack: return freeAnimationStart("pc05_gasha_select_count_bonus_multi_cm.png");
    }
}

void GashaSwitchAnimation::freeAnimationStart(const char* words)
{
    SSDReplace animation;
    animation.name = "pc05_gasha_select_count_bonus_cm_anime.ssd";
    animation.Regist(words, "pc05_gasha_select_gasha_id_xxxx_text_0000.png");
    param_ = params_.size() > 1 ? 1 : 0;
    showAnimeCommon(animation, false);
}

/// The next animation that there is, of this unit or the next one.
void GashaSwitchAnimation::showNext()
{
    constexpr int kSteps = 3;
    const SSDReplace* animation;
    do {
        if (++step_ == kSteps) {
            step_ = 0;
            if (++param_ >= params_.size()) param_ = mode_ != Mode::Normal && params_.size() > 1 ? 1 : 0;
        }
        const GashaSwitchParam& param = params_[param_];
        const SSDReplace* steps[kSteps] = {&param.menuScript, &param.cutIn, &param.commandSkill};
        animation = steps[step_];
    } while (animation->name.empty());
    const bool isLast = step_ == 2 || (step_ == 1 && params_[param_].commandSkill.name.empty());
    showAnimeCommon(*animation, isLast);
}

void GashaSwitchAnimation::showAnimeCommon(const SSDReplace& animation, bool isLast)
{
    constexpr float kPauseWithoutAnimation = 0.5f;
    if (!isRunning_) return;
    last_ = nullptr;
    removeChildren(kShown);
    removeChildren(kHand);

    GXSSTextureChangeDataKemo change;
    animation.Replace(change);
    const Ref<GXSSPlayerKemo> player = play(animation.name, &change);
    const Callback next = bind(this, &GashaSwitchAnimation::showNext);
    if (!player->hasAnimation()) {
        run(sequence({delay(kPauseWithoutAnimation), call(next)}));
        return;
    }
    player->setCallbackForEndOfAnimation(next);
    addChild(player, kShown, kShown);
    if (isLast) last_ = player;
}

/// Shortly before a unit's last animation ends, a hand comes to wipe it away.
void GashaSwitchAnimation::update(float)
{
    constexpr int kHandComes = 10;
    if (!last_ || last_->getFrameNo() <= last_->getTotalFrame() - kHandComes) return;
    last_ = nullptr;
    addChild(play("pc05_gasha_select_top_cutin_hand_anime.ssd"), kHand, kHand);
}

void GashaSwitchAnimation::showAnimation()
{
    switch (knocks_) {
    case Knocks::None:
        knocks_ = Knocks::One;
        return playKnock("pc05_gasha_select_top_01tap_action_gion_anime.ssd",
                         &GashaSwitchAnimation::firstKnockEnded);
    case Knocks::One: knocks_ = Knocks::Closing; return;
    case Knocks::Closed:
        knocks_ = Knocks::Done;
        return playKnock("pc05_gasha_select_top_02tap_action_anime.ssd", nullptr);
    case Knocks::Closing:
    case Knocks::Done: return;
    }
}

void GashaSwitchAnimation::playKnock(const char* animation, void (GashaSwitchAnimation::*ended)())
{
    removeChildren(kKnock);
    const Ref<GXSSPlayerKemo> player = play(animation);
    if (ended) player->setCallbackForEndOfAnimation(bind(this, ended));
    addChild(player, kKnock, kKnock);
}

void GashaSwitchAnimation::firstKnockEnded()
{
    removeChildren(kKnock);
    if (knocks_ == Knocks::One) {
        knocks_ = Knocks::None;
        return;
    }
    isRunning_ = false;
    last_ = nullptr;
    playKnock("pc05_gasha_select_top_01tap_action_anime.ssd", &GashaSwitchAnimation::closed);
}

void GashaSwitchAnimation::closed()
{
    knocks_ = Knocks::Closed;
}

Ref<GXSSPlayerKemo> GashaSwitchAnimation::play(const std::string& animation,
                                               const GXSSTextureChangeDataKemo* change)
{
    const Ref<GXSSPlayerKemo> player = GXSSPlayerKemo::create(animation, 1, change);
    player->setPosition(kMiddle);
    return player;
}
