#pragma once

#include "server/api/Route.h"
#include "server/api/Session.h"
#include "server/data/Store.h"
#include "server/data/Tables.h"
#include "server/http/Message.h"

#include <functional>
#include <mutex>
#include <optional>
#include <string>
#include <vector>

namespace server {

/// The game server behind its connections: finds a request's route, checks who asks and what was sent, and
/// lets the request change all that it changes or nothing. Any thread may ask; one is answered at a time.
///
/// A request with a "request_key", in its body or behind its path, does its work once: sent again, it gets the
/// same answer.
class Api {
public:
    /// `commonKey` enciphers what is said before a login; `site` is where the publisher's own pages stand.
    /// Points to the tables.
    Api(const std::string& storePath, const Tables& tables, std::string commonKey, std::string site = {});

    /// `change` may spoil what is answered; it has no say in what is done.
    HttpResponse answer(const HttpRequest& request, const std::function<void(Json&)>& change = {});

    /// Whoever registers from now on begins as this prepared player. False when there is none of this name.
    bool setNewcomer(const std::string& name);
    /// Runs a command of rules/Prepared.h on the newest player; while there is none, on whoever registers
    /// next. Returns what is wrong with it, or an empty text.
    std::string run(std::string_view command);

private:
    struct Found {
        const Route* route = nullptr;
        PathValues values;
    };
    /// What was sent, and the key that it was enciphered with.
    struct Letter {
        gorvanBase::Data::yajlJson::Parser json;
        std::string key;
    };

    static Found find(const HttpRequest& request);
    /// Nothing when none of the keys opens it.
    static std::optional<Letter> open(const std::string& body, const std::vector<std::string>& keys);

    /// Fills in the key that the answer is for.
    Answer serve(const HttpRequest& request, const Found& found, std::string& key);
    /// Calls the route, unless the player has had this answer before.
    Answer callOnce(Call& call, const Route& route);

    std::mutex mutex_;
    Store store_;
    const Tables& tables_;
    const std::string commonKey_, site_;
};

} // namespace server
