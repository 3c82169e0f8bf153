#include "framework/core/time/Clock.h"
#include "game/core/records/UserCardInfo.h"
#include "game/core/screen/SubMaintenanceControl.h"
#include "game/core/text/CharacterCodeManager.h"
#include "game/core/text/KeywordToText.h"
#include "game/core/util/UtilFunc.h"
#include "tests/support/MemoryAssets.h"

#include <gtest/gtest.h>

namespace Clock = gorvanBase::Clock;

TEST(CharacterCodeManager, AcceptsWhatTheServerCanShow)
{
    const struct {
        const char* name;
        std::string text;
        int result;
    } cases[] = {
        {"kana and kanji", "炎のチーム１号", 0},
        {"ASCII", "Team?", 0},
        {"half-width katakana", "ｱｲｳ", 0},
        {"signs", "☆炎～", 0},
        {"emoji", "炎🔥", 1},
        {"Greek", "Α", 1},
        {"Cyrillic", "Д", 1},
        {"a foreign letter", "é", 1},
        {"broken", "炎\xE7", 1},
        {"empty", "", 101},
        {"longest", std::string(512, 'a'), 0},
        {"too long", std::string(513, 'a'), 102},
        {"nothing", std::string("\0a", 2), 1024},
    };
    for (const auto& c : cases)
        EXPECT_EQ(CharacterCodeManager::validate(c.text), c.result) << c.name;
    EXPECT_TRUE(CharacterCodeManager::validateConversionFromUtf8ToShiftJIS("Α"));
}

TEST(CharacterCodeManager, CountsTheCharactersOfShiftJis)
{
    const std::string text = "a\xB1\x89\x8A\x83\x5C"; // a, a half-width ｱ, 炎, and ソ with its backslash
    EXPECT_EQ(CharacterCodeManager::mCountCharactersAtShitJISString(text), 4);
    EXPECT_EQ(CharacterCodeManager::mCountCharactersAtShitJISString(text + '\0' + text), 4);
}

TEST(KeywordToText, LooksIntoADictionary)
{
    const MemoryAssets assets(
        MemoryAssets::Files{{"dictionary_common.json", R"({"unit_list_title": "ユニット一覧"})"}});
    EXPECT_EQ(KeywordToText::convert("common", "unit_list_title"), "ユニット一覧");
    EXPECT_EQ(KeywordToText::convert("common", "unknown"), "");
    EXPECT_EQ(KeywordToText::convert("common", ""), "");
    EXPECT_EQ(KeywordToText::convert("other", "unit_list_title"), "");
}

TEST(UtilFuncGame, AUnitSaysOneOfItsLines)
{
    const MemoryAssets assets(
        MemoryAssets::Files{{"character_serif_000012.json", R"({"common_serifs": ["やあ"]})"}});
    UserCardInfo card;
    EXPECT_EQ(UtilFunc::getSerif(card), "");
    card.character.characterId = 12;
    EXPECT_EQ(UtilFunc::getSerif(card), "やあ");
}

class SubMaintenance : public testing::Test {
protected:
    SubMaintenance() { Clock::setOffset(0); }
    ~SubMaintenance() override { Clock::setOffset(0); }

    static void setClock(const char* time)
    {
        Clock::setOffset((*UtilFunc::parseTime(time) - Clock::seconds()) * 1000 + Clock::getOffset());
    }
};

TEST_F(SubMaintenance, ClosesItsPartInItsTime)
{
    const auto answer = JSON::parse(R"({"sub_maintenances": [
        {"scene_tag": 2, "start_at": "soon", "end_at": "2036-01-10 14:00:00", "message": "unreadable"},
        {"scene_tag": 2, "start_at": "2036-01-10 12:00:00", "end_at": "2036-01-10 14:00:00", "message": "点検中です"},
        {"scene_tag": 2, "start_at": "2036-01-10 12:00:00", "end_at": "2036-01-10 14:00:00", "message": "second"}]})");
    SubMaintenanceControl control;
    control.mLoadSubMaintenanceInfos(answer->getRoot());
    const std::pair<const char*, bool> cases[] = {
        {"2036/01/10 11:59:00", false},
        {"2036/01/10 12:00:10", true},
        {"2036/01/10 13:59:00", true},
        {"2036/01/10 14:00:00", false},
    };
    for (const auto& [time, closed] : cases) {
        setClock(time);
        EXPECT_EQ(control.mCheckSubMaintenance(SubMaintenanceControl::kGasha), closed) << time;
        EXPECT_FALSE(control.mCheckSubMaintenance(SubMaintenanceControl::kShop));
        EXPECT_EQ(control.mGetSubMaintenanceMessage(SubMaintenanceControl::kGasha),
                  closed ? "点検中です" : "maintenance");
    }

    setClock("2036/01/10 13:00:00");
    control.mLoadSubMaintenanceInfos(JSON::Value());
    EXPECT_TRUE(control.mCheckSubMaintenance(SubMaintenanceControl::kGasha)) << "no JSON";
    control.mLoadSubMaintenanceInfos(JSON::parse("{}")->getRoot());
    EXPECT_FALSE(control.mCheckSubMaintenance(SubMaintenanceControl::kGasha));
}
