#pragma once
#include "betable/Messages.h"
#include "net/WebSocket.h"

class Injector;

namespace service {

// The connection to the roulette table of the real-money service. It also reports the balances in the wallet.
class BetableRouletteService : public Scoped {
public:
    void connect(const std::string& accessToken);
    void walletGet();
    void play() { } // the service has no bets yet

    const std::string& sessionId() const { return _sessionId; }
    const std::string& userId() const { return _userId; }
    const data::betable::body::WalletGet* wallet() const { return _wallet.get(); } // null until it is received

private:
    void postConstruct() override;
    void received(const std::string& text);
    void send(const data::betable::ClientMessage&);
    void waitInSilence();
    void keepAlive();

    Inject<Injector> _injector;
    InjectOptional<std::string> _address{"betableSocketUrl"}; // "wss://host/1.0/websocket"
    Ref<net::WebSocket> _socket;
    std::string _sessionId, _userId;
    Ref<const data::betable::body::WalletGet> _wallet;
    int32_t _lastSequence = 0;
    Call _silence;
};

}
