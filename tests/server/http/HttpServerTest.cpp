#include "server/http/HttpServer.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <arpa/inet.h>
#include <atomic>
#include <cerrno>
#include <netinet/in.h>
#include <poll.h>
#include <sys/socket.h>
#include <sys/syscall.h>
#include <unistd.h>

namespace {

std::atomic<bool> g_noMoreFiles = false;
std::atomic<int> g_refusedAccepts = 0;

} // namespace

// This takes the place of the system's in this program.
extern "C" int accept4(int listener, sockaddr* address, socklen_t* length, int flags)
{
    if (!g_noMoreFiles) return int(syscall(SYS_accept4, listener, address, length, flags));
    ++g_refusedAccepts;
    errno = EMFILE;
    return -1;
}

namespace server {
namespace {

/// Speaks to the server byte by byte.
class Client {
public:
    explicit Client(const HttpServer& server) : connection_(connectTo(server.port()), nullptr) {}

    /// The whole answer, or what came of it.
    std::string ask(std::string_view request)
    {
        connection_.write(request);
        return next();
    }
    void send(std::string_view bytes) { connection_.write(bytes); }
    /// Whether the server has closed the connection, as long as it answers nothing.
    bool isClosed() const
    {
        pollfd wait = {connection_.socket(), POLLIN, 0};
        return poll(&wait, 1, 0) == 1;
    }
    std::string next()
    {
        const std::string head = connection_.readUntil("\r\n\r\n", 100'000);
        const size_t place = head.find("Content-Length: ");
        return place == std::string::npos ? head
                                          : head + connection_.read(std::stoul(head.substr(place + 16)));
    }

private:
    static int connectTo(uint16_t port)
    {
        sockaddr_in address = {};
        address.sin_family = AF_INET;
        address.sin_port = htons(port);
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        const int socket = ::socket(AF_INET, SOCK_STREAM, 0);
        EXPECT_EQ(connect(socket, reinterpret_cast<sockaddr*>(&address), sizeof address), 0);
        return socket;
    }

    Connection connection_;
};

HttpResponse echo(const HttpRequest& request)
{
    return {.body = request.method + " " + request.path + " " + request.query + " " + request.body};
}

std::string bodyOf(const std::string& answer)
{
    const size_t place = answer.find("\r\n\r\n");
    return place == std::string::npos ? "none" : answer.substr(place + 4);
}

TEST(HttpServer, AnswersOneRequestAfterAnotherOnOneConnection)
{
    const HttpServer server(echo);
    Client client(server);
    EXPECT_EQ(bodyOf(client.ask("GET /a?b=c HTTP/1.1\r\nHost: x\r\n\r\n")), "GET /a b=c ");
    EXPECT_EQ(bodyOf(client.ask("POST /p HTTP/1.1\r\ncontent-length: 3\r\n\r\nabc")), "POST /p  abc");

    // Two at once, the second one's body later.
    EXPECT_EQ(bodyOf(client.ask("GET /1 HTTP/1.1\r\n\r\nPOST /2 HTTP/1.1\r\nContent-Length: 2\r\n\r\n")),
              "GET /1  ");
    EXPECT_EQ(bodyOf(client.ask("xy")), "POST /2  xy");

    EXPECT_EQ(bodyOf(client.ask("GET /last HTTP/1.1\r\nConnection: Close\r\n\r\n")), "GET /last  ");
    EXPECT_EQ(client.ask("GET / HTTP/1.1\r\n\r\n"), "");
}

TEST(HttpServer, SilentConnectionsDontKeepOthersWaiting)
{
    const HttpServer server(echo);
    std::vector<std::unique_ptr<Client>> silent;
    for (size_t i = 0; i < HttpServer::kMostWaiting + 20; ++i)
        silent.push_back(std::make_unique<Client>(server));
    EXPECT_EQ(bodyOf(Client(server).ask("GET / HTTP/1.1\r\n\r\n")), "GET /  ");
}

TEST(HttpServer, ConnectionsThatHaveBegunARequestDontPileUp)
{
    const HttpServer server(echo);
    constexpr size_t kTooMany = 20;
    std::vector<std::unique_ptr<Client>> begun;
    for (size_t i = 0; i < HttpServer::kThreads + HttpServer::kMostWaiting + kTooMany; ++i) {
        begun.push_back(std::make_unique<Client>(server));
        begun.back()->send("G");
    }
    size_t closed = 0;
    for (int tries = 0; tries < 300 && closed < kTooMany; ++tries) { // before any of them runs out of time
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
        closed = std::ranges::count_if(begun, [](const auto& client) { return client->isClosed(); });
    }
    EXPECT_GE(closed, kTooMany);
}

TEST(HttpServer, RestsWhileNoMoreFilesCanBeOpenAndAnswersAfterwards)
{
    const HttpServer server(echo);
    g_noMoreFiles = true;
    Client client(server);
    while (g_refusedAccepts == 0)
        std::this_thread::yield();
    std::this_thread::sleep_for(std::chrono::milliseconds(300));
    EXPECT_LT(g_refusedAccepts, 20) << "a thread that never rests asks thousands of times";
    g_noMoreFiles = false;
    EXPECT_EQ(bodyOf(client.ask("GET / HTTP/1.1\r\n\r\n")), "GET /  ");
}

TEST(Connection, TricklingBytesDontPutOffTheDeadline)
{
    int ends[2];
    ASSERT_EQ(socketpair(AF_UNIX, SOCK_STREAM, 0, ends), 0);
    Connection reader(ends[0], nullptr), writer(ends[1], nullptr);
    const std::jthread trickle([&writer](std::stop_token stop) {
        for (int i = 0; i < 500 && !stop.stop_requested(); ++i) {
            writer.write("x");
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
        }
    });
    reader.setDeadline(std::chrono::milliseconds(50));
    EXPECT_EQ(reader.read(500), "");
}

TEST(HttpServer, RefusesWhatItCannotRead)
{
    const HttpServer server(echo);
    struct Case {
        const char* request;
        const char* status;
    };
    const Case kCases[] = {
        {"nonsense\r\n\r\n", "400"},
        {"GET nowhere HTTP/1.1\r\n\r\n", "400"},
        {"POST / HTTP/1.1\r\nContent-Length: -1\r\n\r\n", "400"},
        {"POST / HTTP/1.1\r\nContent-Length: 99999999999999999999999\r\n\r\n", "400"},
        {"POST / HTTP/1.1\r\nContent-Length: 999999999\r\n\r\n", "413"},
        {"POST / HTTP/1.1\r\nTransfer-Encoding: chunked\r\n\r\n", "411"},
    };
    for (const Case& c : kCases)
        EXPECT_EQ(Client(server).ask(c.request).substr(9, 3), c.status) << c.request;
    EXPECT_EQ(Client(server).ask("GET /" + std::string(HttpServer::kLongestHead + 100'000, 'a')), "");
}

TEST(HttpServer, GoesOfflineAndComesBack)
{
    HttpServer server(echo);
    Client client(server);
    client.ask("GET / HTTP/1.1\r\n\r\n");
    server.setOffline(true);
    EXPECT_EQ(client.ask("GET / HTTP/1.1\r\n\r\n"), "");
    EXPECT_EQ(Client(server).ask("GET / HTTP/1.1\r\n\r\n"), "");
    server.setOffline(false);
    EXPECT_EQ(bodyOf(Client(server).ask("GET / HTTP/1.1\r\n\r\n")), "GET /  ");
}

TEST(HttpServer, EndsWhileAnswersAreOnTheirWay)
{
    std::string answer = "some";
    std::thread waiting;
    {
        const HttpServer server(
            [](const HttpRequest&) { return HttpResponse{.line = {.delay = std::chrono::hours(1)}}; });
        Client client(server);
        waiting = std::thread([&, client = std::make_shared<Client>(server)] {
            answer = client->ask("GET / HTTP/1.1\r\n\r\n");
        });
        std::this_thread::sleep_for(std::chrono::milliseconds(20));
    }
    waiting.join();
    EXPECT_EQ(answer, "");
}

} // namespace
} // namespace server
