#include "engine/input/touch_router.h"

#include "engine/base/log.h"
#include "engine/director/director.h"
#include "engine/scene/layer.h"
#include "engine/ui/reach.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

constexpr float kStillATap = 10; // points; who goes further pulls
constexpr float kSamePlace = 20;
constexpr double kDoubleTapSeconds = 23.5 * Director::kFrameSeconds; // 24 frames, where each keeps its time
constexpr double kRunSeconds = 2 * kDoubleTapSeconds; // who taps on and on does so a little too long

/// Asked before each call, because the one before may have switched the layer off or changed the scene.
bool hears(const Layer& layer, TouchMode mode)
{
    return layer.isOnStage() && layer.isTouchable() && layer.touchMode() == mode;
}

/// Input that comes after a change of scene was meant for the old one, so it's dropped.
bool isDropping()
{
    return Director::get().isChangingScene();
}

void call(Layer& layer, TouchPhase phase, Touch* touch)
{
    switch (phase) {
    case TouchPhase::Began: break;
    case TouchPhase::Moved: layer.touchMoved(touch); break;
    case TouchPhase::Ended: layer.touchEnded(touch); break;
    case TouchPhase::Cancelled: layer.touchCancelled(touch); break;
    }
}

void call(Layer& layer, TouchPhase phase, const Touches& touches)
{
    switch (phase) {
    case TouchPhase::Began: layer.touchesBegan(touches); break;
    case TouchPhase::Moved: layer.touchesMoved(touches); break;
    case TouchPhase::Ended: layer.touchesEnded(touches); break;
    case TouchPhase::Cancelled: layer.touchesCancelled(touches); break;
    }
}

bool isEnd(TouchPhase phase)
{
    return phase == TouchPhase::Ended || phase == TouchPhase::Cancelled;
}

} // namespace

TouchRouter& TouchRouter::get()
{
    static TouchRouter router;
    return router;
}

void TouchRouter::entered(Layer& layer)
{
    layers_.push_back(&layer);
    sorted_ = false;
}

void TouchRouter::left(Layer& layer)
{
    drop(layer);
    // Who leaves has as a rule entered late, and stands near one of the ends.
    if (const auto place = std::ranges::find(layers_, &layer); place != layers_.end()) layers_.erase(place);
}

const std::vector<Layer*>& TouchRouter::layers()
{
    if (!sorted_) {
        std::ranges::sort(layers_, [](const Layer* a, const Layer* b) {
            if (a->touchPriority() != b->touchPriority()) return a->touchPriority() < b->touchPriority();
            return a->stageOrder() > b->stageOrder();
        });
        sorted_ = true;
    }
    return layers_;
}

void TouchRouter::deliver(TouchPhase phase, std::span<const FingerEvent> events)
{
    for (Finger& finger : fingers_) {
        finger.touch->previous_ = finger.touch->location_;
        finger.inSet = false;
    }
    if (phase == TouchPhase::Began) {
        if (isDropping()) return;
        for (const FingerEvent& event : events) {
            if (Finger* lost = find(event.finger)) lost->inSet = true; // the host has missed its end
        }
        lift();
        for (const FingerEvent& event : events)
            land(event);
        offerSingle();
        offerSets();
        return;
    }
    bool any = false;
    for (const FingerEvent& event : events) {
        Finger* finger = find(event.finger);
        if (!finger) continue;
        finger->inSet = any = true;
        if (phase == TouchPhase::Moved) offerPull(*finger, event.at - finger->touch->start());
        if (phase != TouchPhase::Cancelled) finger->touch->location_ = event.at;
        if (isEnd(phase)) finger->touch->down_ = false;
        if (phase == TouchPhase::Ended) noteLifting(*finger);
    }
    if (!any) return;
    tellSingle(phase);
    tellSets(phase);
    if (isEnd(phase)) lift();
}

/// A button answers a moment after the tap. Who taps once more meanwhile may find something else there.
bool TouchRouter::isForWhatHasGone(Point landing) const
{
    if (!lastLifting_ || distance(landing, lastLifting_->at) > kSamePlace) return false;
    const Director& director = Director::get();
    if (director.secondsBefore() > lastLifting_->until) return false;
    const auto hasGone = [](const Weak<Layer>& layer) {
        return !layer || !layer->isOnStage() || !layer->isTouchable(); // a menu that still fades away
    };
    const bool hasChanged =
        lastLifting_->scene != director.running() || std::ranges::any_of(lastLifting_->tapped, hasGone);
    return hasChanged && !isWantedAgain(landing);
}

