#pragma once
#include "blackjack/TableData.h"
#include "doors/Blackjack.h"
#include "doors/Tournaments.h"
#include "games/BaseGameModel.h"

namespace service {
class TableService;
}

namespace model {

class ZAZSlotsPlayerModel;

// The client's picture of the table at which the player sits. The server's actions change it one after the other, and the screen
// draws what its signals tell. It never counts cards: totals and buttons are the server's.
class TableModel : public BaseGameModel, public ITableModel, public ITournamentGame {
public:
    static constexpr int32_t MAX_SEATS = 8; // the dealer's is the first
    static constexpr int32_t DEALER_SEAT_NUMBER = 0;
    static constexpr double TABLE_UPDATE_DELAY = 1; // seconds
    static constexpr int MAX_ACTION_ANIMATION = 8000; // milliseconds
    static constexpr const char *BET_BUTTON = "BET", *INSURE_BUTTON = "INSURE", *STAND_BUTTON = "STAND", *HIT_BUTTON = "HIT",
                                *DOUBLE_DOWN_BUTTON = "DOUBLE_DOWN", *SPLIT_BUTTON = "SPLIT", *SURRENDER_BUTTON = "SURRENDER";
    using HandData = dataModel::HandData;
    using SeatData = dataModel::SeatData;
    using Buttons = std::vector<std::string>;
    using Shown = Callback<>; // hears when the screen has shown something

    const dataModel::spec::TableSpec* tableSpec() const override;
    bool isAtBlackjackTable() const override { return spec && id > 0; }
    bool hasCards() const override;
    bool isInTournament() const override { return tableSpec() && tableSpec()->tournament; }
    bool isTutorialTable() const override { return spec && spec->id == dataModel::spec::TableSpec::tutorial; }
    int32_t currentThemeId() const override { return tableSpec() ? int32_t(tableSpec()->themeId) : 0; }
    const std::vector<Ref<dataModel::Drink>>* drinksAtSeat(int32_t seat) const override;
    std::string currency() const { return tableSpec() ? tableSpec()->currency : "CHIPS"; }

    void initGame(); // a table opens: its actions are played from now on
    void resetGame() override;
    void leftTable() { setState({}); }
    Signal<> onReset;

    // Seats. Those that find none say so; those that change one throw std::out_of_range when the table has no such seat or hand.
    SeatData* getSeat(int32_t seat) const;
    SeatData* getSeatForPlayerId(std::string_view playerId) const;
    SeatData* ownSeat() const;
    void addDealer(const std::vector<std::string>& cards);
    void addSeat(Ref<SeatData>);
    void removeSeat(int32_t seat);
    void removeAllSeats();
    void setChips(int32_t seat, double chips);
    void setXp(int32_t seat, uint32_t xp);
    void setPlace(int32_t seat, int32_t place); // in the tournament
    std::optional<Entry> ownEntry() const override;
    void dealTournamentChips(double) override;
    Signal<int32_t> onAddSeat, onRemoveSeat;
    Signal<int32_t, int32_t> onPlaceChange;

    // Hands
    HandData* getHand(int32_t seat, int32_t hand) const;
    HandData& hand(int32_t seat, int32_t hand) const;
    void addCard(int32_t seat, int32_t hand, const std::string& card, const Shown&); // turns over one that lies face down
    void replaceCard(int32_t seat, int32_t hand, int32_t place, const std::string& card, const Shown&);
    void setHandValues(int32_t seat, int32_t hand, const std::vector<int32_t>&);
    void setBet(int32_t seat, int32_t hand, double amount);
    void doubleDown(int32_t seat, int32_t hand, double newBet);
    void splitHand(int32_t seat, int32_t hand, int32_t newHand, const std::vector<int32_t>& values,
        const std::vector<int32_t>& newValues); // with the same bet
    void surrender(int32_t seat);
    Signal<int32_t, int32_t, const std::string&, const Shown&> onAddCard;
    Signal<int32_t, int32_t, int32_t, const std::string&, const Shown&> onReplaceCard;
    Signal<int32_t, int32_t, int32_t> onSplitCards; // seat, hand, new hand
    Signal<int32_t, int32_t> onHandValueChange, onBetChange, onDoubleDown;
    Signal<int32_t> onSurrender;

    // What the player may press, as his hand says.
    void clearEnabledButtons();
    void setEnabledButtons(int32_t seat, int32_t hand, const Buttons&); // nothing for a hand that is not there
    Signal<int32_t, int32_t> onEnabledButtonsChanged;

    // The round
    int32_t round = -1, tournamentRoundsRemaining = 0;
    int32_t activeSeatNumber = -1, activeHandNumber = -1; // whose turn it is; below 0: nobody's
    int32_t shoeCardsRemaining() const { return _shoeCardsRemaining; }
    void setShoeCardsRemaining(int32_t);
    bool isWinShown = false; // over the whole table: the next round waits for it
    void clearTable(const Shown&);
    Signal<int32_t> onShoeChange;
    Signal<const Shown&> onClearTable;

    // Chosen before the time has come, and sent when it does.
    double pendingBet = 0; // 0: none
    std::string pendingButton; // "HIT" ...; empty: none

    // Time to act, until a second before the server's deadline; told with the next frame. It may be over already.
    void startTimeRemainingToAct(Date deadline);
    double timeRemainingToAct = 0; // seconds, when it was started
    Signal<double> onTimeRemainingChange;

    // Asks once a second what has happened, while somebody plays it back.
    void startTableUpdate();
    void stopTableUpdate();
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
    Inject<service::TableService> _service;
    Inject<BaseSignal> _resetTable{"ResetTableCommandSignal"};
};

// What the actions have the screen show beside the state of the table.
struct TableCues : Object {
    Signal<> hideTimeRemaining;
    Signal<int32_t, int32_t, const std::string&, bool> message; // seat, hand; true: an outcome
    Signal<> showHandIndicator; // the active hand is played now
    Signal<bool> hideHandIndicator; // and now it is not; true: it is lost
    Signal<const TableModel::Shown&> dealerChecksCard;
    Signal<int32_t, int32_t, double, const std::string&> winChips; // seat, hand, amount, signed data for the story about it
    Signal<int32_t, int32_t> push, loseChips, handLost;
    Signal<int32_t, double> takeInsurance, resolveInsurance; // seat, amount; 0 or less: the stake is lost
    Signal<int32_t, double> dealerTipped;
};

}
