#pragma once

#include "game/core/net/FailedRequest.h"

/// Tells the player what went wrong, over `screen`, and leads on from there: to another try, to support, or
/// to the title.
void showErrorNotice(const FailedRequest& failed, engine::Node* screen);

/// For an answer after which the game can't go on: shows the message with the player's id and the code, and
/// leads to the login, by way of the contact page if the player likes.
void askToLogInAgain(std::string message, int32_t code, engine::Node* screen);