/// Whether something there has the purpose of the last tap. What lies over it may still swallow the finger.
bool TouchRouter::isWantedAgain(Point landing) const
{
    return !lastLifting_->purpose.empty() && std::ranges::any_of(layers_, [&](const Layer* layer) {
        return hears(*layer, TouchMode::Single) && layer->purposeAt(landing) == lastLifting_->purpose;
    });
}

void TouchRouter::noteLifting(const Finger& finger)
{
    const double now = Director::get().seconds();
    if (finger.touch->isLate() && finger.claims.empty()) { // nobody has heard of it
        if (lastLifting_ && !lastLifting_->purpose.empty())
            lastLifting_->until = std::min(now + kDoubleTapSeconds, lastLifting_->heard + kRunSeconds);
        return;
    }
    const Point at = finger.touch->location();
    lastLifting_ = {at, now, now + kDoubleTapSeconds, Director::get().running(), {}, {}};
    if (distance(at, finger.touch->start()) > kStillATap) return;
    for (const Claim& claim : finger.claims) {
        if (!claim.layer) continue;
        lastLifting_->tapped.emplace_back(claim.layer);
        if (const std::string_view purpose = claim.layer->purposeAt(at); !purpose.empty())
            lastLifting_->purpose = purpose;
    }
}

void TouchRouter::land(const FingerEvent& event)
{
    const Ref<Touch> touch = make<Touch>(freeId(), event.at);
    touch->late_ = isForWhatHasGone(event.at);
    if (touch->late_) log("A second tap so soon was meant for what has gone, and is dropped");
    fingers_.push_back({.key = event.finger, .touch = touch, .inSet = true});
}

int TouchRouter::freeId() const
{
    int id = 0;
    while (std::ranges::any_of(fingers_, [id](const Finger& finger) { return finger.touch->id() == id; }))
        ++id;
    return id;
}

TouchRouter::Finger* TouchRouter::find(int64_t key)
{
    const auto place = std::ranges::find(fingers_, key, &Finger::key);
    return place == fingers_.end() ? nullptr : &*place;
}

void TouchRouter::copyLayers(TouchMode mode)
{
    round_.clear();
    for (Layer* layer : layers()) {
        if (hears(*layer, mode)) round_.push_back(layer);
    }
}

void TouchRouter::offerSingle()
{
    for (Finger& finger : fingers_) {
        if (!finger.inSet || finger.touch->isLate()) continue;
        copyLayers(TouchMode::Single);
        for (Layer* layer : round_) {
            if (isDropping()) return;
            if (!hears(*layer, TouchMode::Single) || !layer->touchBegan(finger.touch)) continue;
            finger.claims.push_back({layer, TouchMode::Single});
            if (!hears(*layer, TouchMode::Single)) lose(finger, finger.claims.back());
            finger.swallowed = layer->swallowsTouches();
            if (finger.swallowed) break;
        }
    }
}

void TouchRouter::offerSets()
{
    copyLayers(TouchMode::AllTouches);
    for (Layer* layer : round_) {
        if (isDropping()) return;
        if (!hears(*layer, TouchMode::AllTouches)) continue;
        set_.clear();
        for (Finger& finger : fingers_) {
            if (!finger.inSet || finger.touch->isLate() || finger.swallowed) continue;
            finger.claims.push_back({layer, TouchMode::AllTouches});
            set_.push_back(finger.touch);
        }
        if (!set_.empty()) layer->touchesBegan(set_);
    }
}

/// Who pulls a button means the list that it lies on, and who pulls a slider along its track means the
/// slider. They're asked first for the way that the finger mostly goes.
void TouchRouter::offerPull(Finger& finger, Point way)
{
    if (finger.settled || isDropping() || !(finger.swallowed || finger.touch->isLate())) return;
    Point ways[] = {{way.x, 0}, {0, way.y}};
    if (std::abs(way.y) > std::abs(way.x)) std::swap(ways[0], ways[1]);
    for (const Point along : ways) {
        Layer* pulled = along.length() > kStillATap ? findPulled(finger, along) : nullptr;
        if (!pulled) continue;
        finger.settled = true;
        return takeOver(*pulled, finger);
    }
}

