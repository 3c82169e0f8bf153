/*
 * Looks up texts in a JSON file that is parsed once, when the reader is created.
 */
#include "game/core/config/LiteralReader.h"

LiteralReader LiteralReader::create(const std::string& name)
{
    return createWithFileName("literals_" + name + ".json");
}

LiteralReader LiteralReader::createWithFileName(const std::string& file)
{
    LiteralReader reader;
    reader.file_ = JSON::parseFile(file);
    return reader;
}

std::string LiteralReader::getString(std::string_view key) const
{
    return getString(key, {});
}

std::string LiteralReader::getString(std::string_view key, std::string_view otherwise) const
{
    const std::string text = file_ ? file_->getRoot().getValue(key).asString() : std::string();
    // An empty text counts as a missing one, so the file can't blank out a text for which the
    // caller has a replacement.
    return text.empty() ? std::string(otherwise) : text;
}
