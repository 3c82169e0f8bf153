#pragma once

#include "framework/core/json/ValueMediator.h"

#include <string>

/// Opens the few pages outside of the game that it links to. Their addresses stand in the installation's
/// settings.
class LinkerKemo {
public:
    static void linkToUrl(const std::string& address);
    /// The store's list of the maker's other games.
    static void linkToRecommendApp();
    static void linkToHomePage();
    /// The game server's page of news.
    static void linkToTopic();
    /// Where players write to support. With what `parseFaqParams` has read, support knows who writes.
    static void linkToFaq();

    /// Reads `uid`, `dt`, `tm` and `rid`, with which the server vouches for the player.
    static void parseFaqParams(gorvanBase::Data::yajlJson::ValueMediator json);
};
