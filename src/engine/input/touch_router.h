#pragma once

#include "engine/input/touch.h"

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <vector>

namespace engine {

class Layer;
class Scene;

/// Brings fingers to the layers on stage, and remembers who was given which.
///
/// Lowest priority number first; among equals the layer that entered the stage last. A layer hears only of
/// touches whose began it was given. When it loses them before their end, it's told by a cancel at the start
/// of the next frame.
///
/// A finger that landed on a button in a list, and then goes the list's way, becomes the list's.
///
/// The second half of a double tap isn't for what has come in the place of the scene, dialog or list that the
/// first half was for. Only what has the same purpose hears of it (`Layer::purposeAt`), and a list when the
/// finger turns out to pull.
class TouchRouter {
public:
    static TouchRouter& get();

    /// Layers report themselves; whether they take touches is asked at each touch.
    void entered(Layer& layer);
    void left(Layer& layer);
    /// A priority has changed.
    void reorder() { sorted_ = false; }
    /// The layer loses its touches now and hears of it in the next frame.
    void drop(Layer& layer);

    /// The layers on stage in the order in which they're asked; valid until one enters or leaves.
    const std::vector<Layer*>& layers();

    /// Fingers that began, moved or ended together.
    void deliver(TouchPhase phase, std::span<const FingerEvent> events);
    /// Tells the layers that lost touches since the last frame.
    void deliverCancels();
    /// Whether a finger that lands there now is the second half of a double tap, meant for what was there.
    bool isForWhatHasGone(Point landing) const;
    /// Every finger is taken off the glass; the layers hear of it at once.
    void cancelAll();

private:
    /// A layer that was given the touch and hasn't been given its end.
    struct Claim {
        Layer* layer; ///< null when it lost the touch
        TouchMode mode;
    };
    struct Finger {
        int64_t key;
        Ref<Touch> touch;
        std::vector<Claim> claims;
        bool swallowed = false;
        bool settled = false; ///< its way has shown whether a list pulls it
        bool inSet = false;   ///< belongs to the events being delivered
    };
    struct Cancel {
        Weak<Layer> layer;
        Ref<Touch> touch;
        TouchMode mode;
    };

    /// Where a finger was last lifted, and from what.
    struct Lifting {
        Point at;
        double heard; ///< when, by the director's clock
        double until; ///< so long another tap there means the same
        Weak<Scene> scene;
        std::vector<Weak<Layer>> tapped; ///< none after a pull
        std::string purpose;             ///< of the tap
    };

    Finger* find(int64_t key);
    void land(const FingerEvent& event);
    void noteLifting(const Finger& finger);
    bool isWantedAgain(Point landing) const;
    int freeId() const;
    void offerSingle();
    void offerSets();
    void offerPull(Finger& finger, Point way);
    Layer* findPulled(const Finger& finger, Point way);
    void takeOver(Layer& list, Finger& finger);
    void tellSingle(TouchPhase phase);
    void tellSets(TouchPhase phase);
    void lift();
    void lose(Finger& finger, Claim& claim);
    void copyLayers(TouchMode mode);

    std::vector<Layer*> layers_;
    bool sorted_ = true;
    std::vector<Finger> fingers_;
    std::optional<Lifting> lastLifting_;
    std::vector<Cancel> cancels_;
    std::vector<Layer*> round_; ///< the copy that a round walks
    Touches set_;
};

} // namespace engine
