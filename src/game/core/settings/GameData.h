#pragma once

#include "game/core/settings/Deployment.h"

#include <cstdint>
#include <string>
#include <string_view>

/// What the whole game knows about its server, and a few values that the login leaves for everybody. For the
/// frame thread.
class GameData {
public:
    static GameData& getInstance();

    /// The premium currency, as the server told it last.
    int64_t dpoint = 0;
    /// The player's number for support; empty before the login.
    std::string userCode;
    /// This version is being looked at by a store.
    bool appReview = false;
    /// The title has run its checks since the process began: seasonal pictures and an interrupted quest can be
    /// looked for.
    bool isBeforeStartChecked = false;

    void SetServiceClosed(bool closed) { serviceClosed_ = closed; }
    bool GetServiceClosed() const { return serviceClosed_; }

    const std::string& getDatabaseName() const { return environment_.database; }
    const std::string& getAppHostName() const { return environment_.app; }
    const std::string& getCdnHostName() const { return environment_.cdn; }
    const std::string& getAssetsHostName() const { return environment_.assets; }

    /// The address of a path, with or without its first "/", on one of the hosts.
    std::string toAppUrl(std::string_view path) const;
    std::string toCdnUrl(std::string_view path) const;
    /// On the content host of all players, whichever server this game talks to.
    static std::string toNoticeUrl(std::string_view path);
    std::string toAssetsUrl(std::string_view path) const;
    /// Whether a session may travel to this address: only to the game server, and never in the clear.
    bool isAppUrl(std::string_view url) const;
    /// Whether one of the game's own hosts answers there, over https.
    bool isOwnUrl(std::string_view url) const;

    int environmentId() const { return environmentId_; }
    /// Talks to another server from now on. An unknown id is kept but changes nothing else.
    bool changeEnvironment(int id);

private:
    GameData();

    Deployment::Environment environment_;
    int environmentId_ = Deployment::kProduction;
    bool serviceClosed_ = false;
};
