#pragma once
#include "doors/PropertyChangedSignal.h"
#include "doors/Slots.h"
#include "net/Http.h"

namespace model {
class BetablePlayerModel;
}

namespace service {

class ServiceHub;

// The player's account, wallet and slot bets at the real-money service. Only one request runs at a time: a new one cancels the
// one before. Requests aren't repeated.
class BetableSlotsService : public Scoped, public ISlotsService {
public:
    bool isReady() const override { return !_accessToken.empty(); }
    const std::string& accessToken() const { return _accessToken; }
    void setAccessToken(std::string token) { _accessToken = std::move(token); }

    void getAccount();
    void getWallet();
    void bet(double amount, const Paylines&, double bankId) override;
    static std::string wagerText(double amount); // two decimals, truncated

    // The service has no seats, tournaments and free spins.
    void getSlotsBank() override { }
    void sit(int32_t) override { }
    void sitWithFriend(const std::string&, int32_t) override { }
    void sitAtTournament(int32_t, const std::string&) override { }
    void sitAtPremiumTournament(int32_t, int32_t, const std::string&) override { }
    void sitAtTokenTournament(int32_t, const std::string&) override { }
    void freeSpin(double) override { }
    void socialSpin(double) override { }
    bool isProcessing() const override { return false; }
    void abort() override { }
    void tournamentRematch() override { }
    void setResponseClass(const Class&) override { }
    void keepAlive() override { }
    void startAutoKeepAlive() override { }
    void stopAutoKeepAlive() override { }
    void skillGameRequest(const Value&) override { }

private:
    using Handler = void (BetableSlotsService::*)(const Value& answer);
    void send(const char* method, const std::string& path, std::string body, Handler);
    void accountArrived(const Value&);
    void walletArrived(const Value&);
    void betArrived(const Value&);

    Inject<net::HttpClient> _http;
    Inject<ServiceHub> _hub;
    Inject<model::BetablePlayerModel> _player;
    Inject<signals::PropertyChangedSignal> _playerChanged{"BetablePlayerModelChanged"};
    Inject<signals::BetableSlotsBetResponseSignal> _spun;
    InjectOptional<std::string> _apiUrl{"betableApiUrl"}; // without the version: "https://host/"
    InjectOptional<std::string> _gameId{"betableSlotsGameId"};
    std::string _accessToken;
    net::HttpCall _call;
};

}
