#pragma once
#include <string>

namespace house {

// One book, one house: the first one that opens hangs its address beside the book, and players who come later are sent there.
class DoorSign {
public:
    explicit DoorSign(const std::string& book); // waits while another house opens or closes
    ~DoorSign();

    const std::string& other() const { return _other; } // the address of the house that is open; empty: this one may open
    void hang(const std::string& address) const;
    void takeDown() const; // this house closes

private:
    int _file;
    std::string _other;
};

// Whoever plays holds a file, shared with all others; see ./play. When nobody does any more, the house may close.
class Players {
public:
    explicit Players(const std::string& file); // empty: nobody is counted
    ~Players();

    bool haveLeft() const; // and who comes now waits until the house has closed

private:
    int _file = -1;
};

}
