#pragma once
#include "bingo/BingoRoomModel.h"
#include "doors/Accounts.h"
#include "doors/Bingo.h"
#include "games/ILeavableGame.h"
#include "player/BasePlayerService.h"

namespace model {
class ConsoleModel;
class DelayedEventsModel;
class IGameSpecs;
class IMasterControlProgram;
}
namespace view {
class BingoTemplateView;
class ViewLayerManager;
}

namespace service {

class BingoPollService;

// An amount that is deducted from the shown balance at once, before the server answers.
struct Price {
    std::string currency;
    double amount = 0;
};

// All requests about bingo. The answers change BingoRoomModel and are announced by named signals.
class IBingoService {
public:
    virtual ~IBingoService() = default;
    virtual void lobby() = 0; // asks how many players are in each hall

    // Opens the hall's screen, which calls match() to get a place in the hall.
    virtual void setupGame(int32_t specId) = 0;
    virtual void match(int32_t specId) = 0;

    virtual void buyCards(int32_t count, const Price&) = 0;
    virtual void daub(int32_t cardNumber, int32_t number) = 0;
    virtual void bingo(int32_t cardNumber) = 0;
    virtual void powerup() = 0;
    virtual void buyUpsellCard(int32_t cardNumber) = 0;
    virtual void buyCatchUp(const Price&) = 0;
    virtual void betMiniGame(const Price&) = 0;
    virtual void buyPowerup(int32_t package, const Price&) = 0;
    virtual bool isAwaited() const = 0; // an act of the player isn't answered yet

    using Counts = Dictionary<int32_t, int32_t>; // number of players by hall
    Signal<const Counts&> lobbyUpdateSignal{"BingoLobbyUpdateSignal"};

    // Dispatched when the server refuses a request.
    Signal<> cardsRefused;
    Signal<int32_t, int32_t> daubRefused; // card number, number on the card
    Signal<int32_t> bingoRefused; // card number
    Signal<> catchUpRefused;
};

class BingoService : public BasePlayerService, public IBingoService, public IBingoCheats, public ILeavableGame {
public:
    BingoService();

    void lobby() override;
    void setupGame(int32_t specId) override;
    void match(int32_t specId) override;
    bool leave() override; // sends no request, but changes the state as other games do after the server's answer
    const char* questionBeforeLeaving() const override;

    void buyCards(int32_t count, const Price&) override;
    void daub(int32_t cardNumber, int32_t number) override;
    void bingo(int32_t cardNumber) override;
    void powerup() override;
    void buyUpsellCard(int32_t cardNumber) override;
    void buyCatchUp(const Price&) override;
    void betMiniGame(const Price&) override;
    void buyPowerup(int32_t package, const Price&) override;
    bool isAwaited() const override { return isProcessing(); }
    void powerupCheat(int32_t powerup) override;

protected:
    void postConstruct() override;

private:
    template <class A> using Handler = void (BingoService::*)(const A&);
    // Posts a request and deducts the price. Answers that arrive after the player has left the hall are ignored.
    template <class A> void ask(const char* path, Fields, const Price&, Handler<A> answered, Callback<> refused = {}, Terms = {});
    void spend(const Price&);
    void learn(double pause = 0); // reloads the player record
    void hidePrizes();
    void onRefusal(const std::string&, const dataModel::Response&) override { } // the hall goes on
    void refused(const std::string& what, const dataModel::Response&) const;

    void matched(const dataModel::bingo::BingoRoomResponse&);
    void enter(const dataModel::bingo::BingoRoomData&);
    void cardsBought(const dataModel::bingo::BuyCardsResponse&);
    void keepState(dataModel::bingo::BingoPlayerState&);
    void daubed(const dataModel::bingo::DaubResponse&);
    void caughtUp(const dataModel::bingo::CatchUpResponse&);
    void judged(const dataModel::bingo::BingoResponse&);
    void upsellBought(const dataModel::bingo::BuyUpsellCardResponse&);
    void powerupUsed(const dataModel::bingo::ConsumePowerupResponse&);
    void reelsTurned(const dataModel::bingo::BingoMiniGameResponse&);
    void powerupWished(const dataModel::bingo::PowerupCheatResponse&);
    void stateChanged();

    Call _entry; // opens the hall's screen after a delay
    Call _learning;
    Weak<view::BingoTemplateView> _view;
    int _visit = 0;
    std::map<std::string, double> _lastPayments; // by currency: the latest request at that time
    bool _isHiding = false; // the last call of hidePrizes() has held back prizes
    bool _wasInHall = false; // the player's cards may have won after the visit: the lobby reloads the record

    Inject<IPlayerService> _players;
    Inject<BingoPollService> _poll;
    Inject<model::BingoRoomModel> _room;
    Inject<model::ConsoleModel> _console;
    Inject<model::DelayedEventsModel> _delayedEvents;
    Inject<model::IGameSpecs> _specs;
    Inject<model::IMasterControlProgram> _mcp;
    Inject<view::ViewLayerManager> _layers;
    Inject<BaseSignal> _matchComplete{"BingoMatchCompleteSignal"}, _buyComplete{"BingoBuyCompleteSignal"},
        _buyUpsell{"BingoBuyUpsellSignal"}, _daubbed{"BingoDaubbedSignal"}, _refreshCards{"BingoRefreshCardsSignal"},
        _powerupBought{"BingoPowerupSignal"}, _miniGame{"BingoMiniGameSignal"}, _leaveTable{"LeaveTableCommandSignal"};
};

}
