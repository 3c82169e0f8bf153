#pragma once

#include "server/data/Tables.h"
#include "server/http/Message.h"

#include <map>
#include <string>

namespace server {

/// The host from which the game downloads: the list of its containers, the containers themselves, and the
/// notices that can be read while the game server is away. It's also the publisher's site for terms and
/// support.
class ContentHost {
public:
    /// `folder` holds the containers and "containers.json", which lists them.
    ContentHost(std::string folder, const Tables& tables) : folder_(std::move(folder)), tables_(tables) {}

    /// Makes the list for the address under which this host is reached. It's an archive that `key` opens. Its
    /// own address, which is returned, changes with the content and only then: by it the game sees that it
    /// has to look for new containers. Empty when nothing has been packed.
    std::string publish(const std::string& address, const std::string& key);

    HttpResponse answer(const HttpRequest& request) const;

private:
    HttpResponse answerPage(const std::string& name) const;

    std::string folder_;
    const Tables& tables_;
    std::map<std::string, std::string> containers_; // files by path
    std::string listPath_;
    std::string list_;
};

} // namespace server
