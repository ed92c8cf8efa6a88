#pragma once
#include "blackjack/TableData.h"
#include "blackjack/TableSignals.h"
#include "doors/Blackjack.h"
#include "doors/Tournaments.h"
#include "games/BaseGameModel.h"

namespace model {

class ZAZSlotsPlayerModel;

// The blackjack table at which the player sits. The server's actions change it one after the other, and the screen follows its
// signals. Totals and allowed buttons always come from the server.
class TableModel : public BaseGameModel, public ITableModel, public ITournamentGame {
public:
    static constexpr int32_t MAX_SEATS = 8; // including the dealer's, which is seat 0
    static constexpr int32_t DEALER_SEAT_NUMBER = 0;
    static constexpr double TABLE_UPDATE_DELAY = 1; // seconds
    static constexpr double MAX_ACTION_ANIMATION = 8; // seconds
    static constexpr const char *BET_BUTTON = "BET", *INSURE_BUTTON = "INSURE", *STAND_BUTTON = "STAND", *HIT_BUTTON = "HIT",
                                *DOUBLE_DOWN_BUTTON = "DOUBLE_DOWN", *SPLIT_BUTTON = "SPLIT", *SURRENDER_BUTTON = "SURRENDER",
                                *TIP_DEALER_BUTTON = "TIP_DEALER", *QUICK_PLAY_BUTTON = "QUICK_PLAY",
                                *TUTORIAL_PLAY_BUTTON = "TUTORIAL_PLAY";
    using HandData = dataModel::HandData;
    using SeatData = dataModel::SeatData;
    using Buttons = std::vector<std::string>;
    using Shown = Callback<>; // called when the screen has shown a change
    static constexpr int32_t TUTORIAL_TABLE_ID = dataModel::spec::TableSpec::tutorial;

    const dataModel::spec::TableSpec* tableSpec() const override;
    bool isAtBlackjackTable() const override { return spec && id > 0; }
    int32_t tableId() const override { return int32_t(id); }
    bool atTable() const { return !state().empty(); }
    bool isInTournament() const override { return tableSpec() && tableSpec()->tournament; }
    bool isTutorialTable() const override { return spec && spec->id == TUTORIAL_TABLE_ID; }
    int32_t currentThemeId() const override { return tableSpec() ? int32_t(tableSpec()->themeId) : 0; }
    const std::vector<Ref<dataModel::Drink>>* drinksAtSeat(int32_t seat) const override;
    std::string currency() const { return tableSpec() ? tableSpec()->currency : "CHIPS"; }

    void initGame() override; // called when a table opens; starts to watch the queue of actions
    void resetGame() override;
    void leftTable() { setState({}); }
    Signal<> onReset;

    // Seats. Getters return none if a seat or hand doesn't exist, functions that change its data throw std::out_of_range.
    SeatData* getSeat(int32_t seat) const;
    SeatData* getSeatForPlayerId(std::string_view playerId) const;
    SeatData* ownSeat() const;
    SeatData* getDealer() const { return getSeat(DEALER_SEAT_NUMBER); }
    uint32_t seatCount() const; // seats that are taken, including the dealer's
    Company company() const override; // without the dealer
    void addDealer(const std::vector<std::string>& cards, const std::vector<int32_t>& handValues);
    void addSeat(Ref<SeatData>);
    void removeSeat(int32_t seat);
    void removeAllSeats();
    void removeSeatByPlayerId(std::string_view playerId);
    void setChips(int32_t seat, double chips);
    void setXp(int32_t seat, uint32_t xp);
    void setPlace(int32_t seat, int32_t place); // in the tournament
    std::optional<Entry> ownEntry() const override;
    void dealTournamentChips(double) override;
    void dealerTipped(int32_t seat, double amount);
    Signal<int32_t> onAddSeat{"TableModel_onAddSeat"}, onRemoveSeat{"TableModel_onRemoveSeat"};
    Signal<int32_t, int32_t> onPlaceChange{"TableModel_onPlaceChange"};
    Signal<int32_t, double> onTippedDealer{"TableModel_onTippedDealer"};

