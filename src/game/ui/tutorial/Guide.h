#pragma once

#include "engine/sprite/sprite.h"
#include "game/ui/dialog/ModalLayer.h"

#include <functional>
#include <string>
#include <vector>

/// The guide who explains the game from a white box. A lesson that is only read is a table of steps, and each
/// tap on the screen leads to the next:
///
///     Guide::show(this, {{{"ここが ショップだ！"}}, {{"のぞいてみようぜ！", Guide::kAbove}, pointAtShop}},
///                 bind(this, &Lesson::ended));
///
/// A lesson in which the player does something puts its own together, from box, finger and tap.
class Guide : public ModalLayer {
public:
    /// The usual places of the box's middle.
    static constexpr engine::Point kAbove{160, 420}, kBelow{160, 80};

    enum class Entrance { Grow, Slide, SlideDown, None };
    struct Message {
        std::string text;
        engine::Point place = kBelow;
        Entrance entrance = Entrance::Grow;
        bool hasNextMark = false;         ///< a tap leads on
        engine::Point anchor{0.5f, 0.5f}; ///< the point of the box that stands at the place
        float indent = 10;
    };
    static engine::Ref<engine::Sprite> createBox(const Message& message);

    /// Taps on the place, again and again.
    static engine::Ref<engine::Node> createFinger(engine::Point place);
    /// A smaller one, which fades in after the delay. Over the footer it turns round, and points down.
    static engine::Ref<engine::Node> createSmallFinger(engine::Point place, float delaySeconds = 0);

    /// An unseen button as large as the screen, or as the area.
    static engine::Ref<engine::Layer> createTapArea(const engine::Callback& tapped,
                                                    const engine::Rect& area = {0, 0, 320, 480});
    /// The same for a tap that leads on to the next page. Who taps on quickly turns several.
    static engine::Ref<engine::Layer> createPageTurner(const engine::Callback& tapped,
                                                       const engine::Rect& area = {0, 0, 320, 480});
    static constexpr const char* kTurnPage = "turn page"; ///< its purpose

    struct Step {
        Message message;
        /// Adds what is pointed at to the page, which goes when the step is over.
        std::function<void(engine::Node* page)> decorate{};
    };
    /// Nothing else can be touched until the last step has been read. Every box has the next mark.
    static Guide* show(engine::Node* screen, std::vector<Step> steps, const engine::Callback& ended = {});

    /// For a message that comes while the player may still be tapping.
    void ignoreTapsFor(float seconds);

    static constexpr int kZ = 1'000'000;

    Guide(std::vector<Step> steps, engine::Callback ended);

private:
    void showNextStep();
    void hearTaps() { ignoresTaps_ = false; }

    std::vector<Step> steps_;
    size_t next_ = 0;
    bool ignoresTaps_ = false;
    engine::Callback ended_;
};
