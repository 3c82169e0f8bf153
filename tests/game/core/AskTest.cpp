#include "game/core/net/Transaction.h"
#include "game/core/screen/ScreenRegister.h"
#include "tests/game/core/Requests.h"

using namespace engine;

namespace {

using Method = RequestFront::Method;

/// A screen that asks as the game's screens do.
class Shop : public gorvanBase::GXScene<Shop>, public HttpJsonloaderDelegate<Shop> {
public:
    void show(JSON::Value answer) { heard += "shown " + JSON::getString(answer, "name") + "; "; }
    void goOn() { heard += "went on; "; }
    void refused(const Refusal& refusal) { heard += "refused " + std::to_string(refusal.code) + "; "; }
    void offered(const Transaction& transaction, JSON::Value) { purchase = transaction; }

    std::string heard;
    Transaction purchase;
};
class OtherShop : public Shop {
    void initScene() override { heard = "from " + std::string(ScreenRegister::runningName()); }
};
const RegisteredScreen<Shop> shopByName("Shop");
const RegisteredScreen<OtherShop> otherShopByName("OtherShop");

class Ask : public Requests {
protected:
    Ask()
    {
        Installation::setAnswers(&answer);
        Asking::replaceScene<Shop>();
        Director::get().step();
    }

    static Shop& shop() { return *Shop::thisInstance(); }
    static bool settle()
    {
        return until([] { return HttpConnectorTable::count() == 0; });
    }

    static server::HttpResponse answer(const server::HttpRequest& request)
    {
        const gorvanBase::Data::GX159::GorvanKey key(Installation::kNetworkKey);
        if (request.path == "/refused") return {.body = R"({"errors": {"code": 7001, "message": "だめ"}})"};
        if (request.path == "/empty") return {};
        if (request.path == "/blank") return {.body = " \r\n"};
        if (request.path == "/confirm") return {.body = R"({"transaction_id": 5000000000})"};
        if (request.path == "/echo")
            return {.body = gorvanBase::Data::JsonEnvelope::open(request.body, key).value_or("")};
        return Requests::answer(request);
    }
};

TEST_F(Ask, ARefusalIsNeverASuccess)
{
    shop().ask(Method::kGet, "/refused", &Shop::show);
    ASSERT_TRUE(settle());
    ASSERT_EQ(notices.size(), 1u);
    EXPECT_EQ(notices[0]->notice.message, "だめ");

    shop().ask(Method::kGet, "/refused", &Shop::goOn, {.refused = &Shop::refused});
    ASSERT_TRUE(settle());
    EXPECT_EQ(shop().heard, "refused 7001; ");
    EXPECT_EQ(notices.size(), 1u);
}

TEST_F(Ask, AnEmptyAnswerFailsOnlyWhereItIsRead)
{
    for (const char* path : {"/empty", "/blank"}) {
        SCOPED_TRACE(path);
        shop().heard.clear();
        notices.clear();
        shop().ask(Method::kPut, path, &Shop::goOn);
        shop().ask(Method::kGet, path, &Shop::show, {.mayBeEmpty = true});
        shop().ask(Method::kGet, path, &Shop::show);
        ASSERT_TRUE(until([&] { return !notices.empty(); }));
        EXPECT_EQ(shop().heard, "went on; shown ; ");
        EXPECT_EQ(notices[0]->notice.buttons.size(), 2u) << "another try, or the title";
        notices[0]->remove();
    }
}

TEST_F(Ask, TheAnswerReachesANewerScreenOfTheSameClassOnly)
{
    holds = true;
    shop().ask(Method::kGet, "/slow", &Shop::show);
    Shop::replaceScene<Shop>();
    const Weak<Shop> newer = &shop();
    Shop::pushScene<OtherShop>();
    EXPECT_TRUE(as<OtherShop>(&shop()));
    holds = false;
    ASSERT_TRUE(settle());
    EXPECT_EQ(newer->heard, "shown slow; ");
    EXPECT_EQ(shop().heard, "from Shop");
}

TEST_F(Ask, AScreenThatDerivesFromAnotherHasItsOwnName)
{
    ScreenRegister::open("OtherShop");
    Director::get().step();
    EXPECT_EQ(shop().heard, "from Shop");
    EXPECT_EQ(ScreenRegister::runningName(), "OtherShop");
}

TEST_F(Ask, WhatWritesHasAKeyThatOnlyItsOwnTriesShare)
{
    std::vector<std::string> keys;
    Installation::setAnswers([&](const server::HttpRequest& request) {
        const gorvanBase::Data::GX159::GorvanKey key(Installation::kNetworkKey);
        const auto body = JSON::parse(gorvanBase::Data::JsonEnvelope::open(request.body, key).value_or("{}"));
        keys.push_back(body ? JSON::getString(body->getRoot(), "request_key") : "?");
        return server::HttpResponse{.line = {.refuse = keys.size() == 1}};
    });
    shop().ask(Method::kPost, "/sell", {{"id", 7}}, &Shop::goOn); // whose first answer is lost
    ASSERT_TRUE(settle());
    shop().ask(Method::kPost, "/sell", {{"id", 7}}, &Shop::goOn);
    shop().ask(Method::kGet, "/goods", &Shop::goOn);
    shop().ask(Method::kPost, "/finish", {{"request_key", "kept"}}, &Shop::goOn);
    ASSERT_TRUE(settle());
    ASSERT_EQ(keys.size(), 5u);
    EXPECT_NE(keys[0], "");
    EXPECT_EQ(keys[1], keys[0]);
    EXPECT_NE(keys[2], keys[0]);
    EXPECT_EQ(keys[3], "");
    EXPECT_EQ(keys[4], "kept");
}

TEST_F(Ask, ATransactionIsCarriedOutOnce)
{
    Transaction::confirm(shop(), "/confirm", "/echo", &Shop::offered);
    ASSERT_TRUE(settle());
    const auto check = [](Shop& shop, JSON::Value sent) {
        shop.heard += std::to_string(JSON::getInteger64(sent, "transaction_id")) + "; ";
        EXPECT_NE(JSON::getString(sent, "request_key"), "");
    };
    EXPECT_TRUE(shop().purchase.execute(shop(), check));
    EXPECT_FALSE(shop().purchase.execute(shop(), check));
    ASSERT_TRUE(settle());
    EXPECT_EQ(shop().heard, "5000000000; ");
}

TEST(Refusal, EveryCodeHasAText)
{
    const Refusal::Texts some = {{1, "ひとつ [code] %d"}, {2, Refusal::kServersMessage}};
    const Refusal::Texts all = {{2, Refusal::kServersMessage}, {Refusal::kOtherCodes, "ほか"}};
    EXPECT_EQ((Refusal{1, "だめ"}.text(some)), "ひとつ [code] 1");
    EXPECT_EQ((Refusal{2, "だめ"}.text(all)), "だめ");
    EXPECT_EQ((Refusal{3, "だめ"}.text(some)), "だめ");
    EXPECT_EQ((Refusal{3, "だめ"}.text(all)), "ほか");
    EXPECT_EQ((Refusal{2, ""}.text(all)), "予期せぬエラーが発生しました。");
}

} // namespace
