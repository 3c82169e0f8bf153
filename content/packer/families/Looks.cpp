/*
 * Builds a Creature from a JSON description: the constructor takes the basic traits, "look" then
 * overwrites single fields by name, and mood and eyes are settled last.
 */
#include "Files.h"
#include "drawing/Creature.h"
#include "families/Families.h"

#include <map>
#include <string>

namespace art {

namespace {

// Maps "look" keys to the text fields they set; a key found neither here nor in kColours goes to
// content::fail.
const std::map<std::string, std::string Creature::*> kWords = {
    {"build", &Creature::build},   {"pose", &Creature::pose},           {"mood", &Creature::mood},
    {"outfit", &Creature::outfit}, {"gear", &Creature::gear},           {"weapon", &Creature::weapon},
    {"other", &Creature::other},   {"splendour", &Creature::splendour},
};
const std::map<std::string, Colour Creature::*> kColours = {
    {"fur", &Creature::fur}, {"cloth", &Creature::cloth}, {"trim", &Creature::trim}};

} // namespace

Creature creatureOf(const content::Json& values)
{
    Creature creature(values["animal"].text("fox"), values["element"].text("red"),
                      int(values["seed"].number()), int(values["rarity"].number(1)));
    for (const auto& [key, value] : values["look"].members()) {
        if (kWords.contains(key))
            creature.*kWords.at(key) = value.text();
        else if (kColours.contains(key))
            creature.*kColours.at(key) = colourOf(value.text());
        else
            content::fail("a look has no \"" + key + "\"");
    }
    // Follows the loop so that a mood from "look" is the fallback, and precedes the eyes, which
    // default to closed if the final mood is "asleep".
    creature.mood = values["mood"].text(creature.mood);
    creature.eyesClosed = values["asleep"].flag(creature.mood == "asleep");
    return creature;
}

Creature creatureOf(const Recipe& recipe)
{
    return creatureOf(recipe.values);
}

Creature travellerOf(const content::Json& values)
{
    Creature creature = creatureOf(values);
    // Set here because no key of "look" reaches this field.
    creature.isTravelling = true;
    return creature;
}

} // namespace art