    // Hands
    HandData* getHand(int32_t seat, int32_t hand) const;
    HandData& hand(int32_t seat, int32_t hand) const;
    // If a player has a face-down card, it is turned over instead. The dealer's stays as it is.
    void addCard(int32_t seat, int32_t hand, const std::string& card, const Shown&);
    void replaceCard(int32_t seat, int32_t hand, int32_t place, const std::string& card, const Shown&);
    void setHandValues(int32_t seat, int32_t hand, const std::vector<int32_t>&);
    void setBet(int32_t seat, int32_t hand, double amount);
    double playerBet() const; // on the player's first hand; -1: none
    void insurance(int32_t seat, double amount);
    void doubleDown(int32_t seat, int32_t hand, double newBet);
    void splitHand(int32_t seat, int32_t hand, int32_t newHand, const std::vector<int32_t>& values,
        const std::vector<int32_t>& newValues); // both hands have the same bet
    void surrender(int32_t seat);
    Signal<int32_t, int32_t, const std::string&, const Shown&> onAddCard{"TableModel_onAddCard"};
    Signal<int32_t, int32_t, int32_t, const std::string&, const Shown&> onReplaceCard{"TableModel_onReplaceCard"};
    Signal<int32_t, int32_t, int32_t> onSplitCards{"TableModel_onSplitCards"}; // seat, hand, new hand
    Signal<int32_t, int32_t> onHandValueChange{"TableModel_onHandValueChange"}, onBetChange{"TableModel_onBetChange"},
        onDoubleDown{"TableModel_onDoubleDown"};
    Signal<int32_t> onSurrender{"TableModel_onSurrender"};
    Signal<int32_t, double> onTakeInsurance{"TableModel_onTakeInsurance"};

    // Buttons that the player may press
    void clearEnabledButtons();
    void setEnabledButtons(int32_t seat, int32_t hand, const Buttons&); // ignores a hand that doesn't exist
    const Buttons& getEnabledButtons(int32_t seat, int32_t hand) const { return this->hand(seat, hand).enabledButtons; }
    Signal<int32_t, int32_t> onEnabledButtonsChanged{"TableModel_onEnabledButtonsChanged"};

    // The round
    int32_t round = -1, tournamentRoundsRemaining = 0;
    int32_t activeSeatNumber = -1, activeHandNumber = -1; // the hand whose turn it is; below 0: none
    int32_t shoeCardsRemaining() const { return _shoeCardsRemaining; }
    void setShoeCardsRemaining(int32_t);
    bool isWinShown = false; // a large win covers the table and delays the next round
    void clearTable(const Shown&);
    Signal<int32_t> onShoeChange{"TableModel_onShoeChange"};
    Signal<const Shown&> onClearTable{"TableModel_onClearTable"};

    // The player's choices for the next turn. They are sent when it begins.
    double pendingBet = 0; // 0: none
    std::string pendingButton; // "HIT" ...; empty: none
    void clearPendingBet() { pendingBet = 0; }
    void clearPendingAction() { pendingButton.clear(); }

    // Starts the time to act, which ends a second before the server's deadline. onTimeRemainingChange follows in the next frame;
    // the time may already be over.
    void startTimeRemainingToAct(Date deadline);
    double timeRemainingToAct = 0; // seconds, when it was started
    Signal<double> onTimeRemainingChange{"TableModel_onTimeRemainingChange"};

    // Polls the server once a second.
    void startTableUpdate();
    void stopTableUpdate();
    void updateTable();
    void clearActionAnimationTimer() { _watchdog.cancel(); }

private:
    template <class S, class... V> void tell(S& signal, V&&... values)
    {
        if (enableSignals)
            signal.dispatch(std::forward<V>(values)...);
    }
    SeatData& seat(int32_t) const;
    void actionStarted();
    void actionStalled();

    std::array<Ref<SeatData>, MAX_SEATS> _seats;
    int32_t _shoeCardsRemaining = -1;
    Call _polling, _watchdog, _countdown;

    Inject<ZAZSlotsPlayerModel> _player;
    Inject<BaseSignal> _getTable{"GetTableCommandSignal"}, _resetTable{"ResetTableCommandSignal"};
};

// What the actions tell the screen.
struct TableCues : Object {
    Inject<signals::HideTimeRemainingSignal> hideTimeRemaining;
    Inject<signals::DisplayActionMessageSignal> message;
    Inject<BaseSignal> showHandIndicator{"ShowHandIndicatorSignal"}; // for the active hand
    Inject<signals::HideHandIndicatorSignal> hideHandIndicator;
    Inject<signals::DealerCheckCardSignal> dealerChecksCard;
    Inject<signals::WinChipsSignal> winChips;
    Inject<signals::PushSignal> push;
    Inject<signals::LoseChipsSignal> loseChips;
    Inject<signals::HandLostSignal> handLost;
    Inject<signals::ResolveInsuranceSignal> resolveInsurance;
};

}
