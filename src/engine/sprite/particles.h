#pragma once

#include "engine/render/texture.h"
#include "engine/scene/node.h"
#include "engine/sprite/particle_style.h"

#include <vector>

namespace engine {

/// An emitter and the particles that it gave birth to: sparks, smoke, confetti. It begins at once and moves
/// while it's on the stage.
class Particles : public Node {
public:
    /// From a particle file. Null when it or its picture is missing.
    static Ref<Particles> create(const std::string& file);
    static Ref<Particles> create(const ParticleStyle& style);
    explicit Particles(const ParticleStyle& style);

    /// No more are born; those that live go on.
    void stop() { emits_ = false; }
    /// Until the last one has died.
    bool active() const { return emits_ || !particles_.empty(); }
    int alive() const { return static_cast<int>(particles_.size()); }

    void update(float seconds) override;
    bool hasOpacity() const override { return true; }

protected:
    bool init() override;
    void draw(Renderer& renderer) override;

private:
    using Channels = std::array<float, 4>;

    struct Particle {
        Point origin; // of the emitter at birth, in the space that the particle stays in
        Point place;  // from there
        Point speed;
        float outward, sideways;
        float angle, turn, radius, radiusChange; // on a circle
        float life, halfLife;                    // left
        float size, sizeChange;
        float spin, spinChange;
        Channels colour, change, middle, changeAfterMiddle;
    };

    void emit(float seconds);
    Particle born() const;
    void move(Particle& particle, float seconds) const;
    Transform toHome() const; // from the emitter's space to the one that particles stay in

    const ParticleStyle style_;
    Ref<Texture> texture_;
    std::vector<Particle> particles_;
    float time_ = 0; // since the emission began
    float due_ = 0;  // parts of particles that should have been born
    bool emits_ = true;
};

} // namespace engine
