#include "quest/story/ScriptReader.h"

#include <algorithm>

ScriptReader::ScriptReader(engine::Bytes file) : file_(std::move(file))
{
    const int length = std::max(0, readNextData().value_or(0));
    end_ = position_ + length;
}

std::optional<int> ScriptReader::readNextData()
{
    if (position_ + 2 > file_.size()) return std::nullopt;
    position_ += 2;
    return static_cast<int16_t>(file_[position_ - 2] | file_[position_ - 1] << 8);
}

std::optional<StoryCommand> ScriptReader::next()
{
    const std::optional<int> number = position_ < end_ ? readNextData() : std::nullopt;
    if (!number || *number < static_cast<int>(StoryOp::End) ||
        *number > static_cast<int>(StoryOp::CancelBlock))
        return std::nullopt;

    StoryCommand command{static_cast<StoryOp>(*number)};
    auto word = command.words.begin();
    auto text = command.texts.begin();
    for (const char kind : kStoryOpForms[*number + 1].operands) {
        const std::optional<int> value = readNextData();
        if (!value) return std::nullopt;
        if (kind == 'w') {
            *word++ = *value;
            continue;
        }
        if (*value < 0 || *value > kLongestStoryText || position_ + *value > file_.size())
            return std::nullopt;
        text++->assign(file_.begin() + position_, file_.begin() + position_ + *value);
        position_ += *value;
    }
    return command;
}
