#pragma once

#include "framework/core/json/CXJsonValue.h"

#include <cstdint>
#include <random>
#include <string>

/// Makes skill files in which any kinds meet. The same seed makes the same files.
class RandomSkills {
public:
    using Object = gorvanApp::util::CXJsonValue::Object;

    explicit RandomSkills(uint32_t seed) : random_(seed) {}

    /// Any skill; a command is one that the player switches on.
    std::string skill(bool isCommand = false);
    /// One that calls or sends off units, keeps them in the reserve, or lets them fight for the other side.
    std::string swappingSkill(bool isCommand);
    /// One of which some keys are known.
    std::string skillWith(const Object& keys);
    /// A file that nobody would write: values out of all bounds or of another type, and cut short at times.
    std::string brokenSkill();
    /// The same file, with animations for its skills. Some of these are broken.
    std::string animated(const std::string& file);

private:
    using Value = gorvanApp::util::CXJsonValue;

    Object make(int depth);
    Object asCommand(Object skill);
    Object area();
    Object state(int depth);
    Object gadget(int depth);
    Object smashEffect();
    Value bent(const Value& value);
    Value animated(const Value& value);
    Object animation();

    int number(int from, int to);
    bool chance(int percent);
    template <class T>
    T oneOf(std::initializer_list<T> values);
    int kindOf(const std::string& family);

    std::mt19937 random_;
};
