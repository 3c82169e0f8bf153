#pragma once

#include "engine/scene/node.h"

#include <string>
#include <vector>

/// What a player sees, read from the running scene.
namespace host::ScreenView {

/// A thing on the screen.
struct Seen {
    engine::Node* node;
    std::string text;    ///< what it says, line breaks as blanks
    std::string picture; ///< the name of what it shows
    std::string type;    ///< its class, without the namespace
    engine::Rect place;  ///< the part that can be seen, in points of the screen

    /// Whether a script that says `what` means this: the text (a part of it will do unless `whole`), the
    /// picture's name with or without its ending, or the class.
    bool is(const std::string& what, bool whole) const;
};

/// Everything that can be seen, in drawing order.
std::vector<Seen> look();

/// The thing drawn last that is `what`; a whole text goes before a part of one. Null when it isn't there.
const Seen* find(const std::vector<Seen>& seen, const std::string& what);

/// The class of the running screen: of the scene, or of the one layer that a bare scene holds.
std::string screenName();

/// Texts and pictures in a few lines, for whoever reads why a script failed.
std::string describe();

/// The node tree, one node a line: class, tag, z, place, size, text, picture, and whether it takes touches.
std::string tree();

} // namespace host::ScreenView
