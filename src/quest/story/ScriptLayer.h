#pragma once

#include "engine/scene/layer.h"
#include "quest/story/ScriptReader.h"
#include "quest/story/StoryAnimations.h"
#include "quest/story/StoryMessages.h"
#include "quest/story/StoryStage.h"

/// Plays a story script (`StoryOp.h` has its commands): runs them until one has to wait for its effect, a
/// time or a tap, and goes on when that has come. A command with nothing to act on holds nothing up.
///
///     Ref<ScriptLayer> story = ScriptLayer::create();
///     story->load("quest_1_op.sc");
///     story->start();                    // then ask `checkEnd` every frame
class ScriptLayer : public engine::Layer {
public:
    static engine::Ref<ScriptLayer> create() { return engine::make<ScriptLayer>(); }
    ScriptLayer();

    /// A file that can't be read is an empty script.
    void load(const std::string& file);
    void start();
    bool checkEnd() const { return hasEnded_; }

    void update(float) override { messages_.updateMessage(); }
    void touchesEnded(const engine::Touches& touches) override;

private:
    /// How a command leaves the script. One with a time waits for its effect, unless it stands in a block.
    struct Flow {
        enum Kind { Next, Timed, Waits } kind;
        float seconds;
    };
    static constexpr Flow kNext{Flow::Next, 0}, kWaits{Flow::Waits, 0};
    static Flow timed(float seconds) { return {Flow::Timed, seconds}; }

    // ScriptLayer.cpp: the run
    void Ctrl();
    bool step();
    void resume() { after<&ScriptLayer::Ctrl>(0); }
    void waitEnd() { resume(); }
    void finish();
    void callBack_Skip();
    void skip();

    // ScriptLayer_commands.cpp
    Flow execute(const StoryCommand& command, StoryEnd& end);
    Flow setImage(const StoryCommand& command, StoryEnd& end);
    Flow shake(const StoryCommand& command, StoryEnd& end);
    Flow fade(StoryMask mask, int opacity, float seconds, float secondsOfAllCharacters, StoryEnd& end);
    Flow tint(const StoryCommand& command, StoryEnd& end);
    Flow say(const StoryCommand& command, StoryMessages::Then then);
    Flow play(const StoryCommand& command);
    void changeWindow(const StoryCommand& command);

    StoryStage stage_;
    StoryMessages messages_;
    StoryAnimations animations_;
    engine::Node* skipMenu_;

    ScriptReader script_;
    bool isRunning_ = false;
    bool hasEnded_ = false;
    std::optional<float> block_; // inside one: its longest time so far
    std::optional<StoryCommand> skipTarget_;
    bool isSkipping_ = false;
    bool allLit_ = false;
};
