/*
 * Chooses and plays a wave's music, and swaps the stage's background together with its blurred
 * foundation. The current choices are kept in bgmName, changedBackground and backgroundOwner.
 * mChangeStageBg puts another picture on the background sprite, and mResetStageBg brings back the
 * stage's own, on request under a fading copy of the old one.
 */
#include "battle/view/Scenery.h"

#include "battle/Battle.h"
#include "battle/field/Field.h"
#include "battle/modes/QuestMode.h"
#include "battle/unit/StateQueries.h"
#include "battle/view/Stage.h"
#include "engine/action/actions.h"
#include "game/core/records/PersonalDatabase.h"
#include "game/core/sound/SoundManager.h"
#include "game/core/text/fill.h"
#include "game/ui/layer/put.h"

using namespace engine;

namespace Zyn {
namespace {

constexpr float kBackgroundScale = 2;

/// The music that a wave names by its number; the usual one when the index doesn't know it.
std::string indexedMusic(int32_t number)
{
    const std::optional<JSON::Parser> index = JSON::parseFile("bgm_file_index.json");
    // Number 7 is looked up as "files/007". A missing index and an unknown number both end in an
    // empty name, and so in the usual battle music.
    const std::string file = index ? index->getRoot().getValue(fill("files/%03d", {number})).asString() : "";
    return file.empty() ? soundFile(SOUND_BGM::kBattle) : file;
}

/// Shows the whole of a picture. A missing one changes nothing.
void showWhole(Sprite& sprite, const std::string& file)
{
    // The rectangle has to follow the texture, or the part cut out for the previous picture would
    // stay in force.
    if (sprite.setTexture(file)) sprite.setTextureRect({{}, sprite.texture()->size()});
}

void showFoundation(Stage& stage, const std::string& background)
{
    Sprite* foundation = stage.screen().child<Sprite>(Stage::kFoundationTag);
    // Without a foundation sprite, or for a name without extension, the foundation stays as it is.
    const std::optional<std::string> blurred = Scenery::getFoundationName(background);
    if (foundation && blurred) showWhole(*foundation, *blurred);
}

void unmirror(Sprite& background)
{
    background.setFlipX(false);
    background.setColour(kWhite);
}

} // namespace

// --- Music

void Scenery::initSetBgm(const DungeonData::BattleData* wave, bool bossOnField)
{
    // The first match wins: the wave's own number, then the mode, then the boss. The last branch
    // may read `wave` because the one before it has taken the case of null.
    if (wave && wave->backgroundMusic > 0)
        bgmName = indexedMusic(wave->backgroundMusic);
    else if (battle_.mode.is(kQuestModeType::SoulPoker))
        bgmName = soundFile(SOUND_BGM::kBattle);
    else if (battle_.mode.is(kQuestModeType::LimitBattle) || !wave)
        bgmName = soundFile(SOUND_BGM::kSpecialBattle3);
    else
        bgmName = soundFile(wave->boss || bossOnField ? SOUND_BGM::kBattleBoss : SOUND_BGM::kBattle);
    SoundManager::getAudio()->playBGM(bgmName);
}

void Scenery::mSetBGMChange(int index)
{
    const std::string file = soundFile(SOUND_BGM{index});
    // Music that is already playing goes on instead of starting again.
    if (file.empty() || file == bgmName) return;
    bgmName = file;

    SoundManager& audio = *SoundManager::getAudio();
    // The volume goes back to the player's setting after the old music has stopped and before the
    // new one starts.
    audio.fadeVolumeBGMValue(0);
    audio.stopBGM();
    audio.fadeVolumeBGMValue(PersonalDatabase::getInstance()->getAppConfig().bgmVolume);
    audio.playBGM(bgmName);
}

// --- The background

std::optional<std::string> Scenery::getFoundationName(const std::string& name)
{
    const size_t dot = name.rfind('.');
    if (dot == std::string::npos) return std::nullopt;
    // Inserted before the last dot: "floor.png" becomes "floor_blur.png".
    return std::string(name).insert(dot, "_blur");
}

void Scenery::mChangeStageBg(const std::string& file, const Rect& rect, float scale)
{
    changedBackground = file;
    Sprite& background = battle_.stage.background();
    background.setTexture(file);
    background.setTextureRect(rect);
    background.setScale(scale);
    // The colour is reset together with the mirroring, so a background that isn't mirrored keeps
    // its tint.
    if (background.flipX()) unmirror(background);
    showFoundation(battle_.stage, file);
}

void Scenery::mResetStageBg(int fadeFrames, int delayFrames)
{
    backgroundOwner = 0;
    changedBackground.clear();

    Stage& stage = battle_.stage;
    Sprite& background = stage.background();
    if (fadeFrames > 0) {
        // The copy must be taken before showWhole changes the sprite. The new background is then
        // in place at once, and the copy above it waits, fades and removes itself: with a delay of
        // 60 and a fade of 30 frames it is gone after 1.5 seconds.
        const Ref<Sprite> old = Sprite::create(background.frame());
        put(&stage.mainLayer(), old, background.position(), Anchor::kLowerLeft, -4002);
        old->setScale(background.scaleX(), background.scaleY());
        old->run(sequence({delay(seconds(delayFrames)), fadeOut(seconds(fadeFrames)), removeSelf()}));
    }

    // Undoes what mChangeStageBg may have set: picture, rectangle and scale.
    showWhole(background, stage.stageImageName());
    background.setScale(kBackgroundScale);
    background.setAnchor(0, 0);
    unmirror(background);
    stage.backgroundColour = kWhite;
    showFoundation(stage, stage.stageImageName());
}

void Scenery::mCancelStateChangeBG()
{
    // Works on the units' states; the picture itself is brought back by mResetStageBg.
    for (ZynBattleData& unit : battle_.field.withoutWalls())
        cancelStateChangeBG(unit);
}

} // namespace Zyn
