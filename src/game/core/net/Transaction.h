#pragma once

#include "game/core/net/RequestFront.h"

/// A purchase in two steps: the server names the transaction, the player is asked, and the transaction is
/// carried out, once.
///
///     Transaction::confirm(*this, "/stamina_recovery/confirm", "/stamina_recovery/execute",
///                          &Shop::askPlayer);
///
///     void Shop::askPlayer(const Transaction& offered, JSON::Value answer)
///     {
///         purchase_ = offered;
///         confirm("行動力を全回復しますか？", "行動力", &Shop::buy);
///     }
///     void Shop::buy() { purchase_.execute(*this, &Shop::didBuy); }
///
/// It's a value: a draw of the gacha is handed to the next screen, which carries it out.
class Transaction {
public:
    /// Nothing to carry out.
    Transaction() = default;
    /// A free draw has no id.
    explicit Transaction(std::string executePath, int64_t id = 0) : path_(std::move(executePath)), id_(id) {}

    static void confirm(RequestFront& screen, std::string_view confirmPath, const std::string& executePath,
                        const ScreenCall<const Transaction&, JSON::Value>& offered,
                        const RequestFront::Options& options = {});

    /// What has to be paid has an id.
    bool hasId() const { return id_ > 0; }

    /// Posts it with a key of its own, by which the server knows a second try from a second purchase. False,
    /// and nothing is sent, when it has been carried out already.
    bool execute(RequestFront& screen, const RequestFront::Answered& done,
                 const RequestFront::Options& options = {});

private:
    std::string path_; // empty once it's carried out
    int64_t id_ = 0;
};
