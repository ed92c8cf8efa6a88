#pragma once
#include "device/Forward.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"
#include <string>

namespace net {
class AddressBook;
}

namespace device {

// Opens web pages outside the game, and pages of the device's store ("market:...").
class Browser : public Scoped {
public:
    bool open(const std::string& address, bool sameWindow = false); // false for addresses that the game may not use

private:
    void openStorePage(const std::string& address);
    void launch(const std::string& address, const std::string& wire);
    void watch(int process, const std::string& address);
    void show(const std::string& address);

    std::string _latest; // opened at this time
    double _latestAt = 0;
    Inject<Script> _script;
    Inject<Clipboard> _clipboard;
    Inject<net::AddressBook> _addresses;
};

}
