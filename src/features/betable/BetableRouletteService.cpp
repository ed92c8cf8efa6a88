#include "betable/BetableRouletteService.h"
#include "base/Error.h"
#include "net/WireText.h"
#include "wiring/Injector.h"

namespace service {

using namespace data::betable;

void BetableRouletteService::postConstruct()
{
    _socket = _injector->make<net::WebSocket>();
    listen(_socket->opened, &BetableRouletteService::waitInSilence);
    listen(_socket->received, &BetableRouletteService::received);
    listen(_socket->closed, [this] { _silence.cancel(); });
}

void BetableRouletteService::connect(const std::string& accessToken)
{
    _silence.cancel(); // an earlier connection ends without a signal
    _socket->connect(*_address + "?" + net::formText({{"access_token", accessToken}}), "*");
}

void BetableRouletteService::walletGet()
{
    send(ClientMessage::create("wallet.get", _lastSequence));
}

void BetableRouletteService::received(const std::string& text)
{
    const Ref<BaseMessage> message = BaseMessage::createFromData(text);
    const auto* sequenced = dynamic_cast<const SequencedMessage*>(message.get());
    if (!sequenced)
        return;
    _lastSequence = sequenced->seq;
    if (auto* session = dynamic_cast<const body::SessionCreate*>(sequenced->body.get())) {
        _sessionId = session->session_id;
        _userId = session->user_id;
        walletGet();
    } else if (auto* wallet = dynamic_cast<const body::WalletGet*>(sequenced->body.get())) {
        _wallet = wallet;
    } else {
        throw Error("Received " + sequenced->type + " seq " + std::to_string(sequenced->seq));
    }
}

void BetableRouletteService::send(const ClientMessage& message)
{
    if (_socket->send(message.toJson()))
        waitInSilence();
}

void BetableRouletteService::waitInSilence()
{
    _silence = timeout(18'000, &BetableRouletteService::keepAlive);
}

void BetableRouletteService::keepAlive()
{
    ClientMessage message = ClientMessage::create("session.keepalive", _lastSequence);
    message.body = Value::map();
    send(message);
}

}
