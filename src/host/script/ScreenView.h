#pragma once

#include "engine/scene/node.h"
#include "framework/ui/Observable.h"

#include <string>
#include <vector>

namespace engine {
class MenuItem;
}

/// What a player sees, read from the running scene.
namespace host::ScreenView {

/// A thing on the screen.
struct Seen {
    engine::Node* node;
    std::string text;    ///< what it says, or what is written on its picture; line breaks as blanks
    std::string picture; ///< the name of what it shows
    std::string type;    ///< its class, without the namespace
    engine::Rect place;  ///< the part that can be seen, in points of the screen

    /// Whether a script that says `what` means this: the text (a part of it will do unless `whole`, but never
    /// a part of a number), the picture's name with or without its ending, or the class.
    bool is(const std::string& what, bool whole) const;
    /// The button that it belongs to, or null.
    engine::MenuItem* button() const;
};

/// Learns what is written on pictures, from a JSON object with their names as keys.
void readCaptions(const std::string& path);

/// Everything that can be seen, in drawing order. What lies under a dialog doesn't count, unless it's a
/// button that the dialog leaves free.
std::vector<Seen> look();

/// What a script means by `what`; null when it isn't there. A whole text goes before a part of one, a button
/// before other things, and what is drawn last before what lies below it. "TEXT@2" is the second such thing
/// as one reads: from the top, and in a row from the left.
const Seen* find(const std::vector<Seen>& seen, const std::string& what);

inline bool isShown(const std::string& what)
{
    return find(look(), what);
}

/// What the running screen tells of itself.
gorvanBase::Observable::Facts facts();

/// The class of the running screen: of the scene, or of the one layer that a bare scene holds.
std::string screenName();

/// Texts, pictures and facts in a few lines, for whoever reads why a script failed.
std::string describe();

/// The node tree, one node a line: class, tag, z, place, size, its middle on the screen, text, picture, and
/// whether it takes touches.
std::string tree();

} // namespace host::ScreenView
