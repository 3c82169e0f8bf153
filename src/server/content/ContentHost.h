#pragma once

#include "server/data/Tables.h"
#include "server/http/Message.h"

#include <map>
#include <mutex>
#include <optional>
#include <string>

namespace server {

/// The host from which the game downloads: the list of its containers, the containers themselves, and the
/// notices that can be read while the game server is away. It's also the publisher's site for terms and
/// support.
class ContentHost {
public:
    /// `folder` holds the containers and "containers.json", which lists them.
    ContentHost(std::string folder, const Tables& tables) : folder_(std::move(folder)), tables_(tables) {}

    /// Makes the list for the address under which this host is reached. It's an archive that `key` opens.
    void publish(const std::string& address, const std::string& key);
    /// Changes with the content and only then: by it the game sees that it has to look for new containers.
    /// Empty when nothing has been packed.
    std::string listAddress() const;
    /// The containers of the type, or of all types without one, get new names at the next `publish`: the game
    /// will have to fetch them again. False when there are none.
    bool renew(const std::string& type);

    HttpResponse answer(const HttpRequest& request) const;

private:
    std::optional<std::string> findPublished(const std::string& path) const;
    HttpResponse answerPage(const std::string& name) const;

    std::string folder_;
    const Tables& tables_;
    std::map<std::string, int> renewals_; // by type

    mutable std::mutex mutex_;                      // guards what has been published
    std::map<std::string, std::string> containers_; // files by path, also those of former lists
    std::string listAddress_;
    std::string listPath_;
    std::string list_;
};

} // namespace server
