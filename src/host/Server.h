#pragma once

#include <cstdint>
#include <map>
#include <string>

namespace host {

/// The stand-in servers, as far as the host and player scripts have to do with them.
class Server {
public:
    virtual ~Server() = default;

    /// Packed files that read otherwise while these servers run, by name: they tell the game where it finds
    /// them, and whose certificates to trust.
    virtual std::map<std::string, std::string> assets() const = 0;

    /// While offline nothing is answered, as without a network.
    virtual void setOffline(bool offline) = 0;
    /// Answers every request for the path with this status and JSON body, in place of the real answer.
    virtual void setAnswer(int status, const std::string& path, const std::string& body) = 0;
    /// Does what is asked under the path, but the connection breaks before the answer.
    virtual void loseAnswer(const std::string& path) = 0;
    /// Does what is asked under the path, and says nothing.
    virtual void blankAnswer(const std::string& path) = 0;
    /// Answers are real but for a few values, which chance spoils.
    virtual void bendAnswers(const std::string& path, uint32_t seed) = 0;
    /// Answers are real, but so many seconds late.
    virtual void delayAnswers(const std::string& path, float seconds) = 0;
    /// All answers are real again.
    virtual void clearAnswers() = 0;
    /// There are new containers of this type to download, or of all types without one. False when there are
    /// none of that type.
    virtual bool renewContent(const std::string& type) = 0;

    /// Whoever registers next begins as this prepared player. False when there is none of that name.
    virtual bool setNewcomer(const std::string& name) = 0;
    /// Runs a script's `give`, `set` or `has` on the player. The answer is what is wrong, or empty.
    virtual std::string run(const std::string& line) = 0;
};

} // namespace host
