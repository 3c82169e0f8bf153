#pragma once

#include <string>
#include <vector>

namespace host {

/// One line of a player script.
struct Command {
    std::string file;
    size_t line = 0;                ///< counted from 1
    std::string text;               ///< as it stands in the file
    std::string name;               ///< the first word
    std::vector<std::string> words; ///< the others, without their quotation marks
    bool isMisquoted = false;       ///< the closing quotation mark is missing

    /// "home.play:12: tap 160 240"
    std::string describe() const;
};

/// Splits a script into its commands. A word with blanks stands in quotation marks, `#` begins a comment, and
/// a JSON value at the end of a line is one word.
std::vector<Command> parseScript(const std::string& text, const std::string& file = {});

/// A script as it's played.
struct Script {
    std::string player;            ///< of a first line `player NAME`
    std::vector<Command> commands; ///< with those of the file in the place of each `include FILE`
    std::string problem;           ///< why it can't be played, or empty
};
/// Included files are looked for beside the one that names them.
Script loadScript(const std::string& path);

} // namespace host
