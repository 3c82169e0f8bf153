// What each command of a story script does.

#include "quest/story/ScriptLayer.h"

#include "game/core/sound/SoundManager.h"

using namespace engine;
using Then = StoryMessages::Then;

ScriptLayer::Flow ScriptLayer::execute(const StoryCommand& command, StoryEnd& end)
{
    constexpr float kUsual = StoryCommand::kUsualSeconds;
    const auto& words = command.words;
    const std::string& text = command.texts[0];
    const StoryMask mask{words[0]};
    const bool namesA = mask.has(StoryMask::kBackgroundA);
    SoundManager& audio = *SoundManager::getAudio();

    using enum StoryOp;
    switch (command.op) {
    // The run
    case Stop:
        if (!isTiming<&ScriptLayer::waitEnd>() && !animations_.isAnyAwaited()) resume();
        return kWaits;
    case Wait:
        after<&ScriptLayer::waitEnd>(command.seconds(0));
        return block_ ? timed(command.seconds(0)) : kWaits;
    case Block: block_ = 0; break;
    case EndBlock:
        after<&ScriptLayer::waitEnd>(std::exchange(block_, std::nullopt).value_or(0));
        return kWaits;
    case CancelBlock: block_.reset(); break;
    case SkipTarget: skipTarget_ = command; break;
    case ShowSkip: skipMenu_->setVisible(words[0]); break;

    // Sound
    case Sound: audio.playSE(text); break;
    case Music: text.empty() ? void(audio.stopBGM()) : audio.playBGM(text); break;
    case StopMusic: audio.stopBGM(); break;

    // Backgrounds and characters
    case StoryOp::Image: return setImage(command, end);
    case CrossFade:
        if (mask.background()) return timed(command.seconds(1));
        stage_.charaCrossFadeSet(mask.firstSlot(), text, command.seconds(1), end);
        return words[1] > 0 ? timed(command.seconds(1)) : kNext;
    case FadeOut: return fade(mask, 0, command.seconds(1), kUsual, end);
    case Fade: return fade(mask, words[1] & 255, command.seconds(2), command.seconds(2), end);
    case Tint: return tint(command, end);
    case Shake: return shake(command, end);
    case StopShake:
        if (namesA) stage_.stopShakeAll();
        for (const int slot : mask.slots())
            stage_.stopShake(slot);
        break;
    case Scale:
        end.run(stage_.character(mask.onlySlot()),
                scaleTo(command.secondsOrUsual(5), command.hundredths(1).x, command.hundredths(1).y));
        return timed(command.secondsOrUsual(5));
    case Move:
        stage_.setMoveChara(mask.firstSlot(), command.point(1), words[4], command.secondsOrUsual(3), end);
        return timed(command.secondsOrUsual(3));
    case ToFront: stage_.setZOrderChara(mask.firstSlot()); break;
    case KeepPlace: stage_.setPositionChara(mask.firstSlot(), command.point(1)); break;
    case KeepHome: stage_.setPositionChara(mask.firstSlot(), {}); break;
    case GoToPlace: stage_.setPositionCharaExe(mask.firstSlot()); break;
    case Anchor:
        for (const int slot : mask.slots())
            stage_.mSetAnchorPoint(slot, command.hundredths(1));
        break;
    case ColourOut:
        stage_.colorOutEffect(command.colour(0), command.seconds(3), end);
        return timed(command.seconds(3));
    case ColourIn:
        stage_.colorInEffect(command.colour(0), command.seconds(3), end);
        return timed(command.seconds(3));
    case Title: stage_.titleSet(text); break;
    case ShowTitle: stage_.setTitleVisible(words[0]); break;

    // Messages
    case Message: return say(command, Then::WaitForTap);
    case AutoMessage: return say(command, Then::GoOn);
    case MessageAndGo: return say(command, Then::Nothing);
    case ClearMessage: messages_.clearMessage(mask, allLit_); break;
    case Talk:
        stage_.setTalk(allLit_ ? StoryMask{StoryMask::kAll} : mask);
        messages_.setTalkWin(mask, allLit_);
        break;
    case LightAll: allLit_ = words[0]; break;
    case TextSpeed: messages_.setTextSpeed(words[0]); break;
    case LinkWindow: messages_.linkMsgLayer(mask.onlySlot(), words[1]); break;
    case PlaceWindow:
    case PlaceText:
    case TextStyle:
    case Name:
    case ShowName: changeWindow(command); break;

    // Animations
    case Play:
    case PlayWithSignals:
    case PlayToTap: return play(command);
    case AnimationDepth: animations_.setDepth(words[0]); break;
    case Replace: animations_.replacePicture(text, command.texts[1]); break;
    case EndReplace: animations_.endReplacing(); break;
    case RemoveAnimation: animations_.setSSStop(words[0]); break;
    case PauseAnimation: animations_.setPaused(words[0], true); break;
    case ResumeAnimation: animations_.setPaused(words[0], false); break;
    case AwaitAnimation: return animations_.await(words[0]) ? kWaits : kNext;
    case MoveAnimation:
        animations_.setSSMove(words[0], command.point(1), command.secondsOrUsual(3), end);
        return timed(command.secondsOrUsual(3));
    case TurnAnimation:
        animations_.SS_Rot(words[0], command.point(1), words[3], command.secondsOrUsual(4), end);
        return timed(command.secondsOrUsual(4));
    case TintAnimation:
        animations_.SS_Int(words[0], command.colour(1), command.seconds(4), end);
        return timed(command.seconds(4));
    case FadeOutAnimation:
        animations_.setSSfadeOut(words[0], command.secondsOrUsual(1));
        return block_ ? timed(command.secondsOrUsual(1)) : kNext;

    // Of the old scripts
    case OldFadeIn:
        if (mask.isAll()) return fade(mask, 255, kUsual, kUsual, end);
        end.run(namesA ? stage_.background(0) : nullptr, fadeIn(kUsual));
        return timed(kUsual);
    case OldImage:
        if (namesA)
            text.empty() ? stage_.removePictures({StoryMask::kBackgroundA})
                         : stage_.bgSet(0, text, {}, 0, end);
        return timed(0);
    case OldRemove: stage_.removePictures({mask.flags & StoryMask::kBackgroundA}); break;
    case OldQuickSideOut: return timed(kUsual);
    case OldSideIn:
    case OldSideOut: return timed(command.seconds(2));
    case OldJump: return timed(static_cast<float>(words[3]) * 0.3f * static_cast<float>(words[1]));
    case OldStopJump:
    case OldName:
    case Nothing:
    case End: break;
    }
    return kNext;
}

