#pragma once
#include "wiring/Command.h"
#include "wiring/Inject.h"

namespace net {
class AddressBook;
}
namespace view {
class PopupManager;
}

namespace command::popup {

class DisplayBrowserViewCommand : public Command {
public:
    void execute(const std::string& url);

private:
    Inject<net::AddressBook> _addresses;
    Inject<view::PopupManager> _popups;
};

}
