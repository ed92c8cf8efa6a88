#pragma once
#include "games/BaseGameModel.h"
#include "poker/PokerData.h"
#include "poker/PokerSpecs.h"
#include <map>

namespace model {

class ZAZSlotsPlayerModel;

// The hold'em table that the player watches or plays at. PokerService updates it with the server's answers, the table's screen
// with each action that it plays.
class PokerTableModel : public BaseGameModel {
public:
    using Player = dataModel::poker::PokerTablePlayer;
    using Seat = dataModel::poker::PokerSeatData;
    static constexpr int MAX_SEATS = 9;

    // The current betting round
    double currentBet = 0, currentMinRaise = 0; // the bet to match, and the least that a raise adds to it
    bool raiseAllowed = true;
    int32_t raisesThisRound = 0;
    double lastBet = 0, bet = 0; // the table's bet before and after the newest answer
    int32_t playersInHand = 0;

    double smallBlind = unset, bigBlind = unset;
    std::vector<double> pots; // main pot first
    int32_t specId = -1, round = 0, dealerButton = 0;
    bool newTable = false;
    int32_t spectateGameId = 0, spectateSpecId = 0; // the table to watch again if the server refuses a seat

    const dataModel::spec::PokerTableSpec* tableSpec() const;
    bool isInTournament() const { return tableSpec() && tableSpec()->tournament; }
    std::string currency() const { return tableSpec() ? tableSpec()->currency : "CHIPS"; }
    int numCanRaise() const; // players in the hand with chips left

    // Seats in the current hand
    const std::map<int32_t, Ref<Seat>>& seats() const { return _seats; }
    void addSeat(Ref<Seat>);
    void removeSeat(int32_t seatNumber);
    void removeAllSeats() { _seats.clear(); }
    Seat* getSeatForPlayerId(std::string_view playerId) const;

    // Players at the table
    const std::vector<Ref<Player>>& players() const { return _players; }
    void addPlayer(Ref<Player>);
    void removePlayer(const Player&);
    void removeAllPlayers() { _players.clear(); }
    Player* getPlayerAtSeat(int32_t seatNumber) const;
    Player* getPlayer(std::string_view playerId) const;
    bool isPlayerSeated(std::string_view playerId) const { return getPlayer(playerId); }
    Company company() const override;
    void updatePlayerIdleValue(const Player&);
    Signal<> onNumPlayersChanged{"onNumPlayersChanged"};
    Signal<int> localPlayerIdleUpdateSignal{"localPlayerIdleUpdateSignal"};
    Signal<const Player&> idleUpdateSignal; // the same for all players

    void setChips(int32_t seatNumber, double chips);
    void setXp(int32_t seatNumber, uint32_t xp);

    void setPotValue(int32_t pot, double total);
    void clearPots();
    double getTotalPot() const;
    double getActivePot(bool includingBets = false) const; // the last pot that isn't empty; if all are empty, the sum of the bets

    void resetGame() override;

private:
    Inject<ZAZSlotsPlayerModel> _player;
    std::map<int32_t, Ref<Seat>> _seats;
    std::vector<Ref<Player>> _players;
};

}
