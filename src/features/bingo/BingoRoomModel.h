#pragma once
#include "bingo/BingoData.h"
#include "games/BaseGameModel.h"

namespace model {

// The hall that the player is in: what is called there, his cards, and what he can do now. The service and the hall's news fill
// it, and the screen follows its signals, which come in the middle of a change.
class BingoRoomModel : public BaseGameModel {
public:
    using BallCall = dataModel::action::bingo::BallCall;
    using BingoCall = dataModel::action::bingo::BingoCall;
    using CardsBought = dataModel::action::bingo::CardsBought;
    using Card = dataModel::bingo::BingoCard;
    using Player = dataModel::bingo::BingoPlayer;
    using PlayerState = dataModel::bingo::BingoPlayerState;
    using Spec = dataModel::spec::BingoLocationSpec;

    // Of the server's round.
    static constexpr const char *STATE_INITIAL_STATE = "INITIAL_STATE", *STATE_WAITING = "WAITING",
                                *STATE_WAITING_FOR_PLAYERS = "WAITING_FOR_PLAYERS",
                                *STATE_WAITING_FOR_ROUND_START = "WAITING_FOR_ROUND_START", *STATE_ROUND_STARTS = "ROUND_STARTS",
                                *STATE_BALL_CALLING = "BALL_CALLING", *STATE_END_OF_CALLS = "END_OF_CALLS",
                                *STATE_END_OF_ROUND = "END_OF_ROUND";
    void setServerState(const std::string&); // with all that follows from it, also when it is the same again

    // Of the player in it.
    static constexpr const char *CLIENT_STATE_CAN_PURCHASE = "canPurchase",
                                *CLIENT_STATE_CAN_PURCHASE_NEXT_ROUND = "canPurchaseNextRound",
                                *CLIENT_STATE_WAITING_FOR_ROUND_START = "waitingForRoundStart", *CLIENT_STATE_IN_PLAY = "inPlay",
                                *CLIENT_STATE_END_OF_PLAY = "endOfPlay";
    const std::string& clientState() const { return _clientState; }
    void setClientState(const std::string&);
    void enterClientState(); // what the server's state leaves open to somebody without cards

    const Spec* locationSpec() const { return dynamic_cast<const Spec*>(spec.get()); }
    int32_t specId() const { return spec ? spec->id : 0; }
    bool canPurchaseCards() const; // for this round

    // The round.
    const std::vector<int32_t>& ballsCalled() const { return _balls; }
    void setBallsCalled(std::vector<int32_t>);
    void addBallCall(int32_t ball);
    const std::vector<Ref<const BingoCall>>& bingosCalled() const { return _bingos; }
    void setBingosCalled(std::vector<Ref<const BingoCall>>);
    void addBingoCall(const BingoCall&);
    void cardsBought(const CardsBought& action) { bingoCardsBoughtSignal.dispatch(action); }
    int32_t totalCardCount = 0, totalPlayers = 0;
    void newGame();
    void forgetVisit(); // nothing of one hall is left in the next

    Dictionary<std::string, Ref<const Player>> players; // by their ids
    const Player* getPlayerByID(std::string_view id) const;
    void addPlayer(const Player& player) { players[player.userId] = &player; }

    // What is the player's own.
    std::vector<Ref<Card>> cards; // by their numbers, from 1
    void setCards(std::vector<Ref<Card>>); // he has marked squares that the server doesn't know of
    Card* card(int32_t cardNumber) const; // none
    int32_t cardsToPurchase = 0; // of the last order
    int32_t pendingCardPurchaseCount = 0; // ordered while a round was on; paid when they come
    Ref<PlayerState> playerState;
    Ref<const dataModel::spec::SpecReference> currentPowerup;
    bool powerupReady = false;
    bool explosionReady = false; // nobody has seen it yet
    bool showEndOfRound = false; // he has played, and not seen what it has brought
    bool hidesPrizes = false; // of his cards, until he has seen the results
    int32_t idleRounds = 0; // in a row that he has let pass
    int32_t lastMiniGameWin = 0;
    std::string lastMiniGameCurrency;

    // Until the next round.
    double msLeft = 0; // when the countdown began
    void roundCountdown();
    void stopCountdown();
    int32_t secondsLeft() const;

    double round = 0, lastUpdate = 0;

    Signal<const std::string&, const std::string&> clientStateChangedSignal, serverStateChangedSignal; // old, new
    Signal<> waitingForPlayersSignal, resetGameSignal, ballCalledSignal, bingoCalledSignal, bingosCalledUpdatedSignal;
    Signal<> resultsDueSignal; // the round is over, and its results have not been seen
    Signal<const CardsBought&> bingoCardsBoughtSignal;

private:
    std::string _clientState;
    std::vector<int32_t> _balls;
    std::vector<Ref<const BingoCall>> _bingos;
    Call _countdown;
    int32_t _ticks = 0;
    Inject<BaseSignal> _timerUpdate{"BingoTimerUpdateSignal"};
};

}
