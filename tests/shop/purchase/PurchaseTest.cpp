#include "engine/director/director.h"
#include "engine/director/scheduler.h"
#include "framework/core/crypto/JsonEnvelope.h"
#include "framework/core/io/AssetManager.h"
#include "framework/core/io/Directory.h"
#include "framework/core/io/File.h"
#include "framework/core/java/ShellCall.h"
#include "game/core/json/JSON.h"
#include "game/core/net/HttpConnectionPaymentAsync.h"
#include "game/core/records/PersonalDatabase.h"
#include "game/core/settings/GameData.h"
#include "game/core/settings/GorvanKeyKemo.h"
#include "server/api/Api.h"
#include "shop/purchase/PaymentProcessManager.h"
#include "tests/support/Installation.h"
#include "tests/support/JavaShell.h"
#include "tests/support/TemporaryFolder.h"

#include <gtest/gtest.h>

#include <chrono>
#include <filesystem>
#include <thread>

using gorvanBase::Data::JsonEnvelope;
using namespace pym::payment;

namespace {

constexpr const char* kProduct = "diamonds_5_for_120";
constexpr int kGoods = 1;
constexpr int kDiamonds = 5;

/// All that the store has synced of its purchases: so much outlives a power cut.
std::string g_storesDisk;

/// What becomes of a request.
enum class Line { Good, NeverArrives, LosesTheAnswer, Refused, RefusedPolitely, OpensNothing };

/// A purchase between the real store of the desktop and the real rules of the server, in a game that can be
/// killed: then the store and the server go on, and nobody hears them.
class Purchases : public testing::Test, public PaymentUI {
protected:
    Purchases()
    {
        // The store's own files live as long as Java.
        static const TemporaryFolder storesFolder;
        const jobject activity =
            shell_.activity(storesFolder.path(), gorvanBase::IO::AssetManager::instance());
        callShell("GXJNIHelper", "setContext", "(Landroid/app/Activity;)V", activity);
        gorvanBase::IO::Directory::initialize(folder_ / "files");
        engine::Director::get().setDraws(false);
        Installation::setAnswers([this](const server::HttpRequest& request) { return answer(request); });
        logIn();
        startGame();
    }
    ~Purchases() override
    {
        kill();
        shell_.setAnswer("store", "yes");
        Installation::setAnswers(
            [](const server::HttpRequest&) { return server::HttpResponse{.status = 404}; });
        GorvanKeyKemo::clearNetworkKey();
    }

    // --- The server

    server::HttpResponse answer(const server::HttpRequest& request)
    {
        const bool isMeant = !bad_.empty() && request.path.ends_with(bad_);
        if (isMeant) ++badCount_;
        if (isMeant && line_ == Line::NeverArrives) return {.line = {.refuse = true}};
        if (isMeant && line_ == Line::Refused) return {.status = status_};
        const auto say = [](const char* json) {
            return server::HttpResponse{.body = JsonEnvelope::close(json, *GorvanKeyKemo::getNetworkKey())};
        };
        if (isMeant && line_ == Line::RefusedPolitely) return say(R"({"errors": {"code": 1}})");
        if (isMeant && line_ == Line::OpensNothing) return say(R"({"transaction_id": null})");
        server::HttpResponse response = api_.answer(request);
        if (isMeant) response.line.refuse = true;
        return response;
    }

    JSON::Parser ask(XWHttpConnector::Method method, const char* path, const std::string& json = {})
    {
        std::optional<std::string> answer;
        HttpConnectionPaymentAsync::connect(
            0, method, GameData::getInstance().toAppUrl(path),
            json.empty() ? "" : JsonEnvelope::close(json, *GorvanKeyKemo::getNetworkKey()),
            [&](int, const std::string& text, bool) { answer = text; });
        EXPECT_TRUE(until([&] { return answer.has_value(); }));
        return JSON::parse(answer.value_or("")).value_or(JSON::Parser());
    }

    void logIn()
    {
        constexpr const char* kKey = R"({"uuid": "0123456789abcdef0123456789abcdef"})";
        const JSON::Parser answer = ask(XWHttpConnector::Method::kPost, "/users/sessions", kKey);
        PersonalDatabase::getInstance()->setSession(JSON::getString(answer.getRoot(), "session_id"));
        GorvanKeyKemo::setNetworkKey(JSON::getString(answer.getRoot(), "gx159_key"));
        ask(XWHttpConnector::Method::kPut, "/users/user_age", R"({"birthday": "19900101"})");
    }

