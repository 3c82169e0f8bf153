#include "gacha/draw/GashaEffectLayer.h"

#include "engine/director/view.h"
#include "framework/animation/GXSSUserDataManager.h"
#include "gacha/draw/GashaTouchLayer.h"
#include "gacha/draw/SpokenLine.h"
#include "game/core/json/JSON.h"
#include "game/core/text/fill.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"
#include "units/sprite/UnitInAnimation.h"

#include <algorithm>
#include <charconv>

using namespace engine;

namespace {

constexpr int kMainZ = 30, kExtraZ = 40, kTextZ = 50;
constexpr const char* kNewAnimation = "gasha_result_message_0000_new_0000_anime_1.ssd";
constexpr const char* kSmallNewAnimation = "gasha_result_message_0000_new_small_0000_anime_1.ssd";

int numberIn(const std::string& text)
{
    int number = 0;
    std::from_chars(text.data(), text.data() + text.size(), number);
    return number;
}

} // namespace

GashaEffectLayer::GashaEffectLayer(const GashaShow& show, Heard heard)
    : show_(show), heard_(std::move(heard)), animations_(show.presentation().animations), units_(show.units())
{
}

// --- Getting ready

void GashaEffectLayer::mCreatePlayer()
{
    constexpr float kLookEvery = 0.1f;
    mInitDummyTextureCard();
    mInitEffect();
    every<&GashaEffectLayer::waitForPictures>(kLookEvery);
}

void GashaEffectLayer::mInitDummyTextureCard()
{
    UnitInAnimation units;
    for (size_t i = 0; i < units_.size(); ++i) {
        if (!units_[i]) continue;
        const size_t place = i + 1;
        units.unit(*units_[i], {.coin = fill("coin_l_dummy_%04d.png", {place}),
                                .art = fill("unit_dummy_%04d.png", {place}),
                                .frame = fill("frame_dummy_%04d.png", {place})});
        shownUnit_ = units_[i];
    }
    change_ = units;

    const std::vector<std::string>& pictures = show_.presentation().pictures;
    if (const std::optional<JSON::Parser> file = JSON::parseFile("gasha_dummy_filenames.json")) {
        size_t place = 0;
        for (const std::string& key : file->getRoot().getKeys())
            if (place < pictures.size())
                change_.mAdd(JSON::getString(file->getRoot(), key.c_str()), pictures[place++]);
    }
    if (shownUnit_)
        change_.mAdd("gasha_result_status_window_0000_name_dummy.png",
                     fill("cmn_charaname_%06d.png", {shownUnit_->character.characterId}));
    if (show_.isRankUp()) {
        constexpr const char* kRanks[] = {"gasha_backspin_0001_unit_before_rank_dummy.png",
                                          "gasha_backspin_0001_unit_after_rank_dummy.png"};
        for (size_t i = 0; i < std::min(pictures.size(), std::size(kRanks)); ++i)
            change_.mAdd(kRanks[i], pictures[i]);
    }
}

void GashaEffectLayer::mInitEffect()
{
    GXSSPlayerKemo::resetTextureCache();
    for (const std::string& animation : animations_)
        GXSSPlayerKemo::addTextureCacheListFromSSD(animation);
    GXSSPlayerKemo::addTextureCacheFromList(change_.getChangeFileNameList());
    GXSSPlayerKemo::createTextureCache(true);
}

void GashaEffectLayer::waitForPictures()
{
    if (!GXSSPlayerKemo::isTextureCacheLoaded()) return;
    stop<&GashaEffectLayer::waitForPictures>();
    if (!show_.holdsTouchesBack()) addTouchLayer();
    mNextEffect();
    heard_.ready();
}

// --- Taps

void GashaEffectLayer::addTouchLayer()
{
    addChild(GashaTouchLayer::create(bind(this, &GashaEffectLayer::tapped)), 0, kTouchTag);
}

void GashaEffectLayer::removeTouchDispatcher()
{
    isPassed_ = true;
    removeChild(kTouchTag);
    removeChildren(kExtraTag);
}

void GashaEffectLayer::tapped()
{
    if (isFinished_)
        heard_.passed();
    else if (waitsForTap_)
        mNextEffect();
    else
        effectSkip();
}

