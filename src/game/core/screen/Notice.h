#pragma once

#include "engine/scene/node.h"

#include <functional>
#include <string>
#include <vector>

/// Something that the player must be told or asked, from code below the dialogs: the request layer, the
/// change of screens. The dialogs of the game's interface show it.
struct Notice {
    static constexpr int kYes = 1; ///< the first button
    static constexpr int kNo = 0;  ///< the second button, or the back key

    std::string message;
    std::string title;       ///< of a question; may be empty
    bool isQuestion = false; ///< it has the buttons for yes and no
    /// The first is the one that goes on. None: an OK button.
    std::vector<std::string> buttons;
    bool hasFrame = true;
    /// Called with kYes or kNo when the dialog has closed; not when it goes away with its screen.
    std::function<void(int result)> answered;

    /// Shows it over `parent`. False when there is nothing to show it over, or nobody to show it.
    bool show(engine::Node* parent) const;

    /// What shows a notice over a node; the dialogs set it at the game's start.
    using Presenter = std::function<void(const Notice&, engine::Node* parent)>;
    static void setPresenter(Presenter presenter);
};
