#pragma once
#include <string>

namespace house {

class Casino;

// The guests between two openings of the house, in one file. Who sits at a machine has left it by then, and what lay on a table
// is in his purses.
class GuestBook {
public:
    static void write(const Casino&, const std::string& path); // throws Error when it can't
    static void read(Casino&, const std::string& path);

private:
    template <class G, class F> static void each(G& guest, F field);
};

}
