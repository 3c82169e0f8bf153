#include "shop/purchase/TransactionTable.h"

#include "framework/core/database/GXDatabase.h"
#include "framework/core/io/Directory.h"
#include "framework/core/io/File.h"
#include "tests/support/TemporaryFolder.h"

#include <gtest/gtest.h>

#include <filesystem>

using gorvanBase::Database::GXDatabase;
using namespace pym::payment;
namespace Directory = gorvanBase::IO::Directory;

namespace {

class TransactionFile : public testing::Test {
protected:
    TransactionFile()
    {
        Directory::initialize(folder_ / "files");
        path_ = Directory::getDocumentsPath() + "/btra";
    }

    TemporaryFolder folder_;
    std::string path_;
    const TransactionRecord charged_{.transactionId = "12",
                                     .productId = "diamonds",
                                     .pointId = 3,
                                     .price = 120,
                                     .priceString = "¥120",
                                     .currencyCode = "JPY"};
};

} // namespace

TEST_F(TransactionFile, KeepsAPurchaseWithItsReceipt)
{
    const int64_t first = TransactionTable::add(charged_), second = TransactionTable::add(charged_);
    EXPECT_EQ(TransactionTable::newestStarted("diamonds")->id, second);
    EXPECT_FALSE(TransactionTable::newestStarted("other"));
    EXPECT_TRUE(TransactionTable::unfinished().empty()) << "nobody knows yet whether the store has charged";

    TransactionRecord paid = charged_;
    paid.id = first;
    paid.receipt = "it's \"paid\"";
    paid.signature = "";
    paid.state = RecordState::Consumed;
    EXPECT_TRUE(TransactionTable::storeReceipt(paid));
    const auto kept = TransactionTable::unfinished();
    ASSERT_EQ(kept.size(), 1u);
    EXPECT_EQ(kept[0].receipt, paid.receipt);
    EXPECT_EQ(kept[0].transactionId, "12");
    EXPECT_EQ(kept[0].priceString, "¥120");
    EXPECT_FALSE(kept[0].isReceiptLost()) << "an empty signature is one";

    EXPECT_TRUE(TransactionTable::remove(first));
    EXPECT_FALSE(TransactionTable::has(first));
    EXPECT_TRUE(TransactionTable::has(second));
}

TEST_F(TransactionFile, OfAnOlderVersionIsRead)
{
    GXDatabase old(path_);
    ASSERT_TRUE(old.open());
    ASSERT_TRUE(old.executeFormattedQuery(
        "CREATE TABLE transactions (id INTEGER PRIMARY KEY AUTOINCREMENT NOT NULL, transaction_id INTEGER NOT"
        " NULL, product_id TEXT NOT NULL, point_id INTEGER NOT NULL, price REAL NOT NULL, currency_unit TEXT"
        " NOT NULL, state INTEGER NOT NULL, receipt TEXT, signature TEXT, create_at DATETIME NOT NULL,"
        " update_at DATETIME)"));
    ASSERT_TRUE(old.executeFormattedQuery(
        "INSERT INTO transactions VALUES (1, 77, 'diamonds', 3, 120, 'JPY', 1, NULL, NULL, 0, 0)"));
    old.close();
    const auto kept = TransactionTable::unfinished();
    ASSERT_EQ(kept.size(), 1u);
    EXPECT_EQ(kept[0].transactionId, "77");
    EXPECT_TRUE(kept[0].isReceiptLost());
    EXPECT_NE(TransactionTable::add(charged_), 0);
}

TEST_F(TransactionFile, IsReplacedOnlyWhenItIsDamaged)
{
    const int64_t id = TransactionTable::add(charged_);
    GXDatabase other(path_);
    ASSERT_TRUE(other.open() && other.beginTransaction());
    EXPECT_EQ(TransactionTable::add(charged_), 0) << "somebody else has locked it";
    other.close();
    EXPECT_TRUE(TransactionTable::has(id));

    const std::string damaged(4096, 'x');
    gorvanBase::IO::File::write(path_, damaged);
    EXPECT_NE(TransactionTable::add(charged_), 0);
    EXPECT_EQ(gorvanBase::IO::File::read(path_ + ".damaged"), damaged) << "for whoever can still read it";
    EXPECT_FALSE(std::filesystem::exists(path_ + ".replaced")) << "nobody asks for it";
}
