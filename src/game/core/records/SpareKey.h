#pragma once

#include <optional>
#include <string>

/// The installation's key a second time, enciphered in a file of its own: when the records are lost, it
/// brings the player back. `PersonalDatabase` keeps the two alike.
struct SpareKey {
    std::string uuid;
    /// Otherwise nobody has heard yet that the server has a player of this key. It may have one: then it
    /// gives the same again, or refuses the key.
    bool isRegistered = false;

    enum class File { Missing, Sound, Damaged, Unreadable };
    File read();
    /// Whatever ends the game meanwhile, the file holds the old key or this one.
    bool write() const;
    /// For whoever wants to begin anew.
    static void remove();
};
