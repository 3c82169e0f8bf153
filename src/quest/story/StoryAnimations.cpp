#include "quest/story/StoryAnimations.h"

#include "engine/director/view.h"
#include "engine/scene/layer.h"

#include <algorithm>
#include <charconv>

using namespace engine;

namespace {

int zOfDepth(int depth)
{
    constexpr int kBehindCharacters = 4, kBetweenRows = 202, kOverWindows = 251;
    return depth == 1 ? kBehindCharacters : depth == 2 ? kBetweenRows : kOverWindows;
}

} // namespace

StoryAnimations::StoryAnimations(Node& layer, Callback goOn) : layer_(layer), goOn_(std::move(goOn)) {}

StoryAnimations::Slot* StoryAnimations::find(int slot)
{
    return slot >= 0 && slot < std::ssize(slots_) && slots_[slot].player ? &slots_[slot] : nullptr;
}

std::vector<StoryAnimations::Slot*> StoryAnimations::oneOrAll(int slot)
{
    std::vector<Slot*> chosen;
    for (int i = 0; i < std::ssize(slots_); ++i)
        if ((slot < 0 || slot == i) && find(i)) chosen.push_back(find(i));
    return chosen;
}

std::optional<int> StoryAnimations::setSSPlay(const Play& play)
{
    if (play.slot < 0 || play.slot >= std::ssize(slots_) || find(play.slot)) return std::nullopt;
    Slot& slot = slots_[play.slot];
    const Ref<GXSSPlayerKemo> player =
        GXSSPlayerKemo::create(play.file, play.isEndless ? 0 : 1, &replacements_);
    player->setPosition(play.place);
    player->setScale(play.scale.x, play.scale.y);
    player->setCallbackForEndOfAnimation(bind(&layer_, [this, &slot] { callBack_SSFinished(slot); }));
    player->setCallbackForUserdata(
        bind(&layer_, [this, &slot](Node*, GXSSUserData* data) { callBack_SSUserData(slot, data->text); }));
    const Ref<Layer> layer = Layer::create();
    layer->addChild(player);
    layer_.addChild(layer, zOfDepth(depth_));

    slot = {play, layer, player, true};
    tapEndsSignals_ |= play.takesTaps;
    return player->getTotalFrame();
}

void StoryAnimations::remove(Slot& slot)
{
    if (slot.layer) slot.layer->remove();
    slot = {};
}

void StoryAnimations::setSSMove(int index, Point offset, float seconds, StoryEnd& end)
{
    // The layer carries the end: the animation may be over and gone before its move is.
    if (const Slot* slot = find(index)) {
        slot->player->run(moveBy(seconds, offset));
        end.run(&layer_, delay(seconds));
    }
}

void StoryAnimations::SS_Rot(int index, Point pivot, int angle, float seconds, StoryEnd& end)
{
    const Slot* slot = find(index);
    if (!slot) return;
    slot->layer->setAnchor(pivot.x / View::kDesign.width, pivot.y / View::kDesign.height);
    slot->layer->run(angle < 0 ? rotateTo(seconds, angle) : rotateBy(seconds, angle));
    end.run(&layer_, delay(seconds));
}

void StoryAnimations::SS_Int(int index, Colour colour, float seconds, StoryEnd& end)
{
    for (const Slot* slot : oneOrAll(index))
        slot->player->run(tintTo(seconds, colour));
    if (index < 0 || find(index)) end.run(&layer_, delay(seconds));
}

void StoryAnimations::setSSfadeOut(int index, float seconds)
{
    Slot* slot = find(index);
    if (!slot) return;
    const auto gone = [this, slot] {
        callBack_SSctrl(*slot); // its last chance
        remove(*slot);
    };
    slot->player->run(sequence({fadeTo(seconds, 0), call(bind(&layer_, gone))}));
}

void StoryAnimations::setSSStop(int index)
{
    for (Slot* slot : oneOrAll(index))
        remove(*slot);
}

void StoryAnimations::setPaused(int index, bool paused)
{
    for (Slot* slot : oneOrAll(index)) {
        paused ? slot->player->pause() : slot->player->play();
        slot->isPlaying = !paused;
    }
}

bool StoryAnimations::await(int index)
{
    const Slot* slot = find(index);
    signaller_ = slot && slot->isPlaying && slot->player->isRun() ? slot : nullptr;
    return signaller_;
}

bool StoryAnimations::isAnyAwaited() const
{
    return std::ranges::any_of(slots_, [](const Slot& slot) { return slot.play.isAwaited; });
}

void StoryAnimations::beginSkipping()
{
    isSkipping_ = true;
    signaller_ = nullptr;
    for (Slot& slot : slots_)
        slot.play.isAwaited = false;
}

bool StoryAnimations::takeTap()
{
    const bool isTaken = std::ranges::any_of(slots_, [](const Slot& slot) { return slot.play.takesTaps; });
    if (isTaken && std::exchange(tapEndsSignals_, false))
        for (Slot& slot : slots_)
            slot.play.hearsSignals = false;
    return isTaken;
}

void StoryAnimations::callBack_SSFinished(Slot& slot)
{
    const bool wasAwaited = std::exchange(slot.play.isAwaited, false);
    slot.play.hearsSignals = slot.play.takesTaps = false;
    if (!isSkipping_ && !slot.play.stays) remove(slot);
    wasAwaited ? goOn_(&layer_) : callBack_SSctrl(slot);
}

void StoryAnimations::callBack_SSUserData(Slot& slot, std::string_view text)
{
    const size_t colon = text.find(':');
    if (!slot.play.hearsSignals || colon == std::string_view::npos) return;
    const std::string_view key = text.substr(0, colon);
    if (key == "jump") {
        int frame = 0;
        std::from_chars(text.data() + colon + 1, text.data() + text.size(), frame);
        slot.player->setFrameNo(frame);
    } else if (key == "pause") {
        slot.player->setFrameNo(slot.player->getFrameNo() + 1);
        slot.player->pause();
        slot.isPlaying = false;
    } else if (key != "ctrl") {
        return;
    }
    callBack_SSctrl(slot);
}

void StoryAnimations::callBack_SSctrl(const Slot& slot)
{
    if (&slot != signaller_) return;
    signaller_ = nullptr;
    goOn_(&layer_);
}
