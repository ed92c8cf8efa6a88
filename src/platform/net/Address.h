#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace net {

// An address that the game may use. It is always https, also with the sandbox. Logs, ids and cache rules use its text.
struct Address {
    std::string text;
    std::string host; // lower case, with its port if it names one
    std::string target; // path and query
};

// Checks addresses and decides where requests really go. With a sandbox they all go to the loopback server, whatever their host,
// and nothing leaves the machine.
class AddressBook {
public:
    void useSandbox(int port) { _sandboxPort = port; } // 0: the real servers

    // Accepts only https addresses of up to 8 KiB, without user names and control characters. Returns nothing for others.
    std::optional<Address> admit(std::string_view) const;
    std::optional<Address> admit(std::string_view, const Address& page) const; // may be relative to a page, like "/news"
    std::string wire(const Address&) const; // the address that is really used; only for the transport and the browser

    static bool sameOrigin(const Address& one, const Address& other) { return one.host == other.host; }

private:
    int _sandboxPort = 0;
};

}
