#pragma once

#include <functional>
#include <string>

namespace engine {

/// One line for whoever looks after the game: a picture that is missing, a program that doesn't build. May be
/// called on any thread.
void log(const std::string& line);

/// Where the lines go; standard error at first. Set it before other threads run.
void setLog(std::function<void(const std::string&)> writer);

} // namespace engine
