#pragma once

#include <string>

namespace gorvanApp::ui::CXToast {

/// Where and how long a message is shown; the shell knows what the numbers mean.
using ANCHOR_POS = int;
using SHOW_TIME = int;

/// A short message of the system over the game.
void showMessage(const std::string& text, ANCHOR_POS anchor = 0, SHOW_TIME time = 0);

} // namespace gorvanApp::ui::CXToast
