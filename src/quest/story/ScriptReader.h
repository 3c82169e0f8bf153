#pragma once

#include "engine/base/geometry.h"
#include "engine/files/files.h"
#include "quest/story/StoryOp.h"

#include <array>
#include <optional>
#include <string>

/// One command with its operands, the numbers and the texts each in their order.
struct StoryCommand {
    StoryOp op = StoryOp::End;
    std::array<int, 7> words{};
    std::array<std::string, 2> texts;

    // What the words from `index` on mean.
    float seconds(int index) const { return static_cast<float>(words[index]) / 30; }
    /// For commands where a time below one tick means the usual one.
    float secondsOrUsual(int index) const { return words[index] < 1 ? kUsualSeconds : seconds(index); }
    engine::Point point(int index) const { return engine::Point(words[index], words[index + 1]); }
    engine::Point hundredths(int index) const { return point(index) / 100; }
    engine::Colour colour(int index) const
    {
        return {words[index] & 255, words[index + 1] & 255, words[index + 2] & 255};
    }

    static constexpr float kUsualSeconds = 0.7f;
};

/// Goes through a script file, a command at a time. The files are downloaded, so nothing in them is trusted.
class ScriptReader {
public:
    explicit ScriptReader(engine::Bytes file = {});

    /// Nothing at the end of the stream, and where the file is cut or makes no sense: the operands of an
    /// unknown command can't be passed over.
    std::optional<StoryCommand> next();

private:
    std::optional<int> readNextData();

    engine::Bytes file_;
    size_t position_ = 0;
    size_t end_ = 0; // no command begins from here on
};
