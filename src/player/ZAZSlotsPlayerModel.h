#pragma once
#include "player/Balance.h"
#include "player/PlayerModel.h"
#include "records/PokerPlayer.h"
#include "records/SlotsPlayer.h"

namespace dataModel::spec {
struct SlotMachineSpec;
}
namespace service {
class ServiceHub;
}

namespace model {

// The player's data for the games of this casino.
struct CasinoPlayer {
    Ref<dataModel::slots::SlotsPlayer> slotsPlayer; // null before the first record
    Ref<dataModel::poker::PokerPlayer> pokerPlayer;
    std::string tableCurrency = "CHIPS"; // currency of the current game; see tableChips()
    uint32_t firstRoundBet = 0; // round of the first bet at this table; 0: no bet yet
    double lastBetAmount = unset, lastTableStartingChips = unset, largestPurchasePrice = unset;
    bool forceLeaveTable = false, standUpAndLeave = false, tournamentStarted = false;
    int32_t defaultLineBet = 0, bigLineBet = 0;
    std::vector<int32_t> validLineBets; // at the player's level
    int32_t freeChipsClaimedToday = 0;
    double lastFreeChipsClaimAmount = unset;
    bool spinningPrizeWheel = false;
    Date prizeWheelOffer; // when spinningPrizeWheel was set. A wheel that was declined is offered again a day later
    int32_t blackjackRoundCount = 0, slotsSpinCount = 0, pokerRoundCount = 0; // this player's since the start, without hold'em
    bool showingBlackjackTutorial = true;
    double fundAmount = 0; // chips to bring to a poker table; 0 as soon as they are requested
    Ref<dataModel::CurrentBJTournamentTheme> currentBJTournamentTheme = make<dataModel::CurrentBJTournamentTheme>();
    Ref<dataModel::CurrentSlotsTournamentTheme> currentSlotsTournamentTheme = make<dataModel::CurrentSlotsTournamentTheme>();
};

// The player model of this game, also injected as PlayerModel.
class ZAZSlotsPlayerModel : public PlayerModel, public CasinoPlayer {
public:
    Balance chips{"PlayerModel_onChipsChangedSignal", unset};
    Balance tournamentChips{"PlayerModel_onTournamentChipsChangedSignal", unset}; // NaN outside of tournaments
    Balance zolts{"PlayerModel_onZoltsChangedSignal"}; // the premium currency
    Balance bingoBeans{"PlayerModel_onBingoBeansChangedSignal"};
    Balance victoryTokens{"PlayerModel_onVictoryTokensChangedSignal"};
    Balance chipStack{"PlayerModel_onchipStackChangedSignal"}; // the chips at a poker table
    void clearTournamentChips();

    // Tokens to enter tournaments. The setters always dispatch their signals, even without a change.
    int32_t tournamentEntryTokens() const { return _tournamentEntryTokens; }
    int32_t sngEntryTokens() const { return _sngEntryTokens; }
    void setTournamentEntryTokens(int32_t);
    void setSngEntryTokens(int32_t);
    BaseSignal onTournamentTokensChanged{"PlayerModel_onTournamentTokensChangedSignal"},
        onSngEntryTokensChanged{"PlayerModel_sngEntryTokensChangedSignal"};

    // By code of the currency. addCurrency() and updateCurrency() always dispatch the signal of the balance, even without a
    // change.
    void spend(std::string_view currencyType, double amount) override; // see Balance
    double addCurrency(std::string_view currencyType, double amount) override; // returns 0 for currencies without a Balance
    double updateCurrency(std::string_view currencyType, double amount) override; // returns the amount
    Balance* balanceOf(std::string_view currencyType); // null for currencies without a Balance
    bool canPay(std::string_view currencyType, double price); // true for those too: then the server decides
    Balance& tableChips(); // the balance in tableCurrency
    double tableBalance() const;
    void setTableBalance(double amount) { tableChips().set(amount); }
    bool isOverBetLimit(double bet) const; // the limit that the player has set in the settings

    // Nothing dispatches these.
    BaseSignal onChipsAdded{"PlayerModel_onChipsAddedSignal"}, onActiveDrinksChanged{"PlayerModel_onActiveDrinksChanged"},
        onInactiveDrinksChanged{"PlayerModel_onInactiveDrinksChanged"};

    // Table and seat
    void atTable(uint32_t tableId);
    void leaveTable();
    uint32_t tableId() const { return _tableId; } // 0: none
    int32_t seatNumber() const { return _seatNumber; }
    void setSeatNumber(int32_t);
    BaseSignal onSeatChanged{"PlayerModel_onSeatChanged"};
    int32_t pendingSeatNumber = -1; // the seat that was requested; -1: none
    bool isSeatChangePending() const { return pendingSeatNumber != -1; }

    // The VIP tier (club level) never decreases. It sets the time between two claims of free chips.
    void setCurrentVIPSpec(uint32_t) override;
    Date lastFreeChipsClaim() const { return _lastFreeChipsClaim; } // server time
    void setLastFreeChipsClaim(Date);
    double msLeftForFreeChips() const; // 0 or less: free chips are available
    BaseSignal onFreeChipsReady{"PlayerModel_onFreeChipsReady"};

    uint32_t highestMinBetPlayed() const { return _highestMinBetPlayed; }
    void setHighestMinBetPlayed(uint32_t); // never decreases
    bool lowOnChips() const; // fewer than five bets of highestMinBetPlayed are left

    // Access to games
    bool isBJTheme(int32_t themeId) const;
    bool isThemeLocked(int32_t themeId, int32_t specMinLevel) const;
    bool isSpecLocked(int32_t specId, int32_t specMinLevel) const;
    bool needsPlaneTicket(int32_t themeId, int32_t themeMinLevel) const; // to a city of blackjack tables
    static constexpr uint32_t blackjackTutorial = 9999; // in playedTutorials
    bool completedBlackjackTutorial() const;
    bool isCollectionsLevelUnlocked() const; // an experiment opens collections only from some level on
    bool dailyPrizeWheelAvailable() const;
    Ref<const dataModel::spec::SlotMachineSpec> getLastNonTournamentSlot() const; // the last one played; null: none
    int32_t getThemeUnlockPrice(); // fixed until another player logs in

    void clear() override;
    static void describe(Describe<ZAZSlotsPlayerModel>&);

protected:
    void postConstruct() override;
    void leveledUp() override { _checkUnlockedGames->dispatch(); }
    void forgetFormerPlayer() override;

private:
    void waitForFreeChips();

    Inject<service::ServiceHub> _hub;
    Inject<BaseSignal> _checkUnlockedGames{"CheckUnlockedGames"}, _displayVIPLevelUp{"DisplayVIPLevelUpSignal"};

    int32_t _tournamentEntryTokens = 0, _sngEntryTokens = 0;
    uint32_t _tableId = 0;
    int32_t _seatNumber = 0;
    uint32_t _vipSpec = 0, _highestMinBetPlayed = 0;
    int32_t _freeChipTimerMinutes = 0;
    Date _lastFreeChipsClaim;
    Call _freeChips;
    std::optional<int32_t> _themeUnlockPrice;
};

}
