#include "Missing.h"

#include "Files.h"
#include "Json.h"

#include <algorithm>
#include <cctype>
#include <cstring>
#include <filesystem>
#include <functional>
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

std::vector<std::string> codeBelow(const std::string& folder)
{
    std::vector<std::string> paths = filesBelow(folder);
    std::erase_if(paths,
                  [](const std::string& path) { return !path.ends_with(".cpp") && !path.ends_with(".h"); });
    return paths;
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

/// What the code could read as a key: words in quotes, alone or as a step of a path like "link_skill/item".
std::set<std::string> keysReadBelow(const std::string& folder)
{
    constexpr char kLetters[] = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789_ ";
    std::set<std::string> keys;
    for (const std::string& path : codeBelow(folder)) {
        const std::string code = readFile(path);
        for (size_t quote = code.find_first_of("\"/"); quote != std::string::npos;) {
            const size_t end = code.find_first_not_of(kLetters, quote + 1);
            if (end == std::string::npos) break;
            if (std::strchr("\"/\\.?", code[end])) keys.insert(code.substr(quote + 1, end - quote - 1));
            quote = code.find_first_of("\"/", end);
        }
    }
    return keys;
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
    for (const std::string& path : codeBelow(codeFolder)) {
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

std::vector<std::string> unreadKeys(const std::string& contentFolder, const std::string& codeFolder)
{
    std::set<std::string> read = keysReadBelow(codeFolder);
    read.merge(keysReadBelow(contentFolder + "/packer"));
    // The keys below these are names of their own, or rewards.
    const std::set<std::string> lists = {"lines", "packs",   "types",        "bodies",   "copies",  "drops",
                                         "waves", "enemies", "payback_text", "pictures", "calendar"};
    std::set<std::string> unread;
    const std::function<void(const Json&, const std::string&, const std::string&)> check =
        [&](const Json& json, const std::string& name, const std::string& path) {
            for (const auto& [key, value] : json.members()) {
                if (!lists.contains(name) && !read.contains(key)) unread.insert(key + "  (" + path + ")");
                check(value, key, path);
            }
            for (const Json& item : json.list())
                check(item, "", path);
        };
    for (const std::filesystem::path path : filesBelow(contentFolder, ".json")) {
        const std::string folder = path.parent_path().filename();
        if (folder == "data" || folder == "players") check(Json::load(path), path.stem(), path);
        if (folder == "pictures") check(Json::load(path), folder, path);
    }
    return {unread.begin(), unread.end()};
}

} // namespace content
