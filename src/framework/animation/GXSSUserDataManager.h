#pragma once

#include "engine/base/geometry.h"
#include "framework/animation/GXSSPlayer.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

/// What an animation can change on the battle screen; the battle stands behind it. "Units" are those of the
/// skill that is being shown.
class SSBattleCommands {
public:
    enum class Units { None, Attacker, Targets, CostPayers };

    virtual ~SSBattleCommands() = default;

    /// Moves the skill's targets to free places.
    virtual void relocateCharacter() = 0;
    virtual void resetStageBg() = 0;
    virtual void colorStageBg(engine::Colour colour) = 0;
    virtual void flipStageBg() = 0;
    /// The background becomes a part of another picture, given in points.
    virtual void changeStageBg(const std::string& image, const engine::Rect& part, float scale) = 0;
    virtual void setCharacterVisible(Units units, bool visible) = 0;
    virtual void setStackSkillIconVisible(Units units, bool visible) = 0;
    virtual void setPieceDivideVisible(bool visible) = 0;
    virtual void showSkillGadget() = 0;
    virtual void setPopup(Units units) = 0;
};

/// The sounds that an animation starts; the sound manager stands behind it.
class SSSoundCommands {
public:
    enum class Kind { Bgm, Se, Jingle, Voice };

    virtual ~SSSoundCommands() = default;
    /// Without a volume, the stored one counts.
    virtual void play(Kind kind, const std::string& file, std::optional<float> volume) = 0;
};

/// Carries out the commands that animations carry as user data, such as "se,coin" or "jump,12". What it
/// doesn't know, or what nobody stands behind at the moment, does nothing.
class GXSSUserDataManager {
public:
    /// Null takes it away again. The objects are only pointed to.
    static void setBattle(SSBattleCommands* battle);
    static void setSound(SSSoundCommands* sound);

    static void userDataCtrl(GXSSPlayer& player, const GXSSUserData& data);
    /// The pieces between the separators, empty ones too.
    static std::vector<std::string> parseUserData(std::string_view text, std::string_view separator);
};
