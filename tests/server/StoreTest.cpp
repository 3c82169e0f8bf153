#include "server/data/Store.h"

#include "framework/core/log/Log.h"
#include "tests/support/TemporaryFolder.h"

#include <gtest/gtest.h>

namespace server {
namespace {

std::string written;

TEST(Store, TheLogSaysWhatIsWrongWithAStatement)
{
    const struct {
        const char *statement, *line;
    } kCases[] = {
        {"UPDATE parts SET setps = 1", "no such column: setps (1): UPDATE parts SET setps = 1"},
        {"INSERT INTO parts VALUES ('store', 1)",
         "UNIQUE constraint failed: parts.name (19): INSERT INTO parts VALUES ('store', 1)"},
        {"DELETE FROM parts WHERE name = ?",
         "bind parameters error! parameter count mismatch (-1): DELETE FROM parts WHERE name = ?"},
    };
    const TemporaryFolder folder;
    Store store(folder / "server.db");
    GX_independence_set_writer([](int, const char*, const char* text) { written = text; });
    for (const auto& [statement, line] : kCases) {
        store.run(statement);
        EXPECT_EQ(written, line);
    }
    GX_independence_set_writer(nullptr);
}

} // namespace
} // namespace server
