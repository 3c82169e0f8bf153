#pragma once

#include "framework/core/io/AssetManager.h"

#include <string>

/// The Java shell around the game, from the outside. Frame thread only.
namespace host::Shell {

/// Starts Java, lets it load the game library and start the framework. False when any of it fails, with the
/// reason in the log. Java writes its crash reports to `crashLogs`.
bool start(const std::string& files, gorvanBase::IO::AssetManager& assets, const std::string& crashLogs);

/// What the game asked of the services around it since the last call: one line each, like "toast: saved".
std::string takeRecord();
/// Adds such a line.
void note(const std::string& service, const std::string& text);
/// What such a service answers from now on; each class of the shell says which answers it knows.
void setAnswer(const std::string& service, const std::string& answer);

/// The player follows a link in a web page, without a number in the one on top. False when there is none.
bool followLink(const std::string& link, int page = -1);
/// Asks the game whether a page may go on to the address.
bool pageMayLoad(int page, const std::string& address);
/// A page has come, or has met with a problem.
void pageHasLoaded(int page, const std::string& problem);
/// A local notification reaches the player while the game runs.
void notify(const std::string& key, const std::string& message);

} // namespace host::Shell
