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

// What the player sees as spent before the server has agreed.
struct Price {
    std::string currency;
    double amount = 0;
};

// All that a player asks of a bingo hall. The answers change the model of the hall, and are told by named signals.
class IBingoService {
public:
    virtual ~IBingoService() = default;
    virtual void lobby() = 0; // how many play where

    // Into a hall: its screen comes up, and asks for a place there.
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

    using Counts = Dictionary<int32_t, int32_t>; // players by hall
    Signal<const Counts&> lobbyUpdateSignal{"BingoLobbyUpdateSignal"};

    // What the server has refused.
    Signal<> cardsRefused;
    Signal<int32_t, int32_t> daubRefused; // card, number
    Signal<int32_t> bingoRefused; // card
    Signal<> catchUpRefused;
};

class BingoService : public BasePlayerService, public IBingoService, public IBingoCheats, public ILeavableGame {
public:
    BingoService();

    void lobby() override;
    void setupGame(int32_t specId) override;
    void match(int32_t specId) override;
    bool leave() override; // the server needn't know
    const char* questionBeforeLeaving() const override;

    void buyCards(int32_t count, const Price&) override;
    void daub(int32_t cardNumber, int32_t number) override;
    void bingo(int32_t cardNumber) override;
    void powerup() override;
    void buyUpsellCard(int32_t cardNumber) override;
    void buyCatchUp(const Price&) override;
    void betMiniGame(const Price&) override;
    void buyPowerup(int32_t package, const Price&) override;
    void powerupCheat(int32_t powerup) override;

protected:
    void postConstruct() override;

private:
    template <class A> using Handler = void (BingoService::*)(const A&);
    // What belongs to a hall that the player has left changes nothing.
    template <class A> void ask(const char* path, Fields, const Price&, Handler<A> answered, Callback<> refused = {});
    void spend(const Price&);
    void hidePrizes();
    void refused(const std::string& what, const dataModel::Response&) const;

    void matched(const dataModel::bingo::BingoRoomResponse&);
    void enter(const dataModel::bingo::BingoRoomData&);
    void cardsBought(const dataModel::bingo::BuyCardsResponse&);
    void daubed(const dataModel::bingo::DaubResponse&);
    void caughtUp(const dataModel::bingo::CatchUpResponse&);
    void judged(const dataModel::bingo::BingoResponse&);
    void upsellBought(const dataModel::bingo::BuyUpsellCardResponse&);
    void powerupUsed(const dataModel::bingo::ConsumePowerupResponse&);
    void reelsTurned(const dataModel::bingo::BingoMiniGameResponse&);
    void powerupWished(const dataModel::bingo::PowerupCheatResponse&);
    void stateChanged();

    Call _entry; // the screen that will come up
    Call _learning; // what the last marks have taught: the record tells
    Weak<view::BingoTemplateView> _view;
    int _visit = 0;
    bool _isHiding = false; // prizes that the record has already
    bool _hasLeft = false; // a hall, and not heard yet what his cards have won there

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
