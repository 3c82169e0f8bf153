/*
 * Fetches a purchase's id from the server, hands it with the execute path to the caller's
 * callback, and posts it once that copy is executed.
 */
#include "game/core/net/Transaction.h"

void Transaction::confirm(RequestFront& screen, std::string_view confirmPath, const std::string& executePath,
                          const ScreenCall<const Transaction&, JSON::Value>& offered,
                          const RequestFront::Options& options)
{
    screen.ask(
        RequestFront::Method::kGet, confirmPath,
        [executePath, offered](RequestFront& screen, JSON::Value answer) {
            offered(screen, Transaction(executePath, JSON::getInteger64(answer, "transaction_id")), answer);
        },
        options);
}

bool Transaction::execute(RequestFront& screen, const RequestFront::Answered& done,
                          const RequestFront::Options& options)
{
    if (path_.empty()) return false;
    RequestFront::Body body;
    if (hasId()) body.emplace("transaction_id", id_);
    // Sent before the reset below, which empties path and id: a second call on this object then
    // returns false.
    screen.ask(RequestFront::Method::kPost, path_, body, done, options);
    *this = {};
    return true;
}
