#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

namespace host {

/// What the game wants to tell the player later, one message a key. Frame thread only.
class Notifications {
public:
    static Notifications& get();

    struct Message {
        std::string key;
        std::string text;
    };

    /// Takes the place of the key's last message. `time` counts seconds since 1970.
    void plan(const std::string& key, int64_t time, const std::string& text);
    void cancel(const std::string& key) { planned_.erase(key); }
    /// Hands over those whose time has come.
    std::vector<Message> takeDue(int64_t now);

private:
    struct Planned {
        int64_t time;
        std::string text;
    };
    std::map<std::string, Planned> planned_;
};

/// Shows a text by the desktop's own notification service. Returns at once; where no service runs, the log
/// says so.
void showOnDesktop(const std::string& title, const std::string& text);

} // namespace host
