#include "host/script/Script.h"

#include <filesystem>
#include <fstream>
#include <iterator>
#include <optional>
#include <sstream>

namespace host {

namespace {

constexpr char kBlanks[] = " \t\r";

/// Takes a word in quotation marks off the front; \" and \n mean what they mean elsewhere.
std::string takeQuoted(std::string& rest, bool& isMisquoted)
{
    std::string word;
    size_t i = 1;
    for (; i < rest.size() && rest[i] != '"'; ++i) {
        const bool escaped = rest[i] == '\\' && i + 1 < rest.size();
        if (escaped) ++i;
        word += escaped && rest[i] == 'n' ? '\n' : rest[i];
    }
    if (i == rest.size()) isMisquoted = true;
    rest.erase(0, i + 1);
    return word;
}

std::string takeWord(std::string& rest, bool& isMisquoted)
{
    if (rest[0] == '"') return takeQuoted(rest, isMisquoted);
    const bool json = rest[0] == '{' || rest[0] == '[';
    const size_t end = json ? rest.find_last_not_of(kBlanks) + 1 : rest.find_first_of(kBlanks);
    std::string word = rest.substr(0, end);
    rest.erase(0, end);
    return word;
}

Command parseLine(const std::string& line, const std::string& file, size_t number)
{
    Command command{.file = file, .line = number, .text = line};
    command.text.erase(0, line.find_first_not_of(kBlanks));
    std::string rest = line;
    for (;;) {
        rest.erase(0, rest.find_first_not_of(kBlanks));
        if (rest.empty() || rest[0] == '#') return command;
        std::string word = takeWord(rest, command.isMisquoted);
        if (command.name.empty()) {
            command.name = std::move(word);
        } else {
            command.words.push_back(std::move(word));
        }
    }
}

/// Scripts are the developer's own, so they may also come through a pipe.
std::optional<std::string> read(const std::filesystem::path& path)
{
    std::ifstream file(path);
    file.peek(); // a folder can be opened, too
    if (!file.is_open() || file.bad()) return std::nullopt;
    return std::string(std::istreambuf_iterator<char>(file), {});
}

void append(Script& script, const std::filesystem::path& path, int depth)
{
    constexpr int kDeepest = 8; // deeper than this, files include each other
    const std::optional<std::string> text = read(path);
    if (!text || depth > kDeepest) {
        script.problem = "The script " + path.string() + (text ? " includes itself.\n" : " can't be read.\n");
        return;
    }
    for (Command& command : parseScript(*text, path.filename())) {
        const bool hasOneWord = command.words.size() == 1;
        if (command.name == "include" && hasOneWord) {
            append(script, path.parent_path() / command.words[0], depth + 1);
        } else if (command.name == "player" && hasOneWord && script.commands.empty()) {
            script.player = command.words[0];
        } else {
            script.commands.push_back(std::move(command));
        }
    }
}

} // namespace

std::string Command::describe() const
{
    return file + ':' + std::to_string(line) + ": " + text;
}

Script loadScript(const std::string& path)
{
    Script script;
    append(script, path, 0);
    return script;
}

std::vector<Command> parseScript(const std::string& text, const std::string& file)
{
    std::vector<Command> commands;
    std::istringstream lines(text);
    std::string line;
    for (size_t number = 1; std::getline(lines, line); ++number) {
        Command command = parseLine(line, file, number);
        if (!command.name.empty()) commands.push_back(std::move(command));
    }
    return commands;
}

} // namespace host