/// Who has the finger, or the next around it that goes along. When nobody has heard it land, what lies under
/// it.
Layer* TouchRouter::findPulled(const Finger& finger, Point way)
{
    const auto follows = [&](Layer* layer) {
        return layer && layer->isTouchable() && layer->followsPull(finger.touch, way);
    };
    if (finger.touch->isLate()) {
        const Point landing = finger.touch->start();
        const auto found = std::ranges::find_if(layers(), [&](Layer* layer) {
            return isUnder(*layer, landing) && isReachable(*layer, landing) && follows(layer);
        });
        return found == layers_.end() ? nullptr : *found;
    }
    Node* node = finger.claims.back().layer;
    while (node && !follows(as<Layer>(node)))
        node = node->parent();
    return as<Layer>(node);
}

void TouchRouter::takeOver(Layer& list, Finger& finger)
{
    if (!finger.claims.empty()) {
        if (finger.claims.back().layer == &list) return; // it has the finger already
        lose(finger, finger.claims.back());
    }
    if (std::ranges::count(finger.claims, &list, &Claim::layer)) return; // it has watched from the start
    finger.touch->pull_ = true;
    const TouchMode mode = list.touchMode();
    if (mode == TouchMode::Single && !list.touchBegan(finger.touch)) return;
    finger.claims.push_back({&list, mode});
    if (mode == TouchMode::AllTouches) list.touchesBegan({finger.touch});
}

void TouchRouter::tellSingle(TouchPhase phase)
{
    for (Finger& finger : fingers_) {
        if (!finger.inSet) continue;
        for (Claim& claim : finger.claims) {
            if (isDropping()) return;
            if (!claim.layer || claim.mode != TouchMode::Single) continue;
            Layer* layer = claim.layer;
            if (isEnd(phase)) claim.layer = nullptr; // given its end, so there's nothing left to cancel
            call(*layer, phase, finger.touch);
        }
    }
}

void TouchRouter::tellSets(TouchPhase phase)
{
    round_.clear();
    for (const Finger& finger : fingers_) {
        if (!finger.inSet) continue;
        for (const Claim& claim : finger.claims) {
            if (!claim.layer || claim.mode != TouchMode::AllTouches) continue;
            if (std::ranges::find(round_, claim.layer) == round_.end()) round_.push_back(claim.layer);
        }
    }
    for (Layer* layer : round_) {
        if (isDropping()) return;
        set_.clear();
        for (Finger& finger : fingers_) {
            // Moves also show the fingers that rest, so that nobody overlooks a second one.
            if (!finger.inSet && phase != TouchPhase::Moved) continue;
            for (Claim& claim : finger.claims) {
                if (claim.layer != layer || claim.mode != TouchMode::AllTouches) continue;
                set_.push_back(finger.touch);
                if (isEnd(phase)) claim.layer = nullptr;
            }
        }
        if (!set_.empty()) call(*layer, phase, set_);
    }
}

void TouchRouter::lift()
{
    for (Finger& finger : fingers_) {
        if (!finger.inSet) continue;
        for (Claim& claim : finger.claims)
            lose(finger, claim);
    }
    std::erase_if(fingers_, [](const Finger& finger) { return finger.inSet; });
}

void TouchRouter::lose(Finger& finger, Claim& claim)
{
    if (!claim.layer) return;
    cancels_.push_back({claim.layer, finger.touch, claim.mode});
    claim.layer = nullptr;
}

void TouchRouter::drop(Layer& layer)
{
    for (Finger& finger : fingers_) {
        for (Claim& claim : finger.claims) {
            if (claim.layer == &layer) lose(finger, claim);
        }
    }
}

void TouchRouter::deliverCancels()
{
    if (cancels_.empty()) return;
    // By index and from a list of its own: a layer may drop others while it's told.
    std::vector<Cancel> cancels;
    std::swap(cancels, cancels_);
    for (size_t i = 0; i < cancels.size(); ++i) {
        Layer* layer = cancels[i].layer;
        if (!layer) continue;
        if (cancels[i].mode == TouchMode::Single) {
            layer->touchCancelled(cancels[i].touch);
            continue;
        }
        Touches lost;
        for (size_t j = i; j < cancels.size(); ++j) {
            if (cancels[j].mode != TouchMode::AllTouches || cancels[j].layer.get() != layer) continue;
            lost.push_back(cancels[j].touch);
            if (j > i) cancels[j].layer = nullptr;
        }
        layer->touchesCancelled(lost);
    }
}

void TouchRouter::cancelAll()
{
    for (Finger& finger : fingers_) {
        finger.inSet = true;
        finger.touch->down_ = false;
    }
    lift();
    lastLifting_.reset();
    deliverCancels();
}

} // namespace engine
