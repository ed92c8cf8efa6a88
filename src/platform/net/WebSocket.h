#pragma once
#include "net/Forward.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"
#include "wiring/Signal.h"
#include <memory>

namespace net {

class WebSocketLine;

// A connection on which both sides can send texts at any time. After connect() comes `failed`, or `opened` and later `closed`.
class WebSocket : public Scoped {
public:
    WebSocket();
    ~WebSocket() override;

    // "wss://host/path"; the rules for all addresses apply. An earlier connection is dropped without a signal.
    void connect(const std::string& address, const std::string& origin = {});
    bool send(const std::string& text); // false if the connection isn't open or the text has more than 1 MiB
    void close(); // after everything is sent

    Signal<> opened;
    Signal<const std::string&> received; // up to 1 MiB
    Signal<int> closed; // 1000: closed normally; 1006: the connection broke; other codes are those of the protocol
    Signal<const std::string&> failed;

private:
    void hearLine();
    void leaveLine();
    void disposing() override;

    Inject<AddressBook> _addresses;
    std::shared_ptr<WebSocketLine> _line;
    bool _isOpen = false;
};

}
