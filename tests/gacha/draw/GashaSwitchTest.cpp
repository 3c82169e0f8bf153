#include "gacha/draw/GashaSwitchAnimation.h"

#include "tests/framework/animation/Stage.h"
#include "tests/support/MemoryAssets.h"

using namespace engine;
using Mode = GashaSwitchAnimation::Mode;

namespace {

class GashaSwitch : public AnimationTest {
protected:
    /// One whose animations are so many frames long; 0 leaves one out.
    GashaSwitchParam unit(int menu, int cutIn, int command)
    {
        GashaSwitchParam param("");
        for (auto [animation, frames] :
             {std::pair{&param.menuScript, menu}, {&param.cutIn, cutIn}, {&param.commandSkill, command}}) {
            if (frames == 0) continue;
            animation->name = std::to_string(frames) + ".ssd";
            addFile(animation->name, counter(frames, 60));
        }
        return param;
    }

    /// The lengths of the animations that the panel shows, one after the other.
    std::vector<int> show(Mode mode, std::vector<GashaSwitchParam> params, size_t count)
    {
        addFile("pc05_gasha_select_count_bonus_cm_anime.ssd", counter(5, 60));
        addFile("pc05_gasha_select_top_cutin_hand_anime.ssd", counter(12, 60));
        panel = GashaSwitchAnimation::create(mode, std::move(params));
        panel->start();
        scene_->addChild(panel);
        std::vector<int> lengths;
        Ref<Node> last;
        for (int i = 0; i < 1000 && lengths.size() < count; ++i, steps(1)) {
            auto* shown = panel->child<GXSSPlayerKemo>(0);
            if (!shown || shown == last.get()) continue;
            last = shown;
            lengths.push_back(shown->getTotalFrame());
        }
        return lengths;
    }

    Ref<GashaSwitchAnimation> panel;
};

} // namespace

TEST_F(GashaSwitch, ShowsUnitsInTurnAndAfterAFreeDrawAllButTheFirst)
{
    const std::vector<GashaSwitchParam> units = {unit(11, 12, 13), unit(0, 0, 0), unit(21, 22, 0),
                                                 unit(0, 0, 33)};
    using Lengths = std::vector<int>;
    EXPECT_EQ(show(Mode::Normal, units, 8), (Lengths{11, 12, 13, 21, 22, 33, 11, 12}));
    EXPECT_EQ(show(Mode::FreeSingle, units, 6), (Lengths{5, 21, 22, 33, 21, 22}));
    EXPECT_EQ(show(Mode::FreePack, {unit(11, 0, 0)}, 3), (Lengths{5, 11, 11}));
    EXPECT_EQ(show(Mode::Normal, {unit(0, 0, 0)}, 1), Lengths());
}

TEST_F(GashaSwitch, TwoKnocksEndTheShow)
{
    addFile("pc05_gasha_select_top_01tap_action_gion_anime.ssd", counter(10, 60));
    addFile("pc05_gasha_select_top_01tap_action_anime.ssd", counter(20, 60));
    addFile("pc05_gasha_select_top_02tap_action_anime.ssd", counter(30, 60));
    const auto knockShown = [&] {
        auto* player = panel->child<GXSSPlayerKemo>(1);
        return player ? player->getTotalFrame() : 0;
    };
    show(Mode::Normal, {unit(5, 0, 0)}, 1);

    panel->showAnimation();
    EXPECT_EQ(knockShown(), 10);
    steps(15);
    EXPECT_EQ(knockShown(), 0) << "one knock leaves the show running";

    panel->showAnimation();
    panel->showAnimation();
    steps(15);
    EXPECT_EQ(knockShown(), 20);
    panel->showAnimation();
    steps(25);
    EXPECT_EQ(knockShown(), 20) << "it waits for a third knock";
    panel->showAnimation();
    EXPECT_EQ(knockShown(), 30);
    panel->showAnimation();
    steps(40);
    EXPECT_EQ(knockShown(), 30);
}

TEST_F(GashaSwitch, AFileNamesAnimationsAndTheirPictures)
{
    MemoryAssets files({{"one.json", R"({"cutin": {"ssd_name": "in.ssd", "texture_list": [
        {"replace": "fox.png", "dummy": "a.png"}, {"replace": "owl.png", "dummy": "b.png"}]}})"},
                        {"two.json", R"({"menuscript": {"ssd_name": "menu.ssd"}})"}});
    GashaSwitchParam param("one.json");
    EXPECT_FALSE(param.IsEmpty());
    EXPECT_EQ(param.menuScript.name, "");
    GXSSTextureChangeDataKemo change;
    param.Replace(change);
    EXPECT_EQ(change.applyTo({"b.png", "a.png"}), (std::vector<std::string>{"owl.png", "fox.png"}));

    param.Load("two.json");
    EXPECT_EQ(param.menuScript.name, "menu.ssd");
    EXPECT_EQ(param.cutIn.name, "") << "the second file takes the place of the first";
    param.Load("missing.json");
    EXPECT_EQ(param.menuScript.name, "menu.ssd");
}
