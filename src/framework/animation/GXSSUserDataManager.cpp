/*
 * Turns the text of a frame's user data into a call on the battle, the sound manager or the player
 * itself. The text is split at its commas; the first piece names the command and the others are
 * its arguments, read by position through Items. The name is looked up among the battle commands,
 * then the sounds, then the few that act on the player or its parent. Battle and sound are plain
 * pointers shared by all players, so whoever sets one has to take it away before the object dies.
 */
#include "framework/animation/GXSSUserDataManager.h"

#include "engine/scene/layer.h"

#include <cstdlib>

namespace {

using Units = SSBattleCommands::Units;
using Sound = SSSoundCommands::Kind;

SSBattleCommands* sBattle = nullptr;
SSSoundCommands* sSound = nullptr;

/// A command and what comes after it. Whatever is missing reads as an empty text or 0.
class Items {
public:
    explicit Items(std::string_view text) : items_(GXSSUserDataManager::parseUserData(text, ",")) {}

    size_t count() const { return items_.size(); }
    // The static empty text lets a missing item be returned by reference like the others.
    const std::string& text(size_t i) const
    {
        static const std::string kNothing;
        return i < items_.size() ? items_[i] : kNothing;
    }
    // Reads the leading digits: "12px" is 12, and a text that doesn't start with a number is 0.
    int integer(size_t i) const { return static_cast<int>(std::strtol(text(i).c_str(), nullptr, 10)); }
    float decimal(size_t i) const { return std::strtof(text(i).c_str(), nullptr); }
    // A 1 anywhere sets it: "1" and "10" do, "0" and "true" don't.
    bool flag(size_t i) const { return has(i, "1"); }
    bool has(size_t i, const char* part) const { return text(i).find(part) != std::string::npos; }

    // Part of the word is enough, as in "attacker" or "targets". A text with both means the
    // attacker, since that is asked first.
    Units attackerOrTargets(size_t i) const
    {
        if (has(i, "attack")) return Units::Attacker;
        return has(i, "target") ? Units::Targets : Units::None;
    }
    Units units(size_t i) const { return text(i) == "cost" ? Units::CostPayers : attackerOrTargets(i); }

private:
    std::vector<std::string> items_;
};

void setCharacterStateIconVisible(SSBattleCommands& battle, const Items& items)
{
    constexpr char kStackedSkillIcon[] = "0"; // the only kind there is
    if (items.has(2, kStackedSkillIcon))
        battle.setStackSkillIconVisible(items.attackerOrTargets(1), items.flag(3));
}

void changeStageBg(SSBattleCommands& battle, const Items& items)
{
    // "changeStageBg,sky.png,0,0,320,480,1.5" shows the part (0, 0, 320, 480) of sky.png at scale
    // 1.5.
    const engine::Rect part(items.integer(2), items.integer(3), items.integer(4), items.integer(5));
    battle.changeStageBg(items.text(1), part, items.decimal(6));
}

struct BattleCommand {
    const char* name;
    bool exact; // otherwise the first item only has to contain the name
    void (*run)(SSBattleCommands&, const Items&);
};

// The first that fits counts.
constexpr BattleCommand kBattleCommands[] = {
    {"RelocationCharacter", true, [](auto& battle, auto& items) { battle.relocateCharacter(); }},
    {"resetStageBg", false, [](auto& battle, auto& items) { battle.resetStageBg(); }},
    {"colorStageBg", false,
     [](auto& battle, auto& items) {
         // Keeps the lowest eight bits, so numbers wrap instead of stopping at the limit: 300
         // becomes 44, and -1 becomes 255.
         battle.colorStageBg({items.integer(1) & 0xFF, items.integer(2) & 0xFF, items.integer(3) & 0xFF});
     }},
    {"flipStageBg", false, [](auto& battle, auto& items) { battle.flipStageBg(); }},
    {"changeStageBg", false, changeStageBg},
    {"setCharacterVisible", false,
     [](auto& battle, auto& items) { battle.setCharacterVisible(items.units(1), items.flag(2)); }},
    {"setCharacterStateIconVisible", true, setCharacterStateIconVisible},
    {"setSkillEffectVisible_PieceDivide", true,
     [](auto& battle, auto& items) { battle.setPieceDivideVisible(items.flag(1)); }},
    {"setGadget", true, [](auto& battle, auto& items) { battle.showSkillGadget(); }},
    {"setCharacterPopup", true,
     [](auto& battle, auto& items) { battle.setPopup(items.attackerOrTargets(1)); }},
};

struct SoundCommand {
    const char* name;
    Sound kind;
};

constexpr SoundCommand kSoundCommands[] = {
    {"bgm", Sound::Bgm}, {"se", Sound::Se}, {"jingle", Sound::Jingle}, {"voice", Sound::Voice}};

// The caller has made sure that `sSound` is set.
void playSound(Sound kind, const Items& items)
{
    constexpr size_t kLongestName = 1023;
    const auto file = (items.text(1) + ".ogg").substr(0, kLongestName);
    // The count tells a missing volume from a volume of 0: "se,coin" plays coin.ogg at the stored
    // one, "se,coin,0" at 0.
    sSound->play(kind, file, items.count() > 2 ? std::optional(items.decimal(2)) : std::nullopt);
}

} // namespace

void GXSSUserDataManager::setBattle(SSBattleCommands* battle)
{
    sBattle = battle;
}

void GXSSUserDataManager::setSound(SSSoundCommands* sound)
{
    sSound = sound;
}

void GXSSUserDataManager::userDataCtrl(GXSSPlayer& player, const GXSSUserData& data)
{
    const Items items(data.text);
    const auto& name = items.text(0);
    for (auto& command : kBattleCommands) {
        if (command.exact ? name != command.name : !items.has(0, command.name)) continue;
        // A battle command ends here even when no battle is set, so its name is never tried as a
        // sound.
        if (sBattle) command.run(*sBattle, items);
        return;
    }
    for (auto& command : kSoundCommands)
        if (name == command.name && sSound) return playSound(command.kind, items);

    if (name == "jump") {
        // Only moves the position; the frame appears at the next update. "jump" without a number
        // goes to frame 0.
        player.setFrameNo(items.integer(1));
    } else if (name == "setParentTouchEnabled") {
        if (auto* layer = engine::as<engine::Layer>(player.parent()))
            layer->setTouchable(items.text(1) == "true");
    }
}

// "a,,b" gives "a", "" and "b", and an empty text gives one empty piece, so the result always has
// a first item.
std::vector<std::string> GXSSUserDataManager::parseUserData(std::string_view text, std::string_view separator)
{
    std::vector<std::string> pieces;
    // An empty separator would be found at 0 again and again without shortening the text, and the
    // loop would never end. The text stays whole instead.
    size_t end = separator.empty() ? text.npos : text.find(separator);
    while (end != text.npos) {
        pieces.emplace_back(text.substr(0, end));
        text.remove_prefix(end + separator.size());
        end = text.find(separator);
    }
    pieces.emplace_back(text);
    return pieces;
}
