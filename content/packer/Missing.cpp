#include "Missing.h"

#include "Files.h"

#include <algorithm>
#include <cctype>
#include <set>
#include <sstream>

namespace content {

namespace {

constexpr const char* kEndings[] = {".png", ".jpg", ".json", ".ssd", ".ogg", ".fnt", ".ttf", ".ccbi", ".mp4"};

/// What begins with a dot or an underscore is only the end of one.
bool isFileName(const std::string& text)
{
    return text.find('/') == std::string::npos && text[0] != '.' && text[0] != '_' &&
           std::ranges::count(text, ' ') < 2 &&
           std::ranges::any_of(kEndings, [&](const char* ending) { return text.ends_with(ending); });
}

/// The texts in quotes of one source file, without those in comments.
std::set<std::string> textsIn(std::string code)
{
    for (size_t at = code.find("//"); at != std::string::npos; at = code.find("//", at + 1))
        if (at == 0 || code[at - 1] != ':') code.erase(at, code.find('\n', at) - at);
    std::set<std::string> texts;
    for (size_t at = code.find('"'); at != std::string::npos; at = code.find('"', at + 1)) {
        const size_t start = at + 1;
        at = code.find_first_of("\"\n", start);
        if (at == std::string::npos) break;
        if (code[at] == '"' && at > start) texts.insert(code.substr(start, at - start));
    }
    return texts;
}

/// What a file of a table or a story names.
std::set<std::string> filesNamedIn(std::string text)
{
    std::ranges::replace_if(
        text, [](char letter) { return letter == '"' || letter == ','; }, ' ');
    std::istringstream words(text);
    std::set<std::string> names;
    for (std::string word; words >> word;) {
        const bool isFile = word.ends_with(".png") || word.ends_with(".ssd") || word.ends_with(".ogg");
        if (isFile && word.find('%') == std::string::npos) names.insert(word);
    }
    return names;
}

} // namespace

bool fits(const char* pattern, const char* name)
{
    for (; *pattern; ++pattern, ++name) {
        if (*pattern != '%') {
            if (*pattern != *name) return false;
            continue;
        }
        const char* rest = pattern + 1;
        while (std::isdigit(static_cast<unsigned char>(*rest)) || *rest == 'l')
            ++rest;
        const bool number = *rest != 's';
        for (const char* end = name; *end && (!number || std::isdigit(static_cast<unsigned char>(*end)));)
            if (fits(rest + 1, ++end)) return true;
        return false;
    }
    return *name == 0;
}

std::vector<std::string> missingNames(const std::vector<Product>& products, const std::string& codeFolder)
{
    std::vector<std::string> missing;
    for (const std::string& path : filesBelow(codeFolder)) {
        if (!path.ends_with(".cpp") && !path.ends_with(".h")) continue;
        for (const std::string& text : textsIn(readFile(path))) {
            if (isFileName(text) && std::ranges::none_of(products, [&](const Product& product) {
                    return fits(text.c_str(), product.name.c_str());
                }))
                missing.push_back(text + "  (" + path + ")");
        }
    }
    return missing;
}

std::vector<std::string> missingInContent(const std::vector<Product>& products,
                                          const std::string& contentFolder)
{
    std::set<std::string> made;
    for (const Product& product : products)
        made.insert(product.name);
    std::vector<std::string> missing;
    for (const char* folder : {"/data", "/story"})
        for (const std::string& path : filesBelow(contentFolder + folder))
            for (const std::string& name : filesNamedIn(readFile(path)))
                if (!made.contains(name)) missing.push_back(name + "  (" + path + ")");
    return missing;
}

} // namespace content
