#include "game/core/records/UnitCacheController.h"
#include "game/core/records/UserDeckData.h"
#include "game/core/screen/ScreenRegister.h"
#include "tests/game/core/Requests.h"

namespace {

template <int number>
struct Place : gorvanBase::GXScene<Place<number>> {
};
const RegisteredScreen<Place<1>> top("TopScene");
const RegisteredScreen<Place<3>> start("StartScene");
const RegisteredScreen<Place<5>> unitMenu("UnitMenuScene");

/// Where a redirect has led; 0 while it's on its way.
int place()
{
    return Place<1>::thisInstance() ? 1 : Place<3>::thisInstance() ? 3 : Place<5>::thisInstance() ? 5 : 0;
}

using Buttons = std::vector<std::string>;
const Buttons kOk = {}, kSupport = {"再ログイン", "問い合わせ"};
constexpr int kYes = Notice::kYes, kNo = Notice::kNo;

struct Case {
    int status;
    const char* body;
    Buttons buttons;
    int answer;
    int leadsTo;
    bool opensSupport = false;
};
const Case kCases[] = {
    {400, "", kOk, kYes, 1},
    {401, "", kOk, kYes, 3},
    {401, "", kOk, kNo, 3}, // the back key
    {404, "", kSupport, kYes, 1},
    {413, "", kSupport, kYes, 1},
    {500, "", kSupport, kNo, 1, true},
    {418, R"({"message": "words"})", {"リトライ", "問い合わせ"}, kYes, 3},
    {418, R"({"message": "words"})", {"リトライ", "問い合わせ"}, kNo, 3, true},
    {418, "<html>", {"リトライをする", "タイトルへ戻る"}, kNo, 1},
    {422, R"({"message": "words", "button": "編成へ", "redirect_id": 5})", {"編成へ"}, kYes, 5},
    {422, R"({"message": "words", "button": "編成へ", "redirect_id": 5.0})", {"編成へ"}, kYes, 5},
    {422, R"({"message": "words", "button": "?", "redirect_id": 999})", {"?"}, kYes, 3},
    {422, R"({"message": "words", "button": "", "redirect_id": 5})", {"OK"}, kYes, 5},
    {422, R"({"message": "words", "redirect_id": "5"})", kOk, kYes, 1},
    {422, "{}", {"リトライをする", "タイトルへ戻る"}, kNo, 1},
};

} // namespace

TEST_F(Requests, EndInADialogThatLeadsOnForEveryError)
{
    for (const Case& one : kCases) {
        SCOPED_TRACE(std::to_string(one.status) + " " + one.body + " " + std::to_string(one.answer));
        Installation::setAnswers([&](const server::HttpRequest&) {
            return server::HttpResponse{.status = one.status, .body = one.body};
        });
        engine::Director::get().replaceAll(Asking::scene());
        engine::Director::get().step();
        notices.clear();
        JavaShell::start().takeRecord();
        screen().ask("/any");
        ASSERT_TRUE(until([this] { return !notices.empty(); }));
        const Notice& notice = notices[0]->notice;
        EXPECT_EQ(notice.buttons, one.buttons);
        if (std::string_view(one.body).find("words") != std::string_view::npos) {
            EXPECT_EQ(notice.message, "words");
        }

        notices[0]->answer(one.answer);
        ASSERT_TRUE(until([] { return place() != 0; }));
        EXPECT_EQ(place(), one.leadsTo);
        EXPECT_EQ(JavaShell::start().takeRecord().find("/contact/") != std::string::npos, one.opensSupport);
        EXPECT_EQ(HttpConnectorTable::count(), 0u);
    }
}

TEST_F(Requests, GivenUpMakeTheGameAskAnewForWhatTheyMayHaveChanged)
{
    using Method = HttpConnector::Method;
    UnitCacheController& units = UnitCacheController::getUnitCacheController();
    UserDeckData& teams = UserDeckData::sharedUserDeckData();
    for (const auto& [method, path, changes] :
         {std::tuple(Method::kGet, "/any", false), std::tuple(Method::kGet, "/any?request_key=1", true),
          std::tuple(Method::kPut, "/any", true)}) {
        SCOPED_TRACE(path);
        engine::Director::get().replaceAll(Asking::scene());
        engine::Director::get().step();
        notices.clear();
        units.updateCache({{7, {.userCardId = 7, .updatedDay = 250}}});
        units.setNeedsUpdate(false);
        teams.setUpdateNeeded(false);
        screen().setHttpConnector(method, GameData::getInstance().toAppUrl(path), "", 0);
        ASSERT_TRUE(until([this] { return !notices.empty(); }));
        notices[0]->answer(kYes); // to the title
        EXPECT_EQ(units.getNeedsUpdate(), changes);
        EXPECT_EQ(units.getCacheUpdateRequest().path.ends_with("=0"), changes);
        EXPECT_EQ(teams.getUpdateNeeded(), changes);
    }
}
