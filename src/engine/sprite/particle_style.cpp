/*
 * Builds a particle style from a JSON file. One overload of `read` per kind of value turns a field
 * into its part of the style, and the larger ones call the smaller for their members. They write
 * into a style that already holds its defaults, so a file needs to name only what differs. A file
 * that can't be read, or whose root isn't an object, is logged and gives no style.
 */
#include "engine/sprite/particle_style.h"

#include "engine/base/log.h"
#include "engine/files/files.h"
#include "engine/files/json.h"

namespace engine {

namespace {

void read(const Json& field, float& value)
{
    value = field.number(value);
}

void read(const Json& field, Varied& value)
{
    // A plain 5 becomes {5, 0} and [5, 2] becomes {5, 2}; a field of another kind leaves the value
    // as it was.
    if (field.isNumber()) value = {field.number(), 0};
    if (field.isArray()) value = {field[0].number(), field[1].number()};
}

void read(const Json& field, std::optional<Varied>& value)
{
    // Null keeps the optional as it is, so a value left out stays distinct from one given as 0.
    if (field.isNull()) return;
    Varied present = value.value_or(Varied());
    read(field, present);
    value = present;
}

void read(const Json& field, VariedColour& colour)
{
    // A shorter array leaves the remaining channels at their defaults, and surplus items are
    // ignored.
    for (size_t i = 0; i < field.items().size() && i < colour.size(); ++i)
        read(field[i], colour[i]);
}

void read(const Json& field, Point& point)
{
    if (field.isArray()) point = {field[0].number(), field[1].number()};
}

void read(const Json& field, ParticleStyle::Throw& thrown)
{
    read(field["x"], thrown.x);
    read(field["y"], thrown.y);
    read(field["angle"], thrown.angle);
    read(field["speed"], thrown.speed);
    read(field["gravity"], thrown.gravity);
    read(field["outward"], thrown.outward);
    read(field["sideways"], thrown.sideways);
}

void read(const Json& field, std::optional<ParticleStyle::Circle>& circle)
{
    // The circle exists only if the file has an object for it; even an empty object creates one,
    // with default values.
    if (!field.isObject()) return;
    ParticleStyle::Circle& led = circle.emplace(ParticleStyle::Circle{});
    read(field["angle"], led.angle);
    read(field["radius"], led.radius);
    read(field["endRadius"], led.endRadius);
    read(field["turn"], led.turn);
}

ParticleStyle::Place placeNamed(const std::string& name)
{
    if (name == "relative") return ParticleStyle::Place::Relative;
    if (name == "grouped") return ParticleStyle::Place::Grouped;
    // Unknown names end up here too, as does an empty one.
    return ParticleStyle::Place::Free;
}

} // namespace

std::optional<ParticleStyle> ParticleStyle::read(const std::string& name)
{
    const auto file = Files::read(name);
    const auto json =
        file ? Json::parse({reinterpret_cast<const char*>(file->data()), file->size()}) : std::nullopt;
    if (!json || !json->isObject()) {
        log("No such particle file: " + name);
        return std::nullopt;
    }
    const Json& fields = *json;
    ParticleStyle style;
    style.picture = fields["picture"].text();
    style.place = placeNamed(fields["place"].text());
    const Json& blend = fields["blend"];
    if (blend.isArray()) {
        style.blend = {static_cast<uint16_t>(blend[0].integer()), static_cast<uint16_t>(blend[1].integer())};
    }
    // Limits the count whatever the file asks for: 20000 becomes 10000, and -5 becomes 0.
    style.count = std::clamp(fields["count"].integer(style.count), 0, 10000);
    // The qualifier is needed, because inside this member function a plain `read` would find only
    // `ParticleStyle::read`.
    engine::read(fields["duration"], style.duration);
    engine::read(fields["rate"], style.rate);
    engine::read(fields["life"], style.life);
    engine::read(fields["size"], style.size);
    engine::read(fields["endSize"], style.endSize);
    engine::read(fields["spin"], style.spin);
    engine::read(fields["endSpin"], style.endSpin);
    engine::read(fields["startColour"], style.startColour);
    engine::read(fields["middleColour"], style.middleColour);
    engine::read(fields["endColour"], style.endColour);
    engine::read(fields["thrown"], style.thrown);
    engine::read(fields["circle"], style.circle);
    return style;
}

} // namespace engine