    int64_t creditedDiamonds()
    {
        const JSON::Parser answer = ask(XWHttpConnector::Method::kGet, "/dpoint/user_point_details/android");
        return JSON::getInteger64(answer.getRoot(), "paid_point");
    }

    // --- The game

    void startGame()
    {
        manager_ = engine::make<PaymentProcessManager>();
        manager_->restorePaymentProcess();
        manager_->startBGProcess();
    }
    void buy()
    {
        purchase_ = std::make_unique<PaymentProcess>(*this);
        manager_->attachPaymentProcess(purchase_.get());
        purchase_->start(kProduct, kGoods);
    }
    void requestShowPaymentResultPopUp(PaymentResult result, FailCause, bool isCredited) override
    {
        told_ = result;
        wasCredited_ = isCredited;
    }
    void endPurchase()
    {
        manager_->detachPaymentProcess(purchase_.get());
        purchase_.reset();
    }
    void kill()
    {
        purchase_.reset();
        engine::Scheduler::get().clear();
        manager_ = nullptr;
        engine::Object::destroyParked();
        run(40);
    }

    void frame()
    {
        engine::Director::get().step();
        shell_.runPosted();
        record_ += shell_.takeRecord();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    void run(int frames)
    {
        while (frames-- > 0)
            frame();
    }
    void waitAMinute()
    {
        for (int frame = 0; frame < 60 * 60; ++frame) {
            engine::Director::get().step();
            shell_.runPosted();
        }
    }
    template <class Condition>
    bool until(Condition condition)
    {
        for (int frames = 0; frames < 3'000 && !condition(); ++frames)
            frame();
        return condition();
    }
    /// The purchase goes on until it's over, or has come to this state.
    void proceed(PaymentState last = PaymentState::Idle)
    {
        EXPECT_TRUE(until([&] {
            if (purchase_->state() == last) return true;
            if (purchase_->state() == PaymentState::PopUpWait) purchase_->replyShowPopUp();
            return !purchase_->proceed();
        })) << "it stopped in state "
            << int(purchase_->state());
    }
    /// The player does so until all is finished: a refusal may still be on its way, and hold up the next try.
    void comeBack()
    {
        EXPECT_TRUE(until([this] {
            manager_->resumeBGProcess();
            return TransactionTable::unfinished().empty();
        }));
    }
    /// Waits for the background to finish what can be finished, and a little longer.
    void rest(int successToasts)
    {
        until(
            [&] { return this->successToasts() >= successToasts && TransactionTable::unfinished().empty(); });
        run(30);
    }

    int count(const std::string& line) const
    {
        int found = 0;
        for (size_t at = record_.find(line); at != std::string::npos; at = record_.find(line, at + 1))
            ++found;
        return found;
    }
    int charges() const { return count("store: charged"); }
    int successToasts() const { return count("toast: ダイヤの購入が完了しました"); }

    TemporaryFolder folder_;
    JavaShell& shell_ = JavaShell::start();
    server::Tables tables_{std::filesystem::absolute("content/data")}; // a bare name would be an asset
    server::Api api_{folder_ / "server.db", tables_, Installation::kNetworkKey};

    std::string bad_; ///< the end of the path that has a bad line
    Line line_ = Line::Good;
    int status_ = 422; ///< of a refusal
    std::atomic<int> badCount_ = 0;

    engine::Ref<PaymentProcessManager> manager_;
    std::unique_ptr<PaymentProcess> purchase_;
    std::optional<PaymentResult> told_;
    bool wasCredited_ = false; ///< so the player was told
    std::string record_;       ///< what the game asked of store and system
};

} // namespace

// Java and the database call this one in place of the system's.
extern "C" __attribute__((visibility("default"))) int fsync(int file)
{
    const std::filesystem::path path = std::filesystem::read_symlink("/proc/self/fd/" + std::to_string(file));
    if (path.filename().string().starts_with("store-purchases"))
        g_storesDisk += gorvanBase::IO::File::read(path.string()).value_or("");
    return 0;
}

TEST_F(Purchases, ThatAreKilledInAnyStateAreCreditedOnceForEachCharge)
{
    using enum PaymentState;
    const struct {
        const char* name;
        PaymentState state;
        int charged;
        bool twice = false; ///< and again while the rest of it is being consumed
    } cases[] = {
        {"before anything", Start, 0},
        {"asking the price", PaymentDetailsWait, 0},
        {"opening a transaction", TransactionStartWait, 0},
        {"before the store's page", RequestPayment, 0},
        {"on the store's page", RequestPaymentWait, 1}, // the player pays there all the same
        {"on the store's page, and again", RequestPaymentWait, 1, true},
        {"before the report", TransactionUpdateSuccess, 1},
        {"reporting", TransactionUpdateSuccessWait, 1},
        {"reporting, and again", TransactionUpdateSuccessWait, 1, true},
        {"listing", PurchasesWait, 1},
        {"before consuming", ConsumePurchase, 1},
        {"consuming", ConsumePurchaseWait, 1},
        {"before the receipt is shown", ValidateReceipt, 1},
        {"showing the receipt", ValidateReceiptWait, 1},
    };
    int64_t diamonds = 0;
    for (const auto& one : cases) {
        SCOPED_TRACE(one.name);
        record_.clear();
        told_.reset();
        buy();
        proceed(one.state);
        kill();
        startGame();
        if (one.twice) {
            EXPECT_TRUE(until([&] { return count("store: consume") > 0; }));
            kill();
            startGame();
        }
        rest(one.charged);
        EXPECT_EQ(charges(), one.charged);
        EXPECT_EQ(creditedDiamonds(), diamonds += one.charged * kDiamonds);
        EXPECT_EQ(successToasts(), one.charged);
        EXPECT_EQ(count("toast:"), one.charged) << "nothing else is said: " << record_;
        EXPECT_EQ(told_, std::nullopt);
        EXPECT_TRUE(TransactionTable::unfinished().empty());
    }
}

TEST_F(Purchases, OutliveAPowerCutOfTheStore)
{
    g_storesDisk.clear();
    buy();
    proceed();
    EXPECT_NE(g_storesDisk.find(kProduct), std::string::npos);
    endPurchase();
}

TEST_F(Purchases, ThatAreCutOffAtAnyRequestAreFinishedAndToldTruly)
{
    constexpr auto kBought = PaymentResult::Success;
    constexpr auto kFailed = PaymentResult::Failed;
    const struct {
        const char* path;
        Line line;
        PaymentResult told;
        bool isFinishedLater = false;
    } cases[] = {
        {"purchase_transactions", Line::NeverArrives, kFailed},
        {"purchase_transactions", Line::LosesTheAnswer, kFailed},
        {"purchase_transactions", Line::OpensNothing, kFailed},
        {"/start", Line::NeverArrives, kBought},
        {"/purchase_success", Line::NeverArrives, kBought},
        {"/purchase_success", Line::LosesTheAnswer, kBought},
        {"/completion", Line::NeverArrives, kBought, true},
        {"/completion", Line::LosesTheAnswer, kBought, true},
        {"/completion", Line::Refused, kBought, true},
        {"/completion", Line::RefusedPolitely, kBought, true},
    };
    int64_t diamonds = 0;
    for (const auto& one : cases) {
        SCOPED_TRACE(one.path + std::to_string(int(one.line)));
        record_.clear();
        bad_ = one.path;
        line_ = one.line;
        badCount_ = 0;
        buy();
        proceed();
        EXPECT_EQ(told_, one.told);
        EXPECT_EQ(wasCredited_, one.told == kBought && !one.isFinishedLater);
        endPurchase();
        run(one.isFinishedLater ? 200 : 30);
        EXPECT_LE(badCount_, 2) << "what can't be finished isn't tried again and again";
        EXPECT_EQ(successToasts(), 0) << "the server has confirmed nothing";

        bad_.clear();
        comeBack();
        rest(one.isFinishedLater);
        const int charged = one.told == kBought ? 1 : 0;
        EXPECT_EQ(charges(), charged);
        EXPECT_EQ(creditedDiamonds(), diamonds += charged * kDiamonds);
        EXPECT_EQ(count("toast:"), one.isFinishedLater) << record_;
    }
}

TEST_F(Purchases, AreProvedByTheStoresReceiptAlsoWhenItWouldNotConsumeAtFirst)
{
    rest(0);
    TransactionRecord record{
        .productId = kProduct, .state = RecordState::SuccessReported, .receipt = "", .signature = ""};
    record.id = TransactionTable::add(record);
    TransactionTable::storeReceipt(record);
    const auto consume = [] {
        auto purchase = PaymentBGProcess::restore(TransactionTable::unfinished().at(0));
        purchase->proceed();
        purchase->didFinishLoadingPurchaseList({{kProduct, "token", "provisional"}});
        purchase->proceed();
        EXPECT_EQ(purchase->state(), PaymentState::ConsumePurchaseWait);
        return purchase;
    };
    consume()->didFailConsumePurchase(6, "later");
    const auto purchase = consume();
    purchase->didFinishConsumePurchase(kProduct, "an earlier one's receipt, late", "signature");
    EXPECT_EQ(purchase->state(), PaymentState::ConsumePurchaseWait);
    purchase->didFinishConsumePurchase(kProduct, "receipt of token", "signature");
    const TransactionRecord written = TransactionTable::unfinished().at(0);
    EXPECT_EQ(written.state, RecordState::Consumed);
    EXPECT_EQ(written.receipt, "receipt of token");
    EXPECT_EQ(written.signature, "signature");
}

TEST_F(Purchases, AreNeverConsumedWithTheReceiptOfAnotherOne)
{
    rest(0);
    TransactionRecord record{.productId = kProduct,
                             .state = RecordState::SuccessReported,
                             .receipt = R"({"purchaseState": 0, "purchaseToken": "a\/1"})",
                             .signature = ""};
    record.id = TransactionTable::add(record);
    auto& store = *gorvanBase::payment::GXPaymentDispatcher::getInstance();
    gorvanBase::payment::GXPaymentObserver* manager = store.observer();
    for (const bool isOwned : {false, true}) {
        const auto purchase = PaymentBGProcess::restore(record);
        purchase->proceed();
        store.addPurchase({kProduct, "0", ""});
        if (isOwned) store.addPurchase({kProduct, "a/1", ""});
        store.addPurchase({kProduct, "another", ""});
        store.setPaymentObserver(purchase.get());
        store.didFinishLoadingPurchaseList();
        purchase->proceed();
        store.setPaymentObserver(manager);
        EXPECT_EQ(purchase->state(),
                  isOwned ? PaymentState::ConsumePurchaseWait : PaymentState::ValidateReceiptWait);
        run(1);
        EXPECT_EQ(count("store: consume"), isOwned) << record_;
        EXPECT_EQ(count("store: consume a/1"), isOwned) << record_;
    }
}

TEST_F(Purchases, AreCreditedToAPlayerWhoJustGoesOnPlaying)
{
    bad_ = "/completion";
    line_ = Line::NeverArrives;
    buy();
    proceed();
    endPurchase();
    EXPECT_TRUE(until([this] { return badCount_ >= 2; }));
    run(200);
    EXPECT_EQ(creditedDiamonds(), 0);
    bad_.clear();
    waitAMinute();
    rest(1);
    EXPECT_EQ(creditedDiamonds(), kDiamonds);

    buy();
    proceed(PaymentState::RequestPaymentWait);
    kill();
    shell_.setAnswer("store", "silent");
    startGame();
    waitAMinute();
    shell_.setAnswer("store", "yes");
    waitAMinute();
    rest(2);
    EXPECT_EQ(creditedDiamonds(), 2 * kDiamonds) << "the store has woken up later than the game";
}

TEST_F(Purchases, ThatTheServerRefusesAreShownAgainOnlyAtAReturnOrAStart)
{
    const struct {
        Line line;
        int status;
        bool isRefused;
    } cases[] = {
        {Line::RefusedPolitely, 200, true}, {Line::Refused, 418, true},     {Line::Refused, 422, true},
        {Line::Refused, 400, false},        {Line::Refused, 404, false},    {Line::Refused, 401, false},
        {Line::Refused, 403, false},        {Line::Refused, 426, false},    {Line::Refused, 500, false},
        {Line::Refused, 503, false},        {Line::NeverArrives, 0, false},
    };
    const auto expectShown = [this](int times, const auto& after) {
        badCount_ = 0;
        after();
        until([&] { return badCount_ >= times; });
        run(100); // for the answer, and for one time too many
        EXPECT_EQ(badCount_, times);
    };
    bad_ = "/completion";
    line_ = Line::Refused;
    buy();
    proceed();
    expectShown(1, [this] { endPurchase(); });
    for (const auto& one : cases) {
        SCOPED_TRACE(one.status);
        line_ = one.line;
        status_ = one.status;
        expectShown(1, [this] { manager_->resumeBGProcess(); });
        expectShown(one.isRefused ? 0 : 1, [this] { waitAMinute(); });
    }
    line_ = Line::Refused;
    status_ = 422;
    expectShown(1, [this] {
        kill();
        startGame();
    });
    expectShown(0, [this] { waitAMinute(); });
    bad_.clear();
    comeBack();
    rest(1);
    EXPECT_EQ(creditedDiamonds(), kDiamonds);
}

TEST_F(Purchases, AreCreditedWhileAnotherOneIsRefused)
{
    bad_ = "/completion";
    for (const Line line : {Line::Refused, Line::NeverArrives}) {
        line_ = line;
        buy();
        proceed();
        endPurchase();
        run(200);
    }
    bad_.clear();
    waitAMinute();
    run(200);
    EXPECT_EQ(creditedDiamonds(), kDiamonds);
    comeBack();
    rest(2);
    EXPECT_EQ(creditedDiamonds(), 2 * kDiamonds);
}

TEST_F(Purchases, ThatTheStoreRefusesCostNothingAndAreReported)
{
    const struct {
        const char* store;
        PaymentResult told;
        const char* report;
        const char* toast; ///< when the report comes later
    } cases[] = {
        {"no", PaymentResult::Cancelled, "/purchase_cancel", "toast: ダイヤの購入がキャンセルされました"},
        {"declined", PaymentResult::Failed, "/purchase_error", "toast: ダイヤを購入できませんでした"},
        {"closed", PaymentResult::Failed, "", ""},
    };
    for (const auto& one : cases) {
        for (const Line line : {Line::Good, Line::NeverArrives}) {
            SCOPED_TRACE(one.store);
            record_.clear();
            shell_.setAnswer("store", one.store);
            bad_ = line == Line::Good ? "" : one.report;
            line_ = line;
            buy();
            proceed();
            EXPECT_EQ(told_, one.told);
            const bool isOwed = !bad_.empty();
            EXPECT_EQ(TransactionTable::unfinished().size(), isOwed ? 1 : 0);
            bad_.clear();
            endPurchase();
            rest(0);
            if (isOwed) EXPECT_EQ(count(one.toast), 1) << record_;
            EXPECT_EQ(charges(), 0);
            EXPECT_EQ(creditedDiamonds(), 0);
        }
    }
}

TEST_F(Purchases, OfWhichTheServerWontHearAreAnnouncedOnlyOnceItDoes)
{
    const struct {
        const char* store;
        const char* report;
    } cases[] = {{"no", "/purchase_cancel"}, {"declined", "/purchase_error"}};
    for (const auto& one : cases) {
        SCOPED_TRACE(one.store);
        record_.clear();
        shell_.setAnswer("store", one.store);
        bad_ = one.report;
        line_ = Line::Refused;
        buy();
        proceed();
        endPurchase();
        for (badCount_ = 0; badCount_ < 3; manager_->resumeBGProcess())
            run(60);
        EXPECT_EQ(count("toast:"), 0) << record_;
        bad_.clear();
        comeBack();
        rest(0);
        EXPECT_EQ(count("toast:"), 1) << record_;
    }
}

TEST_F(Purchases, WaitUntilTheOlderOnesAreFinished)
{
    buy();
    proceed(PaymentState::ValidateReceipt);
    kill();
    startGame();
    buy();
    run(1);
    purchase_->proceed();
    EXPECT_EQ(purchase_->state(), PaymentState::Start);
    PaymentProcess second(*this);
    EXPECT_FALSE(manager_->attachPaymentProcess(&second)) << "one at a time";
    proceed();
    EXPECT_EQ(told_, PaymentResult::Success);
    EXPECT_EQ(successToasts(), 1) << "for the first";
    EXPECT_EQ(creditedDiamonds(), 2 * kDiamonds);
}

TEST_F(Purchases, OfWhichSeveralWaitAreEachCreditedOnceThoughAnotherComesBetween)
{
    bad_ = "/completion";
    line_ = Line::NeverArrives;
    for (int i = 0; i < 3; ++i) {
        buy();
        proceed();
        endPurchase();
        run(60);
    }
    EXPECT_EQ(TransactionTable::unfinished().size(), 3u);
    bad_.clear();
    kill();
    startGame();
    buy();
    proceed();
    EXPECT_EQ(told_, PaymentResult::Success);
    EXPECT_EQ(TransactionTable::unfinished().size(), 2u) << "the others go on after it";
    endPurchase();
    rest(3);
    EXPECT_EQ(successToasts(), 3);
    EXPECT_EQ(charges(), 4);
    EXPECT_EQ(creditedDiamonds(), 4 * kDiamonds);
    EXPECT_TRUE(TransactionTable::unfinished().empty());
}

TEST_F(Purchases, ThatWaitForMoneyOrAnApprovalEndWithoutAWordAndAreCreditedLater)
{
    for (const bool needsApproval : {false, true}) {
        SCOPED_TRACE(needsApproval ? "an approval" : "money");
        record_.clear();
        const int64_t diamonds = creditedDiamonds();
        shell_.setAnswer("store", needsApproval ? "slow" : "counter");
        buy();
        proceed(PaymentState::RequestPaymentWait);
        if (needsApproval) { // of which this store says nothing by itself
            EXPECT_TRUE(until([this] { return charges() == 1; }));
            shell_.setAnswer("store", "counter");
            purchase_->didDeferredPurchaseProduct("another");
            EXPECT_EQ(purchase_->state(), PaymentState::RequestPaymentWait);
            purchase_->didDeferredPurchaseProduct(kProduct);
        }
        proceed();
        EXPECT_EQ(told_, std::nullopt) << "nothing is bought yet";
        endPurchase();
        EXPECT_TRUE(until([this] { return count("store: consume") > 0; })) << "the store lists it already";
        run(30);
        EXPECT_EQ(creditedDiamonds(), diamonds);

        shell_.setAnswer("store", "yes");
        comeBack();
        rest(1);
        EXPECT_EQ(creditedDiamonds(), diamonds + kDiamonds);
        EXPECT_EQ(count("toast:"), 1) << record_;
    }
}

TEST_F(Purchases, OfWhichTheStoreSaysNothingHoldNobodyUpAndAreCreditedLater)
{
    shell_.setAnswer("store", "slow");
    buy();
    proceed(PaymentState::RequestPaymentWait);
    manager_->resumeBGProcess();
    proceed();
    EXPECT_EQ(told_, std::nullopt);
    endPurchase();
    rest(1);
    EXPECT_EQ(charges(), 1);
    EXPECT_EQ(creditedDiamonds(), kDiamonds);

    shell_.setAnswer("store", "yes");
    gorvanBase::payment::GXPaymentDispatcher::getInstance()->requestPayment(kProduct);
    rest(2);
    EXPECT_EQ(creditedDiamonds(), 2 * kDiamonds) << "it has told of it when nobody waited any more";
}

TEST_F(Purchases, AreNotHeldUpForEverByAStoreThatFallsSilent)
{
    rest(0);
    shell_.setAnswer("store", "silent");
    std::optional<bool> loaded;
    manager_->requestPaymentDetails({kProduct}, [&](bool ok) { loaded = ok; });
    EXPECT_TRUE(until([&] { return loaded.has_value(); }));
    EXPECT_FALSE(loaded.value_or(true));

    manager_->resumeBGProcess(); // it asks what the player owns
    run(1);
    shell_.setAnswer("store", "yes");
    buy();
    proceed();
    EXPECT_EQ(told_, PaymentResult::Success);
    endPurchase();
    int64_t diamonds = kDiamonds;
    EXPECT_EQ(creditedDiamonds(), diamonds);

    using enum PaymentState;
    const struct {
        PaymentState silentFrom;
        PaymentResult told;
        int charged;
    } cases[] = {
        {Start, PaymentResult::Failed, 0},
        {RequestPurchases, PaymentResult::Success, 1},
        {ConsumePurchase, PaymentResult::Success, 1},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(int(one.silentFrom));
        record_.clear();
        buy();
        proceed(one.silentFrom);
        shell_.setAnswer("store", "silent");
        proceed();
        EXPECT_EQ(told_, one.told);
        endPurchase();
        run(1'300); // the check and what is left have had their time, too
        EXPECT_EQ(creditedDiamonds(), diamonds);
        shell_.setAnswer("store", "yes");
        manager_->resumeBGProcess();
        rest(one.charged);
        EXPECT_EQ(creditedDiamonds(), diamonds += one.charged * kDiamonds);
        EXPECT_EQ(charges(), one.charged);
    }
}
