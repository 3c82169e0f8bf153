#pragma once

#include "server/data/Json.h"
#include "server/data/Store.h"
#include "server/data/Tables.h"
#include "server/http/Message.h"
#include "server/rules/Player.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace server {

/// What a route answers: the JSON of a success, or a refusal.
struct Answer {
    Answer(Object json) : body(std::move(json)) {}
    Answer(int status, Json json) : status(status), body(std::move(json)) {}

    int status = 200;
    Json body;
    /// A page for the browser, in place of the JSON.
    std::string page;
};

/// The request makes no sense, as none from the game does.
Answer badRequest();
Answer notFound();
/// The player reads the message; then the game goes back to the title.
Answer refuse(const char* message);

/// One request, and all that a route needs to answer it. What a refused call has changed is undone.
struct Call {
    const HttpRequest& request;
    Store& store;
    const Tables& tables;
    /// The numbers in the path, in their order.
    std::vector<int64_t> numbers;
    /// The JSON that was sent; no value when there was none.
    ValueMediator body;
    /// Who asks. Changes are stored with the answer.
    Player player;

    /// The value of "name=12" behind the path; 0 when it isn't there.
    int64_t option(std::string_view name) const;
};

} // namespace server
