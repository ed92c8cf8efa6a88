#pragma once
#include "net/Forward.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"
#include "wiring/Signal.h"
#include <memory>

namespace net {

class WebSocketLine;

// A connection on which both sides send texts whenever they like. After a connect() comes `failed`, or `opened` and one day
// `closed`.
class WebSocket : public Scoped {
public:
    WebSocket();
    ~WebSocket() override;

    // "wss://host/path", which obeys the same rules as all addresses. An earlier connection is dropped without a word.
    void connect(const std::string& address, const std::string& origin = {});
    bool send(const std::string& text); // false when it is not open, or for more than 1 MiB
    void close(); // once everything is sent

    Signal<> opened;
    Signal<const std::string&> received; // up to 1 MiB
    Signal<int> closed; // 1000: as it should be; 1006: the connection broke; the other codes are those of the protocol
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
