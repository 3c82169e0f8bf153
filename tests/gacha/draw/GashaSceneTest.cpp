#include "gacha/draw/GashaScene.h"
#include "gacha/draw/TrialGashaScene.h"

#include "game/core/handover/GashaVisit.h"
#include "game/core/handover/Lessons.h"
#include "game/core/screen/ScreenRegister.h"
#include "tests/engine/hand.h"
#include "tests/game/core/Requests.h"

using namespace engine;

namespace {

class Redirected : public gorvanBase::GXScene<Redirected> {};
const RegisteredScreen<Redirected> redirected("RedirectScene");
class Tutorial : public gorvanBase::GXScene<Tutorial> {};
const RegisteredScreen<Tutorial> tutorial("TutorialScene");
class GashaTop : public gorvanBase::GXScene<GashaTop> {};
const RegisteredScreen<GashaTop> gashaTop("GashaIndexScene");

/// The draw of the lesson, which needs no downloads.
class GashaScenes : public Requests {
protected:
    void draw(const char* answer)
    {
        Installation::setAnswers([this, answer](const server::HttpRequest& request) -> server::HttpResponse {
            const gorvanBase::Data::GX159::GorvanKey key(Installation::kNetworkKey);
            sent += request.path + gorvanBase::Data::JsonEnvelope::open(request.body, key).value_or("");
            return {.body = answer};
        });
        Lessons::Gasha::sCurrentTutorialStep = Lessons::Gasha::kFirstDraw;
        GashaDraw::mGashaID = 5;
        GashaDraw::mGashaTag = GashaDraw::kSingle;
        Asking::replaceScene<GashaScene>();
    }
    ~GashaScenes() override { Lessons::Gasha::sCurrentTutorialStep = Lessons::Gasha::kNone; }

    /// The lesson's last words are read with taps.
    bool isAskedForAName()
    {
        int frame = 0;
        return until([&] {
            if (++frame % 20 == 0) Hand::tap({160, 240});
            return Tutorial::thisInstance() != nullptr;
        });
    }

    static constexpr const char* kRefusal = R"({"errors": {"code": 11005, "message": "おわり"}})";
    std::string sent;
};

} // namespace

TEST_F(GashaScenes, TheLessonEndsWithTheQuestionForAName)
{
    draw(R"({"get_card_ids": [7], "user_get_cards": [{"user_card_id": 1, "card_id": 7, "new_card": true}],
             "effects": [["missing.ssd"]], "texture_change_images": [[]]})");
    EXPECT_TRUE(isAskedForAName());
    EXPECT_EQ(Lessons::Gasha::sCurrentTutorialStep, Lessons::Gasha::kNone);
    EXPECT_EQ(GashaDraw::mGashaID, 0);
}

TEST_F(GashaScenes, TheLessonGoesOnWithoutADrawThatIsRefused)
{
    draw(kRefusal);
    ASSERT_TRUE(until([&] { return !notices.empty(); }));
    notices.back()->answer(Notice::kYes);
    EXPECT_TRUE(isAskedForAName());
}

TEST_F(GashaScenes, ARefusedDrawLeadsBackToItsGacha)
{
    draw(kRefusal);
    ASSERT_TRUE(until([&] { return !notices.empty(); }));
    EXPECT_NE(sent.find("/gashas/5/execution"), std::string::npos);
    EXPECT_NE(sent.find("request_key"), std::string::npos);
    EXPECT_EQ(sent.find("transaction_id"), std::string::npos) << "there's nothing to pay";
    Lessons::Gasha::sCurrentTutorialStep = Lessons::Gasha::kNone; // the lesson doesn't go back
    notices.back()->answer(Notice::kYes);
    EXPECT_TRUE(until([] { return Redirected::thisInstance() != nullptr; }));
    EXPECT_EQ(GashaVisit::sSelectedGashaId, 5);
}

TEST_F(GashaScenes, WhatWasPaidForIsShownThoughTheGachaHasClosedSince)
{
    draw(R"({"get_card_ids": [7], "user_get_cards": [{"user_card_id": 1, "card_id": 7}],
             "effects": [["missing.ssd"]], "texture_change_images": [[]],
             "sub_maintenances": [{"start_at": "2000-01-01 00:00:00", "end_at": "2100-01-01 00:00:00",
                                   "scene_tag": 2, "message": "closed"}]})");
    Lessons::Gasha::sCurrentTutorialStep = Lessons::Gasha::kNone;
    int frame = 0;
    EXPECT_TRUE(until([&] {
        if (++frame % 20 == 0) Hand::tap({160, 240});
        return Redirected::thisInstance() || !notices.empty();
    }));
    EXPECT_TRUE(notices.empty()) << "it says that the gacha is closed, and shows no draw";
}

TEST_F(GashaScenes, ATrialLeavesNoOlderScreenBehind)
{
    TrialVisit::sTrialGashaInfoList[TrialVisit::kDaily].id = 151;
    Asking::pushScene<TrialGashaScene>();
    Director::get().step();
    Input::get().backKey();
    EXPECT_TRUE(until([] { return GashaTop::thisInstance() != nullptr; }));
    EXPECT_EQ(Asking::thisInstance(), nullptr) << "each look at the units would leave one more";
    TrialVisit::sTrialGashaInfoList.clear();
}
