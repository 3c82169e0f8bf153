#pragma once

#include "game/core/json/JSON.h"

#include <string>
#include <string_view>

/// Texts of the game that may change without a new build, by key.
///
///     const LiteralReader texts = LiteralReader::create("mypage");
///     label->setText(texts.getString("hint", "ようこそ"));
class LiteralReader {
public:
    /// Reads "literals_NAME.json".
    static LiteralReader create(const std::string& name);
    static LiteralReader createWithFileName(const std::string& file);

    /// Whether the file could be read. Without it every text is empty.
    explicit operator bool() const { return file_.has_value(); }

    std::string getString(std::string_view key) const;
    /// Also in place of an empty text.
    std::string getString(std::string_view key, std::string_view otherwise) const;

private:
    std::optional<JSON::Parser> file_;
};
