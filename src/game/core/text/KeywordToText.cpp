/*
 * Finds a text by building the dictionary's file name, parsing that file and reading the key from
 * its root; an empty name or key ends the search before a file is opened.
 */
#include "game/core/text/KeywordToText.h"

#include "game/core/json/JSON.h"
#include "game/core/text/fill.h"

std::string KeywordToText::convert(const std::string& dictionary, const std::string& key)
{
    return dictionary.empty() ? "" : loadText(sourceJsonFileName(dictionary), key);
}

std::string KeywordToText::loadText(const std::string& file, const std::string& key)
{
    if (file.empty() || key.empty()) return {};
    const auto json = JSON::parseFile(file);
    return json ? JSON::getString(json->getRoot(), key.c_str()) : "";
}

std::string KeywordToText::sourceJsonFileName(const std::string& dictionary)
{
    return fill("dictionary_%s.json", {dictionary});
}
