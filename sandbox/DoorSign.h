#pragma once
#include <string>

namespace house {

// Lets only one server use a file of guests. The first one locks "<file>.door" and writes its address there; a second one finds
// that address, so that its client connects to the first.
class DoorSign {
public:
    explicit DoorSign(const std::string& book); // waits while another server starts or ends
    ~DoorSign();

    const std::string& other() const { return _other; } // the address of the running server; empty: this one may run
    void hang(const std::string& address) const; // writes this server's address
    void takeDown() const; // removes the address; call it before this server ends

private:
    const std::string _path;
    int _file;
    std::string _other;
};

// Tells when all clients have ended. Each running ./play holds a shared lock on the file.
class Players {
public:
    explicit Players(const std::string& file); // empty: haveLeft() is always false
    ~Players();

    bool haveLeft() const; // also locks the file then, so that a new client waits until this server has ended

private:
    int _file = -1;
};

}