ScriptLayer::Flow ScriptLayer::setImage(const StoryCommand& command, StoryEnd& end)
{
    const StoryMask mask{command.words[0]};
    const std::string& picture = command.texts[0];
    const StoryStage::Pose pose{command.words[1], command.words[2] != 0};
    const float seconds = command.seconds(3);
    if (picture.empty()) {
        stage_.removePictures(mask);
    } else {
        if (mask.background()) stage_.bgSet(*mask.background(), picture, pose, seconds, end);
        for (const int slot : mask.slots())
            stage_.charaSet(slot, picture, pose, seconds, end);
    }
    const bool takesTime = !picture.empty() && (seconds > 0 || mask.background());
    return takesTime || block_ ? timed(seconds) : kNext;
}

ScriptLayer::Flow ScriptLayer::shake(const StoryCommand& command, StoryEnd& end)
{
    const StoryMask mask{command.words[0]};
    const StoryStage::Shake shake{command.words[1], command.words[2], command.words[3], command.words[4]};
    if (mask.has(StoryMask::kBackgroundA)) stage_.setShakeAll(shake, end);
    for (const int slot : mask.isAll() ? std::vector<int>() : mask.slots())
        stage_.setShake(slot, shake, end);
    return shake.count > 0 ? timed(static_cast<float>(shake.speed) * 0.3f * static_cast<float>(shake.count))
                           : kNext;
}

ScriptLayer::Flow ScriptLayer::fade(StoryMask mask, int opacity, float seconds, float secondsOfAllCharacters,
                                    StoryEnd& end)
{
    if (mask.isAll()) {
        stage_.fadeAll(opacity, seconds, secondsOfAllCharacters, end);
        return timed(seconds);
    }
    if (mask.background()) end.run(stage_.background(*mask.background()), fadeTo(seconds, opacity));
    for (const int slot : mask.slots())
        end.run(stage_.character(slot), fadeTo(seconds, opacity));
    return timed(seconds);
}

ScriptLayer::Flow ScriptLayer::tint(const StoryCommand& command, StoryEnd& end)
{
    const StoryMask mask{command.words[0]};
    const Colour colour = command.colour(1);
    const float seconds = command.seconds(4);
    if (mask.isAll()) {
        stage_.fadeTintAll(colour, seconds, end);
        return timed(seconds);
    }
    if (mask.background()) end.run(stage_.background(*mask.background()), tintTo(seconds, colour));
    for (const int slot : mask.slots())
        stage_.fadeTintChara(slot, colour, seconds, true, end);
    return timed(seconds);
}

ScriptLayer::Flow ScriptLayer::say(const StoryCommand& command, Then then)
{
    const bool isShown = messages_.setMessage(StoryMask{command.words[0]}.onlySlot(), command.texts[0], then,
                                              command.words[1]);
    if (then == Then::Nothing) return kNext;
    if (!isShown) resume();
    return kWaits;
}

void ScriptLayer::changeWindow(const StoryCommand& command)
{
    constexpr float kLargestFont = 200;
    const auto& words = command.words;
    StoryWindow* window = messages_.windowOf(StoryMask{words[0]}.onlySlot());
    if (!window) return;
    switch (command.op) {
    case StoryOp::PlaceWindow: return window->setMsgLayer(command.point(1), words[3], words[4]);
    case StoryOp::PlaceText: return window->setMsgPos(command.point(1));
    case StoryOp::TextStyle:
        return window->setCurrentMSGFont(std::clamp(words[1] / 10.0f, 1.0f, kLargestFont), command.colour(2));
    case StoryOp::Name: return window->setTileName(command.texts[0]);
    default: return window->setTileNameFlag(words[1]);
    }
}

/// Two of the four commands that play have a word for the loop after the slot.
ScriptLayer::Flow ScriptLayer::play(const StoryCommand& command)
{
    constexpr float kFramesPerSecond = 60;
    const bool hasLoop = command.op == StoryOp::Play || command.op == StoryOp::PlayWithSignals;
    const int loop = hasLoop ? command.words[3] : 1;
    const int scaleWord = hasLoop ? 4 : 3;
    const Point scale = command.hundredths(scaleWord);
    const std::optional<int> frames = animations_.setSSPlay({
        .file = command.texts[0],
        .place = command.point(0),
        .slot = command.words[2],
        .scale = {command.words[scaleWord + 2] ? -scale.x : scale.x, scale.y},
        .isEndless = loop == 0,
        .stays = loop < 0,
        .hearsSignals = command.op != StoryOp::Play,
        .takesTaps = !hasLoop,
        .isAwaited = loop != 0 && !block_,
    });
    if (loop == 0) return kNext;
    return block_ || !frames ? timed(static_cast<float>(frames.value_or(0)) / kFramesPerSecond) : kWaits;
}
