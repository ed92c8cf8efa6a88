#pragma once
#include <string>
#include <string_view>

namespace house {

class Casino;

// Stores all guests and jackpots in one file, so that they survive a restart. Tables, halls and tournaments aren't stored: guests
// get back what they had bet there.
class GuestBook {
public:
    static std::string text(const Casino&);
    // Replaces the file as a whole or leaves it as it was; throws Error if it can't.
    static void save(std::string_view text, const std::string& path);

    static void write(const Casino& casino, const std::string& path) { save(text(casino), path); }
    // An unreadable file is renamed and reported as a fault; the server then starts without guests.
    static void read(Casino&, const std::string& path);
};

}
