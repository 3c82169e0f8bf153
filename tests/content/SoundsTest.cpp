#include "content/sound/Effects.h"
#include "content/sound/OggFile.h"

#include "Files.h"
#include "game/core/sound/SoundNames.h"
#include "makers/Makers.h"

#include <gmock/gmock.h>
#define OV_EXCLUDE_STATIC_CALLBACKS
#include <vorbis/vorbisfile.h>

#include <numeric>

using namespace sound;
using testing::ElementsAre;

namespace {

const std::string kHead = "tempo 120\nplayer one piano low c4\nplayer two bass low c3\nplayer drum taiko\n";

/// The keys of one player, in the order of the score.
std::vector<int> keysOf(const Score& score, size_t player)
{
    std::vector<int> keys;
    for (const Note& note : score.notes)
        if (note.player == player) keys.push_back(static_cast<int>(note.key));
    return keys;
}

Score read(const std::string& text, const Arrangement& arrangement = {})
{
    return readScore(kHead + text, "test", arrangement);
}

float loudest(const Stereo& sound)
{
    float most = 0;
    for (const Samples* side : {&sound.left, &sound.right})
        for (const float sample : *side)
            most = std::max(most, std::abs(sample));
    return most;
}

/// What the game plays: the packer's file, unpacked again. Packing moves the peaks.
Stereo heard(const std::string& name)
{
    static const std::vector<content::Product> products = content::makeSounds("content");
    const auto product = std::ranges::find(products, name + ".ogg", &content::Product::name);
    if (product == products.end()) content::fail("nobody makes " + name);
    std::string bytes = product->make();
    OggVorbis_File file;
    if (ov_open(fmemopen(bytes.data(), bytes.size(), "rb"), &file, nullptr, 0) != 0)
        content::fail(name + " can't be unpacked");
    const int right = ov_info(&file, -1)->channels - 1;
    Stereo sound;
    float** sides = nullptr;
    while (const long count = std::max(0L, ov_read_float(&file, &sides, 4096, nullptr))) {
        sound.left.insert(sound.left.end(), sides[0], sides[0] + count);
        sound.right.insert(sound.right.end(), sides[right], sides[right] + count);
    }
    ov_clear(&file);
    return sound;
}

/// Of a sound's first tenth of a second, through a speaker that has next to nothing below 300 Hz.
float strengthOnAPhone(const Stereo& sound)
{
    Filter first, second;
    first.set(300, 0.7f);
    second.set(300, 0.7f);
    float sum = 0;
    for (size_t i = 0; i < std::min<size_t>(sound.size(), kRate / 10); ++i) {
        const float heard = second.high(first.high(sound.left[i] + sound.right[i]));
        sum += heard * heard;
    }
    return std::sqrt(sum);
}

/// How a sound's strength is spread over octaves and over tenths of its first second; the squares sum to 1.
std::vector<float> printOf(const Stereo& sound)
{
    constexpr size_t kOctaves = 7, kTenths = 10;
    std::vector<float> print(kOctaves * kTenths);
    float whole = 0;
    for (size_t octave = 0; octave < kOctaves; ++octave) {
        Filter filter;
        filter.set(static_cast<float>(100 << octave), 3);
        for (size_t i = 0; i < std::min<size_t>(sound.size(), kRate); ++i) {
            const float heard = filter.band(sound.left[i] + sound.right[i]);
            print[octave * kTenths + i * kTenths / kRate] += heard * heard;
            whole += heard * heard;
        }
    }
    for (float& share : print)
        share = std::sqrt(share / whole);
    return print;
}

} // namespace

TEST(Score, CellsShareTheBar)
{
    const Score score = read("part a\n chords | C |\n one | c5 - e . |\nplay a\n");
    ASSERT_EQ(score.notes.size(), 2u);
    EXPECT_NEAR(score.notes[0].start, 0, 0.01);
    EXPECT_NEAR(score.notes[0].seconds, 1, 0.01);
    EXPECT_NEAR(score.notes[1].start, 1, 0.01);
    EXPECT_NEAR(score.notes[1].seconds, 0.5, 0.01);
    EXPECT_DOUBLE_EQ(score.seconds, 2);
}

TEST(Score, ANoteWithoutNumberLiesNearTheLast)
{
    const Score score = read("part a\n chords | C |\n one | b4 c d# (f g) | \nplay a\n");
    EXPECT_THAT(keysOf(score, 0), ElementsAre(71, 72, 75, 77, 79));
}

TEST(Score, FiguresFollowTheChords)
{
    const Score score = read("part a\n chords | C Am7/G | Bb |\n one * 1 3 5 7\n two * 0 - - -\nplay a\n");
    EXPECT_THAT(keysOf(score, 0), ElementsAre(60, 64, 76, 79, 70, 74, 77, 82));
    EXPECT_THAT(keysOf(score, 1), ElementsAre(48, 55, 58)) << "what is held moves on with the chord";
}

