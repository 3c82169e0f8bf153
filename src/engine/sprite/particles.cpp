/*
 * Keeps a swarm of short-lived quads going, each on its own random course. An update first lets
 * new particles be born, then ages those it holds, moves the survivors and removes the dead; once
 * the emission has ended and the last one is gone, updates stop. A particle remembers where the
 * emitter stood at its birth and its own offset from there, and drawing brings the two together in
 * the emitter's present space. Chance comes from std::rand, whose state the whole program shares.
 */
#include "engine/sprite/particles.h"

#include <cmath>
#include <cstdlib>

namespace engine {

namespace {

float chosen(const Varied& varied)
{
    // The swing lies between -1 and 1, so a value of 100 with variance 20 gives 80 to 120.
    const float swing = static_cast<float>(std::rand()) / static_cast<float>(RAND_MAX) * 2 - 1;
    return varied.value + varied.variance * swing;
}

std::array<float, 4> chosen(const VariedColour& colour)
{
    std::array<float, 4> channels;
    for (size_t i = 0; i < 4; ++i)
        channels[i] = std::clamp(chosen(colour[i]), 0.0f, 1.0f);
    return channels;
}

Point direction(float angle)
{
    return {std::cos(radians(angle)), std::sin(radians(angle))};
}

/// How fast a value has to change to reach `end` when the life is over.
float changeTo(const std::optional<Varied>& end, float start, float life)
{
    // From 16 to 4 in 2 seconds is -6 a second. A life of 0 would divide by zero, so nothing
    // changes then.
    return end && life > 0 ? (chosen(*end) - start) / life : 0;
}

} // namespace

Ref<Particles> Particles::create(const std::string& file)
{
    const auto style = ParticleStyle::read(file);
    return style ? create(*style) : nullptr;
}

Ref<Particles> Particles::create(const ParticleStyle& style)
{
    return make<Particles>(style);
}

Particles::Particles(const ParticleStyle& style) : style_(style) {}

bool Particles::init()
{
    texture_ = Textures::load(style_.picture);
    if (!texture_) return false;
    particles_.reserve(static_cast<size_t>(style_.count));
    startUpdate();
    return Node::init();
}

Transform Particles::toHome() const
{
    if (style_.place == ParticleStyle::Place::Free) return worldTransform();
    return style_.place == ParticleStyle::Place::Relative ? localTransform() : Transform();
}

Particles::Particle Particles::born() const
{
    Particle p{};
    p.origin = toHome().apply(Point());
    p.life = std::max(0.0f, chosen(style_.life));
    p.halfLife = p.life / 2;
    p.size = std::max(0.0f, chosen(style_.size));
    p.sizeChange = changeTo(style_.endSize, p.size, p.life);
    p.spin = chosen(style_.spin);
    p.spinChange = changeTo(style_.endSpin, p.spin, p.life);

    p.colour = chosen(style_.startColour);
    p.middle = chosen(style_.middleColour);
    const Channels end = chosen(style_.endColour);
    // Each half has its own slope: from start to middle, then from middle to end. Without a life
    // both keep the 0 they were initialised with.
    for (size_t i = 0; i < 4 && p.halfLife > 0; ++i) {
        p.change[i] = (p.middle[i] - p.colour[i]) / p.halfLife;
        p.changeAfterMiddle[i] = (end[i] - p.middle[i]) / p.halfLife;
    }

    if (style_.circle) {
        p.angle = chosen(style_.circle->angle);
        p.turn = chosen(style_.circle->turn);
        p.radius = chosen(style_.circle->radius);
        p.radiusChange = changeTo(style_.circle->endRadius, p.radius, p.life);
        p.place = direction(p.angle) * p.radius;
    } else {
        const ParticleStyle::Throw& thrown = style_.thrown;
        p.place = {chosen(thrown.x), chosen(thrown.y)};
        p.speed = direction(chosen(thrown.angle)) * chosen(thrown.speed);
        p.outward = chosen(thrown.outward);
        p.sideways = chosen(thrown.sideways);
    }
    return p;
}

void Particles::emit(float seconds)
{
    if (!emits_) return;
    due_ += style_.rate * seconds;
    // At rate 50 a step of 0.05 seconds adds 2.5: two are born and 0.5 waits for the next step.
    for (; due_ >= 1 && alive() < style_.count; due_ -= 1)
        particles_.push_back(born());
    due_ = std::min(due_, 1.0f); // who found no room isn't born later
    time_ += seconds;
    if (style_.duration >= 0 && time_ >= style_.duration) stop();
}

void Particles::move(Particle& p, float seconds) const
{
    if (style_.circle) {
        p.angle += p.turn * seconds;
        p.radius += p.radiusChange * seconds;
        p.place = direction(p.angle) * p.radius;
    } else {
        const float away = p.place.length();
        // Right at the birthplace there is no way out, so both directions are zero there instead
        // of a division by zero.
        const Point out = away > 0 ? p.place / away : Point();
        const Point across(-out.y, out.x);
        p.speed += (style_.thrown.gravity + out * p.outward + across * p.sideways) * seconds;
        p.place += p.speed * seconds;
    }
    p.size = std::max(0.0f, p.size + p.sizeChange * seconds);
    p.spin += p.spinChange * seconds;
    // A halfLife of 0 also marks the second half as begun, so this switch happens once. Taking the
    // middle colour as it is sheds what the steps have missed it by.
    if (p.halfLife > 0 && p.life < p.halfLife) {
        p.halfLife = 0;
        p.colour = p.middle;
        p.change = p.changeAfterMiddle;
    }
    for (size_t i = 0; i < 4; ++i)
        p.colour[i] += p.change[i] * seconds;
}

void Particles::update(float seconds)
{
    emit(seconds);
    for (size_t i = 0; i < particles_.size();) {
        Particle& particle = particles_[i];
        particle.life -= seconds;
        if (particle.life > 0) {
            move(particle, seconds);
            ++i;
        } else {
            // The last particle fills the gap, so removal is cheap but the order changes; i stays,
            // as the newcomer hasn't been aged yet.
            particle = particles_.back();
            particles_.pop_back();
        }
    }
    if (!active()) stopUpdate();
}

void Particles::draw(Renderer& renderer)
{
    const Transform fromHome = toHome().inverse();
    const Rect whole(0, 0, 1, 1);
    Paint paint{.texture = texture_, .blend = style_.blend};
    const Colour tint = drawnColour();
    for (const Particle& p : particles_) {
        const auto channel = [&](size_t i, int own) {
            return Colour::channel(static_cast<int>(p.colour[i] * static_cast<float>(own) + 0.5f));
        };
        paint.tint = {channel(0, tint.r), channel(1, tint.g), channel(2, tint.b)};
        paint.opacity = channel(3, drawnOpacity());
        // Only the origin goes through the inverse; the offset is added along the emitter's
        // present axes.
        const Point centre = fromHome.apply(p.origin) + p.place;
        const Point x = direction(-p.spin) * (p.size / 2); // clockwise, as all turns
        const Point y(-x.y, x.x);
        renderer.quad(paint, {centre - x - y, centre + x - y, centre - x + y, centre + x + y}, whole);
    }
}

} // namespace engine
