/*
 * Compiles story scripts, written as lines of words, into a stream of two-byte words and texts
 * with its length in front. Lines either define phrases and numbers or are commands; a phrase is
 * expanded where it's called, and its lines go through the same path as commands written out. A
 * mistake ends in refuse, which names the script and the line being read. A common file of
 * definitions is put in front of every script.
 */
#include "makers/Stories.h"

#include "Files.h"
#include "makers/Makers.h"
#include "quest/story/StoryOp.h"

#include <algorithm>
#include <charconv>
#include <filesystem>
#include <iomanip>
#include <map>
#include <sstream>

namespace content {

namespace {

using Words = std::vector<std::string>;

// The length is stored in one two-byte word, and up to this bound it stays positive even when read
// as signed.
constexpr size_t kLongestStream = 32767;

/// A line's words; those in quotation marks may hold blanks, and | for a line break.
Words split(const std::string& line)
{
    Words words;
    std::istringstream stream(line);
    // Blanks are skipped before peek, so that # is seen at the start of a word. Inside a word or
    // quotation marks it is an ordinary character.
    for (std::string word; stream >> std::ws && stream.peek() != '#' && stream >> std::quoted(word);)
        words.push_back(word);
    return words;
}

// The low byte comes first, and only the low 16 bits are kept: 300 becomes 2C 01, and -2 becomes
// FE FF.
void appendWord(std::string& bytes, int word)
{
    bytes += {static_cast<char>(word & 255), static_cast<char>(word >> 8 & 255)};
}

// Serves for one script: numbers, phrases and the stream pile up in it and are never cleared.
class Compiler {
public:
    explicit Compiler(std::string name) : name_(std::move(name)) {}

    std::string compile(const std::string& source)
    {
        std::istringstream lines(source);
        // Points into phrases_, which is a map, so it stays valid while more phrases are added.
        std::vector<Words>* phrase = nullptr; // being defined
        while (std::getline(lines, line_)) {
            const Words words = split(line_);
            if (words.empty()) continue;
            // Indented lines are stored unread while a phrase is open, so their numbers are looked
            // up only when the phrase is called. Blank lines and comments don't close it.
            if (phrase && line_.starts_with(' ')) {
                phrase->push_back(words);
            } else if (words[0] == "phrase" && words.size() == 2) {
                phrase = &phrases_[words[1]];
            } else if (words[0] == "number" && words.size() == 3) {
                numbers_[words[1]] = number(words[2]);
            } else {
                phrase = nullptr;
                add(words);
            }
        }
        if (stream_.size() > kLongestStream) refuse("the script is too long");
        std::string file;
        appendWord(file, static_cast<int>(stream_.size()));
        return file + stream_;
    }

private:
    [[noreturn]] void refuse(const std::string& problem) const
    {
        fail(name_ + ": " + problem + ": " + line_);
    }

    /// A number, a name for one, or a sum of those.
    int number(const std::string& word) const
    {
        // Splits at the first plus and goes on with the rest: "a+2+3" is a + (2 + 3).
        if (const size_t plus = word.find('+'); plus != std::string::npos)
            return number(word.substr(0, plus)) + number(word.substr(plus + 1));
        if (const auto named = numbers_.find(word); named != numbers_.end()) return named->second;
        int16_t value = 0;
        const auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), value);
        // A word must be used up to its end, so "12x" is refused, as is anything outside -32768 to
        // 32767.
        if (error != std::errc() || *end) refuse(word + " is no number");
        return value;
    }

    void add(const Words& words)
    {
        // Phrases are looked up first, so one that is named like a command hides it.
        if (const auto phrase = phrases_.find(words[0]); phrase != phrases_.end())
            return addPhrase(phrase->second, words);
        const StoryOpForm* form = std::ranges::find(kStoryOpForms, words[0], &StoryOpForm::name);
        if (form == std::end(kStoryOpForms)) refuse("there is no command " + words[0]);
        if (words.size() != form->operands.size() + 1)
            refuse(words[0] + " takes " + std::to_string(form->operands.size()) + " operands");
        if (words[0] == "message") checkMessage(words[2]);
        // The code is the form's place in the table counted from StoryOp::End, so the table must
        // keep the order of the enum.
        appendWord(stream_, static_cast<int>(form - kStoryOpForms) + static_cast<int>(StoryOp::End));
        for (size_t i = 0; i < form->operands.size(); ++i)
            form->operands[i] == 'w' ? appendWord(stream_, number(words[i + 1])) : addText(words[i + 1]);
    }

    /// What the box of a speaker holds.
    void checkMessage(const std::string& text) const
    {
        constexpr int kLines = 3, kLettersPerLine = 20;
        int lines = 0;
        std::istringstream stream(text);
        // Bytes of the form 10xxxxxx continue a UTF-8 letter and aren't counted, so 20 letters of
        // three bytes each still fit. The numbers are also spelled out in the two messages.
        for (std::string line; std::getline(stream, line, '|'); ++lines)
            if (std::ranges::count_if(line, [](char byte) { return (byte & 0xC0) != 0x80; }) >
                kLettersPerLine)
                refuse("more than 20 letters stand in the line \"" + line + '"');
        if (lines > kLines) refuse("there are more than 3 lines");
    }

    void addText(std::string text)
    {
        if (text.size() > kLongestStoryText) refuse("the text is too long");
        std::ranges::replace(text, '|', '\n');
        // The length counts bytes. Swapping | for a line break doesn't change it, and no
        // terminator follows the text.
        appendWord(stream_, static_cast<int>(text.size()));
        stream_ += text;
    }

    void addPhrase(const std::vector<Words>& lines, const Words& call)
    {
        // Each line is copied, so that the stored phrase keeps its $ places for the next call.
        // With the call "greet hero 5", $1 becomes hero, $2 becomes 5 and $0 would be greet.
        for (Words words : lines) {
            for (std::string& word : words) {
                if (!word.starts_with('$')) continue;
                const size_t place = number(word.substr(1));
                if (place >= call.size()) refuse(call[0] + " wants more operands");
                word = call[place];
            }
            add(words);
        }
    }

    const std::string name_;
    std::string line_;
    std::map<std::string, int> numbers_;
    std::map<std::string, std::vector<Words>> phrases_;
    std::string stream_;
};

} // namespace

std::string compileStory(const std::string& source, const std::string& name)
{
    return Compiler(name).compile(source);
}

std::vector<Product> makeStories(const std::string& contentFolder)
{
    const std::string folder = contentFolder + "/story";
    std::vector<Product> products;
    for (const std::filesystem::path path : filesBelow(folder, ".story")) {
        // The definitions must end with a line break, or their last line would run into the
        // script's first. Compiling happens here and not in the product's function, because the
        // finished bytes are also the key.
        const std::string bytes =
            compileStory(readFile(folder + "/stagecraft.txt") + readFile(path), path.filename());
        products.push_back(
            {path.stem().string() + ".sc", "adventure_common", bytes, [bytes] { return bytes; }});
    }
    return products;
}

} // namespace content
