#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace net {

// An address that the game may use, as the game knows it: always https. Logs, ids and cache rules see its text.
struct Address {
    std::string text;
    std::string host; // lower case, with its port if it names one
    std::string target; // path and query
};

// The one place that knows where bytes really go. With a sandbox everything goes to the loopback server, whatever the host, and
// nothing else leaves the machine.
class AddressBook {
public:
    void useSandbox(int port) { _sandboxPort = port; } // 0: the real servers

    // Nothing for everything else than https, user names, control characters and more than 8 KiB.
    std::optional<Address> admit(std::string_view) const;
    std::optional<Address> admit(std::string_view, const Address& page) const; // as a page names it: "/news" is enough
    std::string wire(const Address&) const; // for the transport and the browser only

    static bool sameOrigin(const Address& one, const Address& other) { return one.host == other.host; }

private:
    int _sandboxPort = 0;
};

}
