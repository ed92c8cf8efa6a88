#pragma once
#include <string>
#include <string_view>

namespace house {

class Casino;

// The guests and the pots between two openings of the house, in one file. Who sits at a machine has left it by then, and what lay
// on a table is in his purses.
class GuestBook {
public:
    static std::string text(const Casino&);
    static void save(std::string_view text, const std::string& path); // all of it or nothing; Error when it can't

    static void write(const Casino& casino, const std::string& path) { save(text(casino), path); }
    // A book that is cut or empty is moved aside, and the house tells of it and opens without guests.
    static void read(Casino&, const std::string& path);
};

}
