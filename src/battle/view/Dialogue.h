#pragma once

#include "engine/scene/node.h"

namespace Zyn {

/// The talk before and after a quest's battle: pages of lines, a line a tap.
class Dialogue {
public:
    enum class Type { Start = 1, Finish = 2 };

    /// The one that this quest has for the team; 0 for none.
    static int getPlayDialogueIndex(Type type);
    /// Begins it on `screen`; false when there is no such talk.
    bool mSetDialogueIndex(engine::Node& screen, Type type, int index);
    /// In every frame; true once it is over.
    bool mUpdateDialogue();
    /// A touch.
    void mSetToucheNextPlay();
    int mGetPlayedDialogIndex() const { return playedIndex_; }

private:
    int playedIndex_ = 0;
};

} // namespace Zyn
