#pragma once

#include "server/http/HttpServer.h"

#include <string>

/// All tests of this program run in one installation of the game, because its settings are read once. Its app
/// server is a real one, on this machine.
struct Installation {
    static constexpr const char* kNetworkKey = "network00123456789abcdef";

    /// What the server answers from now on; 404 at first.
    static void setAnswers(server::HttpServer::Handler handler);
    /// "localhost:40123"
    static std::string appHost();
};
