#include "quest/story/StoryMessages.h"

#include "engine/action/actions.h"
#include "game/core/util/UtilFunc.h"
#include "game/ui/bar/HeaderData.h"
#include "game/ui/layer/put.h"

using namespace engine;

namespace {

constexpr int kWindowZ = 205, kCursorZ = 207;
constexpr int kFirstNarrator = 7, kSecondNarrator = 8;

std::string stringReplace(std::string text, const std::string& pattern, const std::string& replacement)
{
    for (size_t at = text.find(pattern); at != std::string::npos;
         at = text.find(pattern, at + replacement.size()))
        text.replace(at, pattern.size(), replacement);
    return text;
}

} // namespace

StoryMessages::StoryMessages(Node& layer, Callback goOn) : layer_(layer), goOn_(std::move(goOn))
{
    for (int number = 0; number < StoryWindow::kCount; ++number)
        windows_[number] = put(&layer, make<StoryWindow>(number), {}, Anchor::kFoot, kWindowZ);

    cursor_ = put(&layer, Node::create(), {310, 4}, Anchor::kLowerRight, kCursorZ);
    put(cursor_, "cmn_next_tri.png", {0, 0}, Anchor::kLowerRight)->run(forever(jumpBy(1, {}, 5, 2)));
    put(cursor_, "cmn_next_txt.png", {0, 5}, Anchor::kLowerRight);
    hideCursor();
}

void StoryMessages::linkMsgLayer(int slot, int window)
{
    if (window < 0 || window >= StoryWindow::kCount) return;
    links_[slot] = windows_[window];
    links_[slot]->linkTo(slot);
}

bool StoryMessages::setMessage(int slot, std::string text, Then then, int ticks)
{
    StoryWindow* window = links_[slot];
    if (!window) return false;
    revealAll(); // of a text that nobody waits for
    text = stringReplace(std::move(text), "@username", HeaderData::getData().getNickname());
    message_ = Message{window, then, ticks, UtilFunc::strlen_utf8(text)};

    size_t start = 0;
    for (int line = 0, letters = 0; line < StoryWindow::kLines; ++line) {
        if (start > text.size()) {
            window->setLine(line, "");
            continue;
        }
        const std::string words = text.substr(start, text.find('\n', start) - start);
        start += words.size() + 1;
        window->setLine(line, words);
        message_->lineEnds.push_back(letters += UtilFunc::strlen_utf8(words));
    }
    window->setVisible(true);
    hideCursor();
    waitsForTap_ = false;
    countdown_ = textSpeed_;
    return true;
}

void StoryMessages::updateMessage()
{
    if (!message_ || countdown_-- >= 1) return;
    countdown_ = textSpeed_;
    Message& message = *message_;
    const bool isWhole = message.shown >= message.length;
    if (!isWhole) ++message.shown;
    if (message.line < message.lineEnds.size()) {
        revealLine(message.shown - (message.line ? message.lineEnds[message.line - 1] : 0));
        if (message.shown >= message.lineEnds[message.line]) ++message.line;
    }
    if (isWhole) complete();
}

void StoryMessages::revealLine(int letters)
{
    const bool isNarration =
        message_->window == links_[kFirstNarrator] || message_->window == links_[kSecondNarrator];
    message_->window->revealLine(static_cast<int>(message_->line), letters, isNarration);
}

void StoryMessages::complete()
{
    const Then then = message_->then;
    if (then == Then::GoOn && message_->ticks-- > 1) return;
    message_.reset();
    waitsForTap_ = then == Then::WaitForTap;
    cursor_->setVisible(waitsForTap_);
    if (then == Then::GoOn) goOn_(&layer_);
}

void StoryMessages::tap()
{
    if (std::exchange(waitsForTap_, false)) {
        hideCursor();
        goOn_(&layer_);
    } else if (message_ && message_->then == Then::WaitForTap) {
        revealAll();
        message_->shown = message_->length;
        countdown_ = 0;
    }
}

void StoryMessages::revealAll()
{
    constexpr int kWholeLine = 1000;
    if (!message_) return;
    for (message_->line = 0; message_->line < message_->lineEnds.size(); ++message_->line)
        revealLine(kWholeLine);
}

void StoryMessages::clearMessage(StoryMask character, bool allLit)
{
    revealAll(); // it may stand in another window
    for (StoryWindow* window : windows_)
        if (character.isAll() ? !window->isTiled() : window == links_[character.onlySlot()])
            window->setVisible(false);
    message_.reset();
    waitsForTap_ = false;
    setTalkWin({1}, allLit);
}

void StoryMessages::setTalkWin(StoryMask speaker, bool allLit)
{
    for (int i = 0; i < StoryMask::kFlagsOfMasks; ++i)
        if (StoryWindow* window = links_[StoryMask::kSlotOfFlag[i]])
            window->setLit(allLit || speaker.flags == StoryMask::kFirstFlag << i);
}
