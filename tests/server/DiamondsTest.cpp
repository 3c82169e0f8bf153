#include "tests/server/GameServerTest.h"

#include <map>
#include <unistd.h>

namespace {

/// The files that were synced, by name, as they were then: so much outlives a power cut.
std::map<std::string, std::string> g_onDisk;

int sync(int file)
{
    const std::filesystem::path path = std::filesystem::read_symlink("/proc/self/fd/" + std::to_string(file));
    g_onDisk[path.filename()] = gorvanBase::IO::File::read(path.string()).value_or("");
    return 0;
}

} // namespace

// The database calls one of these in place of the system's.
extern "C" __attribute__((visibility("default"))) int fsync(int file)
{
    return sync(file);
}
extern "C" __attribute__((visibility("default"))) int fdatasync(int file)
{
    return sync(file);
}

namespace server {
namespace {

constexpr char kAge[] = "/users/user_age";
constexpr char kGoods[] = "/dpoint/points/android";

std::string purchasePath(int64_t goods)
{
    return "/dpoint/points/" + std::to_string(goods) + "/android/purchase_transactions";
}

Object receipt(const std::string& token, const std::string& product, const std::string& signature = "desktop")
{
    return {{"purchase", Object{{"android_purchase_data", R"({"productId": ")" + product +
                                                              R"(", "purchaseState": 0, "purchaseToken": ")" +
                                                              token + R"("})"},
                                {"android_product_id", product},
                                {"android_data_signature", signature}}}};
}

int64_t paidDiamonds(Client& client)
{
    return client.get("/dpoint/user_point_details/android")["paid_point"].asInteger();
}

TEST_F(GameServerTest, TakesEachReceiptOnceAndOnlyGoodOnes)
{
    Client buyer(*server), thief(*server);
    buyer.logIn(kInstallation);
    thief.logIn("fedcba9876543210fedcba9876543210");
    const std::string completion = purchasePath(1) + "/-1/completion";

    constexpr char kProduct[] = "diamonds_5_for_120";
    EXPECT_EQ(buyer.post(completion, receipt("a", kProduct)).status, 200);
    EXPECT_EQ(buyer.post(completion, receipt("a", kProduct)).status, 200) << "the answer had been lost, say";
    EXPECT_EQ(paidDiamonds(buyer), 5);

    EXPECT_EQ(thief.post(completion, receipt("a", kProduct)).status, 422) << "somebody else's";
    EXPECT_EQ(thief.post(completion, receipt("b", kProduct, "forged")).status, 422);
    EXPECT_EQ(thief.post(completion, receipt("c", "another_game")).status, 422);
    EXPECT_EQ(thief.post(completion, receipt("", kProduct)).status, 422);
    EXPECT_EQ(thief.post(completion, {{"purchase", "?"}}).status, 422);
    EXPECT_EQ(paidDiamonds(thief), 0);
}

TEST_F(GameServerTest, DiamondsThatWerePaidForOutliveAPowerCut)
{
    {
        Client buyer(*server);
        buyer.logIn(kInstallation);
        EXPECT_EQ(buyer.post(purchasePath(1) + "/-1/completion", receipt("a", "diamonds_5_for_120")).status,
                  200);
    }
    const std::map<std::string, std::string> left = g_onDisk;
    server.reset();
    for (const char* name : {"server.db", "server.db-wal"}) {
        std::filesystem::remove(folder / name);
        if (left.contains(name)) File::write(folder / name, left.at(name));
    }
    start();
    Client buyer(*server);
    buyer.logIn(kInstallation);
    EXPECT_EQ(paidDiamonds(buyer), 5);
}

TEST_F(GameServerTest, LetsYoungPlayersSpendOnlySoMuchInAMonth)
{
    const struct {
        const char* installation;
        const char* birthday;
        int range;
        int64_t mostExpensive; ///< the goods that can still be bought after 4,800 yen
    } cases[] = {{"a123456789abcdef", "20080110", 1, 3},
                 {"b123456789abcdef", "20080111", 2, 3},
                 {"c123456789abcdef", "20100111", 3, 1}};
    for (const auto& one : cases) {
        SCOPED_TRACE(one.birthday);
        Client client(*server);
        client.logIn(one.installation);
        const auto tell = [&](const char* birthday) {
            return client.ask(WebRequest::kPut, kAge, {{"birthday", birthday}})["status"].asString() == "ok";
        };
        EXPECT_FALSE(client.get(kAge)["current_user/has_birthday"].asBoolean(true));
        EXPECT_EQ(client.post(purchasePath(1), {}).status, 422) << "without an age nothing is sold";
        for (const char* wrong : {"20010230", "20260110", "18991231", "2001041", "200104011", "abcdefgh"})
            EXPECT_FALSE(tell(wrong)) << wrong;
        EXPECT_TRUE(tell(one.birthday));
        EXPECT_FALSE(tell("19900101")) << "nobody gets older to buy more";

        for (int i = 0; i < 8; ++i)
            client.post(purchasePath(2) + "/-1/completion",
                        receipt(one.birthday + std::to_string(i), "diamonds_30_for_600"));
        const Reply age = client.get(kAge);
        EXPECT_EQ(age["current_user/age_range"].asInteger(), one.range);
        EXPECT_EQ(age["current_user/dpoint_payment_this_month"].asInteger(), 4'800);
        for (int64_t goods = 1; goods <= 3; ++goods)
            EXPECT_EQ(client.post(purchasePath(goods), {}).status, goods <= one.mostExpensive ? 200 : 422)
                << goods;
    }

    setNow("2026-02-01T00:00:00");
    Client child(*server);
    child.logIn(cases[2].installation);
    EXPECT_EQ(child.post(purchasePath(3), {}).status, 200) << "a new month";
}

TEST_F(GameServerTest, SellsTheWeekendsDiamondsTwice)
{
    Client client(*server);
    client.logIn(kInstallation);
    const auto left = [&] {
        const Reply reply = client.get(kGoods);
        const ValueMediator first = reply["goods"].getValue(0);
        return first.getValue("initial_point").asInteger() > 0
                   ? first.getValue("remaining_purchase_count").asInteger()
                   : 0;
    };
    const auto buy = [&](const char* token) {
        client.post(purchasePath(11) + "/-1/completion", receipt(token, "festival_diamonds_45_for_600"));
    };
    const Reply home = client.get("/users/home");
    const ValueMediator sale = home["diamond_sales"].getValue(0);
    EXPECT_LE(sale.getValue("start_at").asInteger(), Clock::seconds());
    EXPECT_GT(sale.getValue("end_at").asInteger(), Clock::seconds());

    EXPECT_EQ(left(), 2);
    buy("a");
    EXPECT_EQ(left(), 1);
    buy("b");
    EXPECT_EQ(left(), 0);
    EXPECT_EQ(client.get("/users/home")["diamond_sales"].getLength(), 0U) << "all else has its usual price";
    setNow("2026-01-14T12:00:00");
    EXPECT_EQ(left(), 0) << "it's Wednesday";
    setNow("2026-01-17T12:00:00");
    EXPECT_EQ(left(), 2) << "the next weekend";
}

} // namespace
} // namespace server
