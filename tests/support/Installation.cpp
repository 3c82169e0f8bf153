#include "tests/support/Installation.h"

#include "framework/core/io/Directory.h"
#include "framework/core/threading/Artillery.h"
#include "game/core/settings/Deployment.h"
#include "tests/support/MemoryAssets.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <ctime>
#include <mutex>
#include <optional>

namespace {

std::mutex mutex;
server::HttpServer::Handler answers = [](const server::HttpRequest&) {
    return server::HttpResponse{.status = 404};
};

server::HttpResponse answer(const server::HttpRequest& request)
{
    server::HttpServer::Handler now;
    {
        std::lock_guard lock(mutex);
        now = answers;
    }
    return now(request);
}

std::string settings(const std::string& app)
{
    return R"({
        "keys": {"resource": "resource0123456789abcdef", "database": "database0123456789abcdef",
                 "network": ")" +
           std::string(Installation::kNetworkKey) + R"("},
        "environments": [
            {"ids": [1, 5, 14], "database": "application.db", "app": ")" +
           app + R"(", "cdn": "cdn.test", "assets": "assets.test"},
            {"ids": [2], "database": "sandbox.db", "app": "two.test", "cdn": "c.test", "assets": "c.test"}]})";
}

class Installed : public testing::Environment {
public:
    void SetUp() override
    {
        setenv("TZ", "Asia/Tokyo", 1); // as on the desktop
        tzset();
        gorvanBase::IO::Directory::initialize("/dev/null"); // who keeps files brings a folder
        server::Authority authority;
        server_.emplace(&answer, authority.issue());
        assets_.emplace(std::map<std::string, std::string>{{"cacert.pem", authority.pem()},
                                                           {"deployment.json", settings(appHost())}});
        Deployment::get();
    }
    void TearDown() override
    {
        server_.reset();
        // The last test's requests end before the process does, which takes the encryption's memory away.
        gorvanBase::Threading::Artillery::get().shutdown();
        assets_.reset();
    }
    std::string appHost() const { return "localhost:" + std::to_string(server_->port()); }

private:
    std::optional<server::HttpServer> server_;
    std::optional<MemoryAssets> assets_;
};

Installed& installed()
{
    static auto* const environment =
        static_cast<Installed*>(testing::AddGlobalTestEnvironment(new Installed));
    return *environment;
}
[[maybe_unused]] const Installed& atStart = installed();

} // namespace

void Installation::setAnswers(server::HttpServer::Handler handler)
{
    std::lock_guard lock(mutex);
    answers = std::move(handler);
}

std::string Installation::appHost()
{
    return installed().appHost();
}
