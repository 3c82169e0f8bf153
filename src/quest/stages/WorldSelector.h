#pragma once

#include "game/ui/list/BannerList.h"

#include <functional>

/// The three worlds at the top of the stage list: story, special stages and side maps. They stand in a ring
/// that is turned by a swipe or a tap, but not before the first stage is cleared.
class WorldSelector : public engine::Layer, private BannerListLayerEventListener {
public:
    enum Turn { kPrevious = -1, kNext = 1 };
    using Turned = std::function<void(Turn)>;

    /// Its frame hides what lies above this height.
    static constexpr float kLowerEdge = 366;

    /// `turned` is called when the ring has come to rest on another world.
    static engine::Ref<WorldSelector> create(int part, Turned turned)
    {
        return engine::make<WorldSelector>(part, std::move(turned));
    }
    WorldSelector(int part, Turned turned) : part_(part), turned_(std::move(turned)) {}

    /// The `StagePart` that such a turn leads to.
    static int partAfter(int part, Turn turn);

    void touchesMoved(const engine::Touches& touches) override;

protected:
    bool init() override;

private:
    void addRing();
    void addArrow(engine::Node* frame, const char* picture, float x, float outwards);
    void turn(Turn turn);
    void cameToRest();

    void bannerListTouchEnded(BannerList* list, const BannerListEventArgs& args) override;
    void bannerListTouchCancelled(BannerList* list, const BannerListEventArgs&) override { list->relocate(); }

    const int part_;
    const Turned turned_;
    BannerList* ring_ = nullptr; // child
};
