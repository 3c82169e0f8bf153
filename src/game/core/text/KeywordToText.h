#pragma once

#include <string>

/// Texts that stand in the game's dictionaries, "dictionary_common.json" and others, by their keywords.
/// Unknown ones are empty.
namespace KeywordToText {

std::string convert(const std::string& dictionary, const std::string& key);
/// From the file of a dictionary.
std::string loadText(const std::string& file, const std::string& key);
std::string sourceJsonFileName(const std::string& dictionary);

} // namespace KeywordToText

/// From the dictionary "common", where nearly all texts of the screens stand.
inline std::string commonText(const std::string& key)
{
    return KeywordToText::convert("common", key);
}
