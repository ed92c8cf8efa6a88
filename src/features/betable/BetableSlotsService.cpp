#include "betable/BetableSlotsService.h"
#include "base/Error.h"
#include "betable/Account.h"
#include "betable/BetablePlayerModel.h"
#include "data/Json.h"
#include "machines/SlotsBetResponse.h"
#include "net/WireText.h"
#include "server/ServiceHub.h"

namespace service {

using namespace data::betable;

void BetableSlotsService::getAccount()
{
    send("GET", "1.0/account", {}, &BetableSlotsService::accountArrived);
}

void BetableSlotsService::getWallet()
{
    send("GET", "1.0/account/wallet", {}, &BetableSlotsService::walletArrived);
}

void BetableSlotsService::bet(double amount, const Paylines& paylines, double)
{
    Value lines = Value::list();
    for (const auto& payline : paylines) {
        Value line = Value::list();
        for (int32_t row : payline)
            line.add(row);
        lines.add(line);
    }
    const Value order
        = Value::map({{"wager", wagerText(amount)}, {"currency", "GBP"}, {"economy", "sandbox"}, {"paylines", lines}});
    send("POST", "1.0/games/" + *_gameId + "/bet", json::write(order), &BetableSlotsService::betArrived);
}

std::string BetableSlotsService::wagerText(double amount)
{
    if (!(amount >= 0 && amount < 1e15))
        throw std::invalid_argument("Nobody can bet " + numberText(amount));
    std::string text = numberText(amount < 0.01 ? 0 : amount); // avoids an exponent in the text
    const size_t length = numberText(std::floor(amount)).size() + 3;
    text.resize(std::min(text.size(), length));
    if (text.find('.') == text.npos)
        text += '.';
    text.resize(length, '0');
    return text;
}

void BetableSlotsService::send(const char* method, const std::string& path, std::string body, Handler handler)
{
    _call.close();
    const std::string address = *_apiUrl + path;
    auto answered = [this, address, body, handler](const net::HttpAnswer& answer) {
        // Error messages must not contain the query, because it includes the access token.
        if (answer.status == 503)
            throw Error("Service Unavailable received for " + address);
        if (answer.status == 401)
            throw Error("Unauthorized received for " + address);
        if (answer.end != net::HttpAnswer::Complete)
            throw Error("Error calling " + address + "\n" + body + "\n" + std::string(answer.body.text()));
        const Value data = json::read(answer.body.text());
        if (data.kind() != Value::Kind::Map)
            throw DataError("No answer came from " + address);
        (this->*handler)(data);
    };
    _call = _http->send({.address = address + "?" + net::formText({{"access_token", _accessToken}}),
                            .method = method,
                            .headers = {{"Content-Type", "application/json; charset=utf8"}},
                            .body = Bytes(std::move(body)),
                            .maxBytes = 1 << 20},
        {.end = bind(answered)});
}

void BetableSlotsService::accountArrived(const Value& answer)
{
    auto account = make<GetAccount>();
    _hub->serializer.copyFields(answer, *account);
    _player->id = account->id;
    _player->firstName = account->first_name;
    _player->lastName = account->last_name;
    _playerChanged->dispatchAsync(Value::list({"id", "firstName", "lastName"}));
}

void BetableSlotsService::walletArrived(const Value& answer)
{
    auto wallet = make<GetWallet>();
    _hub->serializer.copyFields(answer, *wallet);
    _player->realBalance = wallet->real ? wallet->real->balance : unset;
    _player->sandboxBalance = wallet->sandbox ? wallet->sandbox->balance : unset;
    _playerChanged->dispatchAsync(Value::list({"realBalance", "sandboxBalance"}));
}

void BetableSlotsService::betArrived(const Value& answer)
{
    auto spin = make<SlotsBetResponse>();
    _hub->serializer.copyFields(answer, *spin);
    _spun->dispatchAsync(*spin);
}

}
