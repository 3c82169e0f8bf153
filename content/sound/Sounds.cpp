/*
 * Lists the sound files to be made as products: one for each piece in pieces.txt and one for each
 * effect number. A product carries its file and pack names, a text strung together from the code's
 * stamp and its source, and a function that plays and encodes the sound when called. Unknown words
 * in pieces.txt, empty scores and missing effects come to light while the list is built; a score's
 * own text is parsed only inside the function.
 */
#include "Effects.h"
#include "Files.h"
#include "OggFile.h"
#include "makers/Makers.h"

#include "game/core/sound/SoundNames.h"

#include <algorithm>
#include <sstream>

namespace content {

namespace {

/// How fine the files are; the ear has more time for music.
constexpr float kMusicQuality = 0.2f, kEffectQuality = 0.1f;
/// These are heard before the containers have been fetched.
constexpr int kEarlyEffects = 12;

/// A line of pieces.txt.
struct Piece {
    std::string file, pack, score;
    sound::Arrangement arrangement;
};

Piece readPiece(const std::string& line)
{
    std::istringstream words(line);
    Piece piece;
    words >> piece.file >> piece.pack >> piece.score;
    for (std::string word; words >> word;) {
        if (word == "keys") {
            words >> piece.arrangement.keys;
        } else if (word == "tempo") {
            words >> piece.arrangement.tempo;
        } else if (word == "play") {
            // Takes every word that is left, so keys and tempo must stand before it: "play a b
            // keys 2" makes four parts and leaves keys at 0.
            while (words >> word)
                piece.arrangement.parts.push_back(word);
        } else {
            fail("pieces.txt: " + piece.file + " can't have " + word);
        }
    }
    return piece;
}

void addPieces(const std::string& folder, const std::string& band, std::vector<Product>& products)
{
    std::istringstream lines(readFile(folder + "pieces.txt"));
    for (std::string line; std::getline(lines, line);) {
        if (line.empty() || line[0] == '#') continue;
        const Piece piece = readPiece(line);
        const std::string path = folder + "scores/" + piece.score + ".txt", text = readFile(path);
        if (text.empty()) fail("pieces.txt: no score " + piece.score);
        // The function owns copies of piece, path and text, since these locals are gone once the
        // list is returned.
        products.push_back({piece.file, piece.pack, band + line + text, [piece, path, text] {
                                const sound::Score score = sound::readScore(text, path, piece.arrangement);
                                return sound::oggFile(sound::perform(score), kMusicQuality);
                            }});
    }
}

void addEffects(const std::string& folder, const std::string& band, std::vector<Product>& products)
{
    const std::string path = folder + "effects.txt";
    const std::vector<sound::Effect> effects = sound::readEffects(readFile(path), path);
    for (int i = 0; i < kSoundSeCount; ++i) {
        const std::string file = soundFile(SOUND_SE(i)), name = file.substr(0, file.find('.'));
        // The first effect that fits wins, so a narrow one has to come before a wide one.
        const auto effect =
            std::ranges::find_if(effects, [&](const sound::Effect& one) { return one.fits(name); });
        if (effect == effects.end()) fail(path + " makes no " + name);
        // Numbers 0 to 11 go to DATA. The effect is copied, as the list it lies in dies with this
        // call.
        products.push_back(
            {file, i < kEarlyEffects ? "DATA" : "se", band + effect->text, [effect = *effect, name] {
                 return sound::oggFile(sound::perform(effect, name), kEffectQuality);
             }});
    }
}

} // namespace

std::vector<Product> makeSounds(const std::string& contentFolder)
{
    std::vector<Product> products;
    const std::string folder = contentFolder + "/sound/", band = codeStamp(folder);
    addPieces(folder, band, products);
    addEffects(folder, band, products);
    return products;
}

} // namespace content
