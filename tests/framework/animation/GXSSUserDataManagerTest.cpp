#include "framework/animation/GXSSUserDataManager.h"

#include "engine/scene/layer.h"

#include <gtest/gtest.h>
#include <sstream>

namespace {

/// Writes down what it's asked for.
class Notes : public SSBattleCommands, public SSSoundCommands {
public:
    std::string take() { return std::exchange(text_, {}); }

private:
    template <class... Values>
    void note(const Values&... values)
    {
        std::ostringstream out;
        ((out << values << ' '), ...);
        text_ += out.str();
    }
    static const char* name(Units units)
    {
        const char* names[] = {"nobody", "attacker", "targets", "payers"};
        return names[static_cast<int>(units)];
    }

    void relocateCharacter() override { note("relocate"); }
    void resetStageBg() override { note("reset"); }
    void colorStageBg(engine::Colour c) override { note("colour", +c.r, +c.g, +c.b); }
    void flipStageBg() override { note("flip"); }
    void changeStageBg(const std::string& image, const engine::Rect& r, float scale) override
    {
        note("change", image, r.x, r.y, r.width, r.height, scale);
    }
    void setCharacterVisible(Units units, bool on) override { note("show", name(units), on); }
    void setStackSkillIconVisible(Units units, bool on) override { note("icon", name(units), on); }
    void setPieceDivideVisible(bool on) override { note("divide", on); }
    void showSkillGadget() override { note("gadget"); }
    void setPopup(Units units) override { note("popup", name(units)); }
    void play(Kind kind, const std::string& file, std::optional<float> volume) override
    {
        const char* names[] = {"bgm", "se", "jingle", "voice"};
        note(names[static_cast<int>(kind)], file, volume ? *volume : -1);
    }

    std::string text_;
};

struct Case {
    const char* command;
    const char* effect;
};

const Case kCases[] = {
    {"RelocationCharacter", "relocate "},
    {"xRelocationCharacter", ""}, // must be exact
    {"xflipStageBg2", "flip "},   // may be part of the item
    {"resetStageBg", "reset "},
    {"colorStageBg,10,20,256", "colour 10 20 0 "},
    {"colorStageBg", "colour 0 0 0 "},
    {"changeStageBg,sky.png,1,2,30,40,1.5", "change sky.png 1 2 30 40 1.5 "},
    {"setCharacterVisible,attacker,1", "show attacker 1 "},
    {"setCharacterVisible,target,0", "show targets 0 "},
    {"setCharacterVisible,cost", "show payers 0 "},
    {"setCharacterStateIconVisible,target,0,1", "icon targets 1 "},
    {"setCharacterStateIconVisible,target,1,1", ""},
    {"setSkillEffectVisible_PieceDivide,1", "divide 1 "},
    {"setGadget", "gadget "},
    {"setCharacterPopup,cost", "popup nobody "},
    {"bgm,night", "bgm night.ogg -1 "},
    {"se,coin,0.5", "se coin.ogg 0.5 "},
    {"jingle,win", "jingle win.ogg -1 "},
    {"voice,fox", "voice fox.ogg -1 "},
    {"", ""},
    {"dance", ""},
};

void send(GXSSPlayer& player, const std::string& text)
{
    GXSSUserDataManager::userDataCtrl(player, GXSSUserData{{}, text});
}

TEST(GXSSUserDataManager, CommandsReachBattleAndSound)
{
    auto player = GXSSPlayer::create();
    for (auto& c : kCases)
        send(*player, c.command); // nobody listens: nothing happens

    Notes notes;
    GXSSUserDataManager::setBattle(&notes);
    GXSSUserDataManager::setSound(&notes);
    for (auto& c : kCases) {
        send(*player, c.command);
        EXPECT_EQ(notes.take(), c.effect) << c.command;
    }
    GXSSUserDataManager::setBattle(nullptr);
    GXSSUserDataManager::setSound(nullptr);
}

TEST(GXSSUserDataManager, CommandsChangeThePlayerAndItsParent)
{
    auto player = GXSSPlayer::create();
    send(*player, "jump,12");
    EXPECT_EQ(player->getFrameNo(), 12);

    auto parent = engine::Layer::create();
    parent->addChild(player);
    send(*player, "setParentTouchEnabled,true");
    EXPECT_TRUE(parent->isTouchable());
    send(*player, "setParentTouchEnabled,1");
    EXPECT_FALSE(parent->isTouchable());
}

TEST(GXSSUserDataManager, SplitsAtEverySeparator)
{
    using Pieces = std::vector<std::string>;
    EXPECT_EQ(GXSSUserDataManager::parseUserData("a,,b,", ","), (Pieces{"a", "", "b", ""}));
    EXPECT_EQ(GXSSUserDataManager::parseUserData("a--b", "--"), (Pieces{"a", "b"}));
    EXPECT_EQ(GXSSUserDataManager::parseUserData("", ","), (Pieces{""}));
}

} // namespace
