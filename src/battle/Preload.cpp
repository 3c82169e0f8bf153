#include "battle/Preload.h"

#include "battle/store/BattleGlobals.h"
#include "battle/store/TutorialMode.h"
#include "framework/animation/GXSSPlayerKemo.h"
#include "framework/sound/CXSoundPlayer.h"

#include <span>

namespace Zyn {
namespace {

using Names = std::span<const char* const>;

// What plays in mid-flight is made into textures; what comes more rarely is only taken out of its archive.

constexpr const char* kEveryMove[] = {
    "zyn_common_0001_hit_0001_root.ssd",
    "zyn_effect_bighit_anime_1.ssd",
    "zyn_effect_komamovesmoke_0001_anime_1_root.ssd",
    "zyn_effect_komamovestart_0001_anime_1.ssd",
    "zyn_effect_wallhit_anime_1.ssd",
    "zyn_etc_normal_hit_01.ssd",
    "zyn_system_player_sight_ring_0001_anime_1.ssd",
    "zyn_system_tab_range_ring_0001_anime_1.ssd",
    "zyn_system_tapbtn_icon_smash_0001_anime_1.ssd",
    "zyn_system_taptelop_smash_anime_1.ssd",
};
constexpr const char* kEveryWave[] = {
    "zyn_effect_die_0001_boss_anime_1.ssd",
    "zyn_effect_die_0001_no_text_anime_1.ssd",
    "zyn_system_nextturn_telop_0001_anime_1.ssd",
    "zyn_system_quietus_0001_gekiha_cutin_root.ssd",
    "zyn_system_reinforce_entrance_medal_enemy_root.ssd",
    "zyn_system_reinforce_entrance_medal_player_root.ssd",
    "zyn_ui_wave_0001_anime_1.ssd",
    "zyn_ui_wave_0001_finalround_anime_1.ssd",
    "zyn_ui_wave_0001_roundcleared_root.ssd",
};
// The very first quest has no skills, weak points or drops.
constexpr const char* kMovesWithSkills[] = {
    "zyn_back_attack_flash_0001_anime_1.ssd",       "zyn_etc_rot_coin_skill_0001_root.ssd",
    "zyn_system_breakdown_effect_0001_anime_1.ssd", "zyn_system_skill_telop_enemy_root.ssd",
    "zyn_system_skill_telop_user_root.ssd",         "zyn_system_tapbtn_icon_skill_0001_anime_1.ssd",
};
constexpr const char* kWavesWithSkills[] = {
    "zyn_system_battle_drop_get_aura_anime_1.ssd",      "zyn_system_battle_drop_item_0001_anime_1.ssd",
    "zyn_system_battle_drop_unit_0001_anime_1.ssd",     "zyn_system_quietus_0001_1more_root.ssd",
    "zyn_system_quietus_retire_0001_anime_1.ssd",       "zyn_system_skill_startmotion_enemy_0001_anime_1.ssd",
    "zyn_system_thumbnail_skillstart_0001_anime_1.ssd",
};

void list(Names unpacked, Names loaded)
{
    for (const char* animation : unpacked)
        GXSSPlayerKemo::addArchiveCacheFromSSD(animation);
    for (const char* animation : loaded)
        GXSSPlayerKemo::addTextureCacheListFromSSD(animation);
}

} // namespace

void listBattlePictures()
{
    list(kEveryWave, kEveryMove);
    if (!isOfflineTutorial(globals().sTutorialMode)) list(kWavesWithSkills, kMovesWithSkills);
    GXSSPlayerKemo::addTextureCacheFromList({"base_mine.png", "cmn_bossmedal.png", "cmn_enemmedal.png",
                                             "cmn_medal.png", "zyn_arrow.png", "zyn_ui_foot_mask.png"});
}

void preloadSounds()
{
    auto& player = gorvanApp::sound::CXSoundPlayer::instance();
    player.enablePlayBufferCache();
    player.getPreloadBufferCache().add(std::vector<std::string>{
        "se102_com_breakglass.ogg",
        "se065_btl_unitshock.ogg",
        "se119_btl_unitbackshock.ogg",
        "se049_decieds_b.ogg",
        "se440_menu_event2.ogg",
        "se048_gamestart.ogg",
        "se120_bonus_ball.ogg",
        "se441_menu_cutin.ogg",
        "se213_std_swing04.ogg",
        "se070_btl_redskill2.ogg",
        "se095_kachidoki_knockout.ogg",
        "se106_bonus.ogg",
        "se077_btl_whiteskill1.ogg",
        "se216_hit_m.ogg",
        "se078_qst_complete.ogg",
        "se428_menu_charasel.ogg",
        "se483_menu_hh_seal.ogg",
    });
}

} // namespace Zyn
