#include "quest/story/ScriptLayer.h"

#include "engine/base/log.h"
#include "engine/director/view.h"
#include "game/core/handover/DebugData.h"
#include "game/core/sound/SoundManager.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/layer/put.h"

using namespace engine;

namespace {

constexpr int kSkipZ = 252;

} // namespace

ScriptLayer::ScriptLayer()
    : stage_(*this), messages_(*this, bind(this, &ScriptLayer::resume)),
      animations_(*this, bind(this, &ScriptLayer::resume))
{
    setTouchable(true);
    Ref<MenuItemSpriteButton> skip =
        MenuItemSpriteButton::create("scenario_skipbtn_0001.png", bind(this, &ScriptLayer::callBack_Skip));
    skip->setAnchor(Anchor::kUpperRight);
    skip->setPosition(View::kDesign.width, View::kDesign.height);
    skipMenu_ = put(this, MenuSpriteButtonKemo::create({skip}), {}, Anchor::kCentre, kSkipZ);
    skipMenu_->setVisible(false);
}

void ScriptLayer::load(const std::string& file)
{
    std::optional<Bytes> bytes = Files::read(file);
    if (!bytes) {
        log("No such story: " + file);
        if (gGetDebugData().isAging) gGetDebugData().missingStories.push_back(file);
    }
    script_ = ScriptReader(std::move(bytes).value_or(Bytes()));
}

void ScriptLayer::start()
{
    isRunning_ = true;
    run(sequence({fadeIn(StoryCommand::kUsualSeconds), call(bind(this, &ScriptLayer::Ctrl))}));
    startUpdate();
}

void ScriptLayer::touchesEnded(const Touches& touches)
{
    for (size_t tap = 0; isRunning_ && tap < touches.size(); ++tap)
        if (!animations_.takeTap()) messages_.tap();
}

void ScriptLayer::Ctrl()
{
    if (isSkipping_) return finish(); // the skip's animation has ended
    while (isRunning_ && step()) {
    }
}

/// Runs one command. True when the next follows at once.
bool ScriptLayer::step()
{
    const std::optional<StoryCommand> command = script_.next();
    if (!command || command->op == StoryOp::End) {
        finish();
        return false;
    }
    const auto goOn = [this] {
        if (!isSkipping_) Ctrl();
    };
    StoryEnd end = block_ ? StoryEnd() : StoryEnd(bind(this, goOn));
    const Flow flow = execute(*command, end);
    if (flow.kind != Flow::Timed) return flow.kind == Flow::Next;
    if (block_) {
        block_ = std::max(*block_, flow.seconds);
        return true;
    }
    if (end.isLeftOver()) resume(); // it had nothing to act on
    return false;
}

void ScriptLayer::finish()
{
    if (!std::exchange(isRunning_, false)) return;
    SoundManager::getAudio()->stopBGM();
    hasEnded_ = true;
}

void ScriptLayer::callBack_Skip()
{
    if (std::exchange(isSkipping_, true)) return;
    stop<&ScriptLayer::waitEnd>();
    stop<&ScriptLayer::Ctrl>();
    animations_.beginSkipping();
    skipTarget_ ? skip() : resume();
}

/// Clears the stage for the animation that the script has named for this.
void ScriptLayer::skip()
{
    skipMenu_->setVisible(false);
    stage_.removePictures({StoryMask::kAll});
    messages_.clearMessage({StoryMask::kAll}, allLit_);
    messages_.hideCursor();
    block_.reset();
    if (play(*skipTarget_).kind != Flow::Waits) resume();
}
