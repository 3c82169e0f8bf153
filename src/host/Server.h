#pragma once

#include <string>

namespace host {

/// The stand-in servers, as far as player scripts steer them.
class Server {
public:
    virtual ~Server() = default;

    /// While offline nothing is answered, as without a network.
    virtual void setOffline(bool offline) = 0;
    /// Answers every request for the path with this status and JSON body, in place of the real answer.
    virtual void setAnswer(int status, const std::string& path, const std::string& body) = 0;
    /// All answers are real again.
    virtual void clearAnswers() = 0;
};

} // namespace host
