#pragma once

#include <string>
#include <vector>

namespace host {

/// One line of a player script.
struct Command {
    size_t line = 0;                ///< counted from 1
    std::string text;               ///< as it stands in the file
    std::string name;               ///< the first word
    std::vector<std::string> words; ///< the others, without their quotation marks
};

/// Splits a script into its commands. A word with blanks stands in quotation marks, `#` begins a comment, and
/// a JSON value at the end of a line is one word.
std::vector<Command> parseScript(const std::string& text);

} // namespace host
