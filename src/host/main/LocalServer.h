#pragma once

#include "host/Folders.h"
#include "host/Server.h"
#include "server/GameServer.h"

#include <chrono>
#include <cmath>
#include <memory>

/// The stand-in servers as the host wants them, over the content that the packer has made. What the player
/// does on them is kept beside their own files.
class LocalServer : public host::Server {
public:
    static std::unique_ptr<host::Server> start(const host::Folders& folders)
    {
        return std::make_unique<LocalServer>(folders);
    }

    explicit LocalServer(const host::Folders& folders)
        : server_({.store = folders.data + "/server.db",
                   .tables = folders.packed + "/tables",
                   .installed = folders.content,
                   .download = folders.packed + "/download"})
    {
    }

    std::map<std::string, std::string> assets() const override { return server_.assets(); }
    void setOffline(bool offline) override { server_.setOffline(offline); }
    void setAnswer(int status, const std::string& path, const std::string& body) override
    {
        server_.setAnswer(status, path, body);
    }
    void loseAnswer(const std::string& path) override { server_.loseAnswer(path); }
    void blankAnswer(const std::string& path) override { server_.blankAnswer(path); }
    void bendAnswers(const std::string& path, uint32_t seed) override { server_.bendAnswers(path, seed); }
    void delayAnswers(const std::string& path, float seconds) override
    {
        server_.delayAnswers(path, std::chrono::milliseconds(std::lround(seconds * 1000)));
    }
    void clearAnswers() override { server_.clearAnswers(); }
    bool renewContent(const std::string& type) override { return server_.renewContent(type); }

    bool setNewcomer(const std::string& name) override { return server_.api().setNewcomer(name); }
    std::string run(const std::string& line) override { return server_.api().run(line); }

private:
    server::GameServer server_;
};
