#pragma once

#include "server/data/Json.h"

#include <string>
#include <string_view>

// The web pages that the game shows over its screens.

namespace server {

/// A page of the table "pages": {"title": "…", "sections": [{"title": "…", "text": "…", "links": [["…",
/// "ADDRESS"]]}]}. Links begin with "tonative://" to lead to a screen of the game, with "towebbrowser:" for
/// the player's browser, and with "nativecall://" or "webview://" for a command.
std::string writePage(ValueMediator page);
/// The same with further sections, already written, below or above those of the page.
std::string writePage(ValueMediator page, std::string_view below, std::string_view above = {});

/// One section. Its texts may hold anything: none of it is read as HTML.
std::string writeSection(std::string_view title, std::string_view text);

} // namespace server