TEST(Score, ArrangementsChangeKeysTempoAndParts)
{
    const std::string music = "part a\n chords | C |\n one | c5 |\npart b like a\n one | e5 |\nplay a b\n";
    EXPECT_THAT(keysOf(read(music), 0), ElementsAre(72, 76));
    const Score other = read(music, {.tempo = 2, .keys = -2, .parts = {"b", "b", "a"}});
    EXPECT_THAT(keysOf(other, 0), ElementsAre(74, 74, 70));
    EXPECT_DOUBLE_EQ(other.seconds, 3);
}

TEST(Stage, ALoopGoesOnWhereItBegan)
{
    const Score score = read("part a\n chords | C |\n one | . . . c4 |\n drum | x . . . |\nplay a\n");
    const Stereo loop = perform(score);
    EXPECT_EQ(loop.size(), size_t{2 * kRate});
    EXPECT_LT(loudest(loop), 0.9f);
    EXPECT_LT(std::abs(loop.left.front() - loop.left.back()), 0.02f);
    EXPECT_GT(std::abs(loop.left.back()), 0.0f) << "the last note rings into the first";
}

TEST(Stage, NobodyWaitsForAJinglesLastRinging)
{
    const Stereo jingle = perform(read("once\npart a\n chords | C |\n one | c4 |\nplay a\n"));
    const float faint = loudest(jingle) / 20;
    size_t end = jingle.size();
    while (end > 0 && std::abs(jingle.left[end - 1]) < faint)
        --end;
    EXPECT_LT(jingle.size() - end, samplesIn(0.4));
    EXPECT_LT(std::abs(jingle.left.back()), 0.001f) << "it fades";
}

TEST(Effects, EveryNumberHasASound)
{
    const std::string path = "content/sound/effects.txt";
    const std::vector<Effect> effects = readEffects(content::readFile(path), path);
    for (int i = 0; i < kSoundSeCount; ++i) {
        const std::string file = soundFile(SOUND_SE(i)), name = file.substr(0, file.find('.'));
        const auto effect = std::ranges::find_if(effects, [&](const Effect& one) { return one.fits(name); });
        ASSERT_NE(effect, effects.end()) << name;
        if (i % 16) continue;
        const Stereo sound = perform(*effect, name);
        EXPECT_GT(loudest(sound), 0.04f) << name;
        EXPECT_LT(loudest(sound), 0.9f) << name;
        EXPECT_LT(sound.size(), size_t{5 * kRate}) << name;
        EXPECT_EQ(oggFile(sound, 0).substr(0, 4), "OggS");
    }
}

TEST(Effects, WhatMeansSomethingElseSoundsDifferent)
{
    const std::vector<std::string> groups[] = {
        {"se067_btl_wallshock_a", "se082_btl_guard_a", "se092_btl_shield"},
        {"se087_btl_item", "se091_btl_paramup", "se094_btl_counter"},
        {"se080_btl_poison", "se083_btl_seal", "se088_btl_paramdown"},
        {"se062_btl_start", "se085_btl_warning_a", "se086_btl_wave"},
        {"se064_btl_fling", "se065_btl_unitshock", "se066_btl_smash", "se119_btl_unitbackshock",
         "se095_kachidoki_knockout"},
    };
    for (const std::vector<std::string>& names : groups) {
        std::vector<std::vector<float>> prints;
        for (const std::string& name : names) {
            const std::vector<float> print = printOf(heard(name));
            for (size_t i = 0; i < prints.size(); ++i)
                EXPECT_LT(std::inner_product(print.begin(), print.end(), prints[i].begin(), 0.0f), 0.85f)
                    << name << " is like " << names[i];
            prints.push_back(print);
        }
    }
}

TEST(Effects, BlowsAreHeardOnAPhone)
{
    const float contact = strengthOnAPhone(heard("se065_btl_unitshock"));
    for (const char* name : {"se066_btl_smash", "se067_btl_wallshock_a", "se067_btl_wallshock_b"})
        EXPECT_GT(strengthOnAPhone(heard(name)), contact) << name;
}

TEST(Effects, AContactIsOverAtOnce)
{
    EXPECT_LT(heard("se065_btl_unitshock").size(), samplesIn(0.08));
}

TEST(Effects, SevenHitsOverTheMusicDoNotClip)
{
    const Stereo contact = heard("se065_btl_unitshock"), bell = heard("se119_btl_unitbackshock");
    const Stereo whoosh = heard("se064_btl_fling"), drum = heard("se066_btl_smash");
    const Stereo chime = heard("se095_kachidoki_knockout");
    const float music = loudest(heard("bgm027_battle_normal"));

    for (const double gap : {0.05, 0.1, 0.18}) {
        Stereo launch(samplesIn(8));
        const auto play = [&](const Stereo& sound, double time) {
            for (size_t i = 0; i < sound.size(); ++i) {
                launch.left[samplesIn(time) + i] += sound.left[i];
                launch.right[samplesIn(time) + i] += sound.right[i];
            }
        };
        // Every hit comes from behind; the last is a smash and wakes the sleeper.
        play(whoosh, 0);
        for (int hit = 1; hit <= 7; ++hit) {
            play(contact, hit * gap);
            play(bell, hit * gap);
        }
        play(drum, 7 * gap);
        play(chime, 7 * gap);
        // Wherever the music is just then.
        EXPECT_LT(music + loudest(launch), 1.0f) << "hits " << gap << " s apart";
    }
}
