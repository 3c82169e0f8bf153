#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

/// What differs from one installation of the game to the next: keys, hosts, accounts of outside services. It
/// stands in the asset "deployment.json", since none of it belongs into the code or the log.
struct Deployment {
    struct Keys {
        std::string resource; ///< archives and containers
        std::string database; ///< the player's records
        std::string network;  ///< requests before the login
    };

    /// One server that the game can talk to, with a database of its own.
    struct Environment {
        std::vector<int> ids;
        std::string database;
        std::string app;    ///< host of the game server, with its port if it has one
        std::string cdn;    ///< host of lists, containers and notices
        std::string assets; ///< host of web pages
    };

    static constexpr int kProduction = 14;

    Keys keys;
    std::vector<Environment> environments; ///< the first one is where a player is
    bool secureContent = false;            ///< whether the content host speaks https
    std::map<std::string, std::string, std::less<>> services; ///< account values by name

    /// The one of this installation, read on first use. Without the asset all of it is empty.
    static const Deployment& get();
    static Deployment read(std::string_view json);

    const Environment* environment(int id) const;
    /// A service's account value, or an empty text.
    std::string service(std::string_view name) const;
};