void GashaEffectLayer::effectSkip()
{
    const int count = static_cast<int>(animations_.size());
    const auto [first, last] = show_.skipRange();
    if (!maySkip_ || count < 2 || cursor_ < first) return;
    maySkip_ = false;
    if (cursor_ > std::min(last, count - 2)) return; // the last but one isn't begun anew
    for (int i = cursor_; i < count - 2; ++i)
        GXSSPlayerKemo::deleteTextureCacheListFromSSD(animations_[static_cast<size_t>(i)]);
    cursor_ = count - 2;
    mNextEffect();
}

// --- One animation after the other

void GashaEffectLayer::mNextEffect()
{
    if (cursor_ >= std::ssize(animations_)) {
        isFinished_ = true;
        if (show_.holdsTouchesBack()) addTouchLayer();
        return;
    }
    removeChildren(kMainTag);
    removeChildren(kExtraTag);
    waitsForTap_ = false;
    mShowEffect();
}

/// The last one may be left at any time, but for that of many draws for friend points.
void GashaEffectLayer::mShowEffect()
{
    const std::string& animation = animations_[static_cast<size_t>(cursor_++)];
    if (cursor_ == std::ssize(animations_) && show_.kind() != GashaDraw::kFriendMulti) isFinished_ = true;
    play(animation, 1, kMainZ, kMainTag)
        ->setCallbackForEndOfAnimation(bind(this, &GashaEffectLayer::mNextEffect));
}

Ref<GXSSPlayerKemo> GashaEffectLayer::play(const std::string& animation, int times, int z, int tag)
{
    const Ref<GXSSPlayerKemo> player = GXSSPlayerKemo::create(animation, times, &change_);
    player->setCallbackForUserdata(
        bind(this, [this](Node*, GXSSUserData* data) { callbackUserData(data->text); }));
    put(this, player, View::kCentre, Anchor::kCentre, z, tag);
    return player;
}

// --- What the animations ask for

void GashaEffectLayer::callbackUserData(const std::string& text)
{
    const std::vector<std::string> words = GXSSUserDataManager::parseUserData(text, ",");
    if (words.empty()) return;
    const auto asksFor = [&](const char* command) { return words[0].find(command) != std::string::npos; };
    const std::string animation = words.size() > 1 ? words[1] : "";

    if (asksFor("tap_on") && !isPassed_) {
        play(animation, 0, kExtraZ, kExtraTag);
        waitsForTap_ = true;
    }
    if (asksFor("jump")) waitsForTap_ = true;
    if (asksFor("character_name_display")) showName();
    if (asksFor("character_serif_display") && shownUnit_) putSpokenLine(this, *shownUnit_, kTextZ);
    if (asksFor("ssd_play")) {
        if (animation == kNewAnimation || animation == kSmallNewAnimation)
            mShowNewEffects();
        else
            play(animation, 1, kExtraZ + (words.size() == 3 ? numberIn(words[2]) : 0), kExtraTag);
    }
    if (asksFor("skip_on")) maySkip_ = true;
}

void GashaEffectLayer::showName()
{
    if (!shownUnit_) return;
    put(this,
        KemoLabelTTF::create(shownUnit_->name,
                             {.font = "TT_NewCezanne-M", .size = 18, .box = {View::kDesign.width, 15}}),
        {View::kDesign.width / 2, 55}, Anchor::kCentre, kTextZ);
}

void GashaEffectLayer::mShowNewEffects()
{
    const bool isAlone = units_.size() == 1;
    for (size_t i = 0; i < units_.size(); ++i)
        if (units_[i] && show_.isNew(*units_[i])) mShowNewEffect(i, isAlone);
}

/// Units that are shown together have their marks on their medals.
void GashaEffectLayer::mShowNewEffect(size_t place, bool isAlone)
{
    const auto* main = child<GXSSPlayerKemo>(kMainTag);
    if (!main) return;
    const Ref<GXSSPlayerKemo> mark =
        GXSSPlayerKemo::create(isAlone ? kNewAnimation : kSmallNewAnimation, 0, &change_);
    Point at = main->position();
    if (!isAlone) at += main->getPartState(fill("medal_%04d", {place + 1})).value_or(Point());
    put(this, mark, at, Anchor::kCentre, kExtraZ, kNewTag);
}
