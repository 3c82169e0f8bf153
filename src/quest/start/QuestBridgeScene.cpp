/*
 * Plays the animations of one scenario with its own pictures put in, then waits for a tap and
 * opens the next screen. `initScene` starts just the first animation; others follow when a playing
 * one sends a command to `callUserData`. `update` watches until none that ends is still running
 * and then lets touches in. A tap merely sets `mNextRequested`, and the following `update` changes
 * the screen.
 */
#include "quest/start/QuestBridgeScene.h"

#include "engine/director/view.h"
#include "framework/animation/GXSSPlayerKemo.h"
#include "game/core/screen/ScreenRegister.h"
#include "game/core/sound/SoundManager.h"
#include "game/core/text/fill.h"

#include <cstdlib>

using namespace engine;

static const RegisteredScreen<QuestBridgeScene> registered("QuestBridgeScene");

namespace {

enum Tag { kFirstAnimationTag = 1, kTapToStartTag = 2 };

constexpr const char* kStartAnimation = "qst_start_anime_1.ssd";
// The first of these starts the others.
constexpr const char* kBossAnimation = "qst_boss_encount_0000_index_anime_1.ssd";
constexpr const char* kBossGround = "qst_boss_encount_0000_bg_anime_1.ssd";
constexpr const char* kBossName = "qst_boss_encount_0000_name_in_anime_1.ssd";
constexpr const char* kBossButton = "qst_boss_encount_0000_start_btn_anime_1.ssd";
constexpr const char* kBossVersus = "qst_boss_encount_0000_vs_in_anime_1.ssd";

/// Which of the scenario's pictures takes which place.
constexpr struct {
    const char* animation;
    const char* placeholder;
    const char* key;
} kPictures[] = {
    {kStartAnimation, "qst_boss_main_char_01.png", "start/character"},
    {kStartAnimation, "qst_boss_main_sh_char_01.png", "start/shadow"},
    {kStartAnimation, "qst_boss_name_main_char.png", "start/name"},
    {kStartAnimation, "qst_start_title.png", "start/title"},
    {kStartAnimation, "qst_boss_bg.png", "start/background"},
    {kBossGround, "qst_boss_encount_0000_tex_dummy_bg.png", "boss/background"},
    {kBossAnimation, "qst_boss_encount_0000_tex_dummy_char.png", "boss/character"},
    {kBossAnimation, "qst_boss_encount_0000_tex_dummy_shadow.png", "boss/shadow"},
    {kBossName, "qst_boss_encount_0000_tex_dummy_name.png", "boss/name"},
};

} // namespace

// Call it before the bridge opens, since `initScene` reads both values. They are static and stay
// for later bridges until they are set again.
void QuestBridgeScene::setType(kType type, int scenarioId)
{
    sBridgeType = type;
    sQuestID = scenarioId;
}

void QuestBridgeScene::initScene()
{
    setTouchMode(TouchMode::Single);
    if (sBridgeType == kStart) {
        SoundManager::getAudio()->playBGM(SOUND_BGM::kQuestIndoor);
        addTapToStart();
        setBridge({kStartAnimation});
    } else {
        SoundManager::getAudio()->playBGM(SOUND_BGM::kBattleBoss);
        setBridge({kBossAnimation, kBossGround, kBossName, kBossButton, kBossVersus});
    }
    startUpdate();
}

void QuestBridgeScene::addTapToStart()
{
    const Ref<GXSSPlayerKemo> sign = GXSSPlayerKemo::create("system_tapbtn_start_anime_1.ssd", 0);
    sign->setPosition(View::kCentre.x, 60);
    // Stays hidden until `update` finds that the animations have ended. A boss bridge has no such
    // sign but takes the tap all the same.
    sign->setVisible(false);
    addChild(sign, 1, kTapToStartTag);
}

void QuestBridgeScene::setBridge(std::initializer_list<const char*> animations)
{
    mBridgeJson = JSON::parseFile(fill("qst_bridge_%04d.json", {sQuestID}));
    if (!mBridgeJson) {
        // The first `update` then goes straight on to the next screen.
        mNextRequested = true; // there is nothing to look at
        return;
    }
    // Textures for the whole list are gathered before anything plays, both the scenario's pictures
    // and those of the animation files, as the later animations start in the middle of the first.
    for (const char* file : animations) {
        GXSSPlayerKemo::addTextureCacheFromList(textureChange(file).getChangeFileNameList());
        GXSSPlayerKemo::addTextureCacheListFromSSD(file);
    }
    GXSSPlayerKemo::createTextureCache(true);
    playSSD(*animations.begin(), 0, kFirstAnimationTag);
}

void QuestBridgeScene::playSSD(const std::string& file, int z, int tag)
{
    // Reads `mBridgeJson`, so nothing may be played before `setBridge` has loaded it.
    const GXSSTextureChangeDataKemo change = textureChange(file);
    const Ref<GXSSPlayerKemo> player = GXSSPlayerKemo::create(file, 1, &change);
    // Started animations get the callback too, so they can start further ones.
    player->setCallbackForUserdata(bind(this, &QuestBridgeScene::callUserData));
    player->setPosition(View::kCentre);
    addChild(player, z, tag);
}

GXSSTextureChangeDataKemo QuestBridgeScene::textureChange(const std::string& file) const
{
    GXSSTextureChangeDataKemo change;
    for (const auto& picture : kPictures)
        if (file == picture.animation)
            change.mAdd(picture.placeholder, JSON::getString(mBridgeJson->getRoot(), picture.key));
    return change;
}

/// An animation starts another one with "ssd_play,FILE" or "ssd_play,FILE,Z".
void QuestBridgeScene::callUserData(Node*, GXSSUserData* data)
{
    constexpr std::string_view kCommand = "ssd_play,";
    if (!data->text.starts_with(kCommand)) return;
    const std::string fields = data->text.substr(kCommand.size());
    const size_t comma = fields.find(',');
    // "ssd_play,a.ssd,3" leaves "a.ssd,3", which plays a.ssd at z 3. Without a second comma z is 0
    // and the whole rest is the file.
    const long z = comma == std::string::npos ? 0 : std::strtol(fields.c_str() + comma + 1, nullptr, 10);
    playSSD(fields.substr(0, comma), static_cast<int>(z), kNoTag);
}

bool QuestBridgeScene::isPlaying() const
{
    for (Node* node : children()) {
        const auto* player = as<GXSSPlayerKemo>(node);
        // One that loops without end is not waited for, or the scene would never accept a tap.
        if (player && player->isRun() && !player->isInfinityLoop()) return true;
    }
    return false;
}

void QuestBridgeScene::update(float)
{
    if (mNextRequested) return nextScene();
    // Once touchable, the scene has nothing more to do here until the tap.
    if (isTouchable() || isPlaying()) return;
    setTouchable(true);
    if (Node* sign = child(kTapToStartTag)) sign->setVisible(true);
}

void QuestBridgeScene::nextScene()
{
    // Cleared first, so that a further `update` does not open the screen a second time.
    mNextRequested = false;
    // Taking the name also empties it, so the detour holds for one bridge.
    const std::string screen = std::exchange(sReturnTo, {});
    ScreenRegister::open(screen.empty() ? "QuestStartScene" : screen);
}
