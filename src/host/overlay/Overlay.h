#pragma once

#include "engine/base/geometry.h"
#include "host/overlay/Fetch.h"

#include <functional>
#include <string>

/// What the phone's system would draw over the game: toasts, questions and web pages. Frame thread only.
namespace host::Overlay {

/// One after the other, each for a moment. `anchor` 1 is the middle of the screen, any other its title.
void showToast(const std::string& text, int anchor, bool isLong);

/// Waits for the player's answer; the back key says no.
void ask(const std::string& text, const std::string& yes, const std::string& no,
         std::function<void(bool agrees)> answered);

/// Pages go by the game's numbers; the one that was placed first lies lowest. `place` is in points.
void placePage(int number, const engine::Rect& place);
void loadPage(int number, const PageRequest& request);
void showPage(int number, bool shown);
void removePage(int number);

} // namespace host::Overlay
