#include "gacha/draw/GashaShow.h"

#include "tests/game/ui/PlayerFiles.h"

#include <gtest/gtest.h>

namespace {

class GashaShows : public testing::Test {
protected:
    /// What the player sees from the first presentation to the last: "[a.ssd]" for one, "new 7" for a unit's
    /// details, "grown 7" for one that has taken in another, "break 7" for a limit break.
    std::string watch(GashaDraw::Kind kind, const char* answer)
    {
        const std::optional<JSON::Parser> json = JSON::parse(answer);
        EXPECT_TRUE(json);
        GashaShow show(kind, json->getRoot());
        std::string seen;
        while (show.next()) {
            seen += "[" + show.presentation().animations.front() + "] ";
            while (const UserCardInfo* unit = show.takeNewUnit())
                seen += "new " + std::to_string(unit->cardId) + " ";
            for (const GashaShow::GrownUnit& unit : show.takeGrownUnits())
                seen += "grown " + std::to_string(unit.card.userCardId) + " ";
            while (const auto change = show.takeLimitBreak())
                seen += "break " + std::to_string(change->before.cardId) + " ";
        }
        return seen;
    }

    PlayerFiles files;
};

constexpr const char* kTwoUnits = R"({
    "get_card_ids": [7, 8],
    "user_get_cards": [
        {"user_card_id": 70, "card_id": 7, "new_card": true, "limit_break_changes": null},
        {"user_card_id": 80, "card_id": 8, "auto_composition_times": 1,
         "limit_break_changes": {"before_master_user_card": {"user_card_id": 80, "card_id": 8}}}],
    "effects": [["a"], ["b"], ["all"]],
    "texture_change_images": [[], [], []])";

} // namespace

TEST_F(GashaShows, APackTellsOfGrowthAtItsEnd)
{
    EXPECT_EQ(watch(GashaDraw::kPack, (std::string(kTwoUnits) + "}").c_str()),
              "[a] new 7 [b] [all] grown 80 break 8 ");
}

TEST_F(GashaShows, OtherDrawsTellOfItAtOnce)
{
    EXPECT_EQ(watch(GashaDraw::kSingle, (std::string(kTwoUnits) + "}").c_str()),
              "[a] new 7 grown 80 break 8 [b] [all] ");
}

TEST_F(GashaShows, BonusesFollowAndNothingIsLostOrShownTwice)
{
    const std::string answer = std::string(kTwoUnits) + R"(,
        "rankup_bonus": {"bonus_base_rank": 2, "effects": [["up1"], ["up2"], ["up3"]],
                         "user_get_card": {"user_card_id": 70, "card_id": 7, "auto_composition_times": 2}},
        "bonuses": [{"effects": [["c"]], "texture_change_images": [[]], "user_get_cards": [
            {"user_card_id": 90, "card_id": 9, "new_card": true}]}]})";
    EXPECT_EQ(watch(GashaDraw::kPack, answer.c_str()),
              "[a] new 7 [b] [all] [up1] [up2] [c] new 9 grown 80 grown 70 break 8 ");
    EXPECT_EQ(watch(GashaDraw::kSingle, answer.c_str()),
              "[a] new 7 grown 80 break 8 [b] [all] [up1] [up2] grown 70 [c] new 9 ");
}

TEST_F(GashaShows, APresentationNeedsItsPictures)
{
    EXPECT_EQ(watch(GashaDraw::kSingle, R"({"effects": [["a"], ["b"]], "texture_change_images": [[]]})"),
              "[a] ");
    EXPECT_EQ(watch(GashaDraw::kPack, "{}"), "");
}
