#pragma once

#include "engine/scene/node.h"

#include <deque>
#include <string>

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
    void callBack_Skip() { mReset(); }
    int mGetPlayedDialogIndex() const { return playedIndex_; }

private:
    /// What one speaker says, in a frame at the top or the foot of the screen.
    struct dialogueData {
        bool otherSideDelete = false;
        bool isAtTop = false;
        std::string fileName;
        std::deque<std::string> lines; ///< those still to come
        int cardNumber = 0;
        int characterId = 0;
        bool separate = false; ///< the layout with a straight line, and the mark in the screen's corner

        bool fadesIn() const { return fileName.find("fadein") != std::string::npos; }
    };

    void mReset();
    void mSetDialogueData(Type type, int index);
    void displaySkipButtonOnParent();
    void mCreateDialogue();
    engine::Node& mCreateDialogueFrame(const dialogueData& page);
    /// Shows the front page's next line, and gives it.
    engine::Node& mUpdateDialogueSerifText(engine::Node& frame);
    void mSetNextStepTriangle(engine::Node& frame, const dialogueData& page);

    std::deque<dialogueData> pages_;
    engine::Weak<engine::Node> layer_; // gone when the talk is over
    engine::Weak<engine::Node> triangle_;
    bool wasTouched_ = false;
    int framesOnLine_ = 0;
    int playedIndex_ = 0;
};

} // namespace Zyn
