#pragma once
#include "bingo/BingoData.h"
#include "games/BaseGameModel.h"

namespace model {

// The hall that the player is in: called balls, own cards, and what can be done now. BingoService and BingoPollService fill the
// model, and the screen listens to its signals. Some of them are dispatched while the model is still changing.
class BingoRoomModel : public BaseGameModel {
public:
    using BallCall = dataModel::action::bingo::BallCall;
    using BingoCall = dataModel::action::bingo::BingoCall;
    using CardsBought = dataModel::action::bingo::CardsBought;
    using Card = dataModel::bingo::BingoCard;
    using Player = dataModel::bingo::BingoPlayer;
    using PlayerState = dataModel::bingo::BingoPlayerState;
    using Spec = dataModel::spec::BingoLocationSpec;

    // States of the server's round
    static constexpr const char *STATE_INITIAL_STATE = "INITIAL_STATE", *STATE_WAITING = "WAITING",
                                *STATE_WAITING_FOR_PLAYERS = "WAITING_FOR_PLAYERS",
                                *STATE_WAITING_FOR_ROUND_START = "WAITING_FOR_ROUND_START", *STATE_ROUND_STARTS = "ROUND_STARTS",
                                *STATE_BALL_CALLING = "BALL_CALLING", *STATE_END_OF_CALLS = "END_OF_CALLS",
                                *STATE_END_OF_ROUND = "END_OF_ROUND";
    void setServerState(const std::string&); // also dispatches the signals when the state stays the same

    // States of the player in this round
    static constexpr const char *CLIENT_STATE_CAN_PURCHASE = "canPurchase",
                                *CLIENT_STATE_CAN_PURCHASE_NEXT_ROUND = "canPurchaseNextRound",
                                *CLIENT_STATE_WAITING_FOR_ROUND_START = "waitingForRoundStart", *CLIENT_STATE_IN_PLAY = "inPlay",
                                *CLIENT_STATE_END_OF_PLAY = "endOfPlay";
    const std::string& clientState() const { return _clientState; }
    void setClientState(const std::string&);
    void enterClientState(); // sets the state of a player without cards, derived from the server's state

    const Spec* locationSpec() const { return dynamic_cast<const Spec*>(spec.get()); }
    int32_t specId() const { return spec ? spec->id : 0; }
    bool canPurchaseCards() const; // for the current round

    // The round
    const std::vector<int32_t>& ballsCalled() const { return _balls; }
    void setBallsCalled(std::vector<int32_t>);
    void addBallCall(int32_t ball);
    const std::vector<Ref<const BingoCall>>& bingosCalled() const { return _bingos; }
    void setBingosCalled(std::vector<Ref<const BingoCall>>);
    void addBingoCall(const BingoCall&);
    void cardsBought(const CardsBought& action) { bingoCardsBoughtSignal.dispatch(action); }
    int32_t totalCardCount = 0, totalPlayers = 0;
    void newGame();
    void forgetRound(); // its balls, bingos and numbers of cards
    void forgetVisit(); // resets everything before the player enters another hall

    Dictionary<std::string, Ref<const Player>> players; // by user id
    const Player* getPlayerByID(std::string_view id) const;
    void addPlayer(const Player&);

    // The player
    std::vector<Ref<Card>> cards; // in the order of cardNumber, which starts at 1
    void setCards(std::vector<Ref<Card>>); // keeps the marks that the server doesn't know yet
    Card* card(int32_t cardNumber) const; // null if there is no such card
    int32_t cardsToPurchase = 0; // in the last order
    int32_t pendingCardPurchaseCount = 0; // ordered during a running round; paid when the next one begins
    Ref<PlayerState> playerState;
    Ref<const dataModel::spec::SpecReference> currentPowerup;
    bool powerupReady = false;
    bool isPowerupInUse = false; // not answered yet: answers to earlier marks still show the full meter
    bool explosionReady = false; // a dynamite has exploded, and the animation has not been played yet
    bool showEndOfRound = false; // the player has cards in this round and has not seen its results
    bool hidesPrizes = false; // the balances don't include this round's prizes until the player has seen the results
    int32_t idleRounds = 0; // rounds in a row in which the player bought no card
    int32_t lastMiniGameWin = 0;
    std::string lastMiniGameCurrency;

    // Countdown to the next round
    double msLeft = 0; // milliseconds that were left when the countdown began
    void roundCountdown();
    void stopCountdown();
    int32_t secondsLeft() const;

    double round = 0, lastUpdate = 0;

    Signal<const std::string&, const std::string&> clientStateChangedSignal, serverStateChangedSignal; // old state, new state
    Signal<> waitingForPlayersSignal, resetGameSignal, ballCalledSignal, bingoCalledSignal;
    Signal<> ballsCalledUpdatedSignal, bingosCalledUpdatedSignal; // the whole list was replaced
    Signal<const Player&> addPlayerSignal; // somebody was in the hall before the player
    Signal<> resultsDueSignal; // the round is over, and the player has not seen its results
    Signal<const CardsBought&> bingoCardsBoughtSignal;
    Signal<> doIntroSignal; // the player has got the cards
    Signal<> bingoViewLoadedSignal; // the screen shows the hall

private:
    std::string _clientState;
    std::vector<int32_t> _balls;
    std::vector<Ref<const BingoCall>> _bingos;
    Call _countdown;
    double _countsSince = 0;
    Inject<BaseSignal> _timerUpdate{"BingoTimerUpdateSignal"};
};

}
