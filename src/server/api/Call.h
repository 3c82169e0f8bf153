#pragma once

#include "server/data/Json.h"
#include "server/http/Message.h"
#include "server/rules/Account.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace server {

/// What a route answers: the JSON of a success, or a refusal.
struct Answer {
    Answer(Object json) : body(std::move(json)) {}
    Answer(int status, Json json) : status(status), body(std::move(json)) {}

    /// What a call has changed lasts only after a success.
    bool isSuccess() const { return status == 200 && !failed; }

    int status = 200;
    Json body;
    /// A page for the browser, in place of the JSON.
    std::string page;
    bool failed = false;
};

/// The request makes no sense, as none from the game does.
Answer badRequest();
Answer notFound();
/// The player reads the message; then the game goes back to the title.
Answer refuse(const char* message);
/// A refusal that the screen deals with: an ordinary answer with "errors", which holds code and message.
Answer fail(int code, std::string_view message);

/// A piece of an address with its "%2f" and the like turned back into signs.
std::string unescape(std::string_view text);

/// What stands in the places of a route's path, in their order.
struct PathValues {
    std::vector<int64_t> numbers;   ///< one for each "#"
    std::vector<std::string> texts; ///< one for each "$"

    bool operator==(const PathValues&) const = default;
};

/// One request, and all that a route needs to answer it. What a refused call has changed is undone.
struct Call : Account, PathValues {
    const HttpRequest& request;
    /// The JSON that was sent; no value when there was none.
    ValueMediator body;
    /// Where the publisher's own pages stand.
    const std::string& site;

    /// The value of "name=12" behind the path; 0 when it isn't there.
    int64_t option(std::string_view name) const;
    /// The value of "name=012" as the game meant it, without escapes; empty when it isn't there.
    std::string optionText(std::string_view name) const;
};

} // namespace server
