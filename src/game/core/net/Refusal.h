#pragma once

#include "engine/base/callback.h"
#include "engine/scene/node.h"
#include "game/core/json/JSON.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

/// The server has understood a request and won't do it: its answer has status 200 and
/// `{"errors": {"code": 22000, "message": "…"}}`.
///
/// `RequestFront::ask` tells the player the server's message. A screen with texts or a way on of its own:
///
///     void ExchangeScene::httpRefusedCallback(const Refusal& refusal)
///     {
///         refusal.tell(this, {{22000, "交換期限が過ぎています。"}}, bind(this, &ExchangeScene::goBack));
///     }
struct Refusal {
    int32_t code = 0;
    std::string message; ///< the server's; may be empty

    /// Nothing when the answer is no refusal.
    static std::optional<Refusal> in(JSON::Value answer);

    /// In a table of texts: every code that has no text of its own.
    static constexpr int32_t kOtherCodes = -1;
    /// In a table of texts: the server's own word.
    static constexpr const char* kServersMessage = "";
    struct Text {
        int32_t code;
        std::string text; ///< a "%d" in it shows the code
    };
    using Texts = std::vector<Text>;

    /// What the player is told: the text for the code, or else the server's message, or else a general one.
    std::string text(const Texts& texts = {}) const;
    /// Shows that over the screen, and calls back when it has been read.
    void tell(engine::Node* screen, const Texts& texts = {}, const engine::Callback& read = {}) const;
};
