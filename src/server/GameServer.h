#pragma once

#include "server/api/Api.h"
#include "server/content/ContentHost.h"
#include "server/data/Tables.h"
#include "server/http/HttpServer.h"

#include <map>
#include <mutex>
#include <string>
#include <vector>

namespace server {

/// The game server and the content host of a game that runs on this machine: one object, two ports.
///
/// What players do is kept in one file, which belongs beside the player's own, so that neither outlives the
/// other.
class GameServer {
public:
    struct Places {
        std::string store;     ///< the file of what the server remembers
        std::string tables;    ///< the folder of the master tables
        std::string installed; ///< what is installed with the game; its "deployment.json" has the keys
        std::string download;  ///< what the packer made for the content host
    };
    explicit GameServer(const Places& places);

    /// "deployment.json" with this server in place of the hosts that it names, and "cacert.pem".
    std::map<std::string, std::string> assets() const;

    void setOffline(bool offline);
    /// A path that ends in "*" stands for all that begin so. With status 0 the connection breaks instead.
    void setAnswer(int status, const std::string& path, const std::string& body);
    /// The request does its work, and then the connection breaks.
    void loseAnswer(const std::string& path);
    /// The request does its work, and is answered with a blank, as some web servers write an empty body.
    void blankAnswer(const std::string& path);
    /// What is answered is real but for a few values, which chance spoils.
    void bendAnswers(const std::string& path, uint32_t seed);
    /// The real answer, only so much later.
    void delayAnswers(const std::string& path, std::chrono::milliseconds delay);
    void clearAnswers();
    /// Publishes new containers of a type, or of all types without one, as an operator does while people
    /// play. False when there are none.
    bool renewContent(const std::string& type);

    /// For what player scripts do to the player.
    Api& api() { return api_; }

private:
    struct SetAnswer {
        std::string path;
        HttpResponse response;
        bool isServedFirst = false;
        bool isReal = false;                ///< only the line is that of `response`
        std::optional<uint32_t> bends = {}; ///< the chance of the next answer; only for real ones
    };

    void add(SetAnswer answer);
    HttpResponse answerGame(const HttpRequest& request);
    HttpResponse answerBent(const HttpRequest& request, uint32_t seed);
    HttpResponse answerDownload(const HttpRequest& request);
    std::optional<SetAnswer> findSetAnswer(const HttpRequest& request);

    const std::string deployment_;
    const Tables tables_;
    ContentHost content_;

    std::mutex mutex_; // guards the answers that are set
    std::vector<SetAnswer> setAnswers_;

    const Authority authority_;
    HttpServer contentPort_;
    Api api_;
    HttpServer gamePort_;
};

} // namespace server
