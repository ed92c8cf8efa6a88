#pragma once
#include "poker/PokerData.h"
#include "records/SeatSummary.h"

namespace util {

// Supplies toProse() with names and cards.
class ProseHelper {
public:
    virtual ~ProseHelper() = default;
    virtual std::string getPlayerNameFromId(const std::string& playerId) const = 0;
    virtual std::string getPlayerNameFromSeat(int32_t seat) const = 0;
    virtual double getChipsFromSeat(int32_t seat) const = 0;
    // The cards that were on the board before the action with this revision.
    virtual std::vector<std::string> getBoardCards(int32_t revision) const = 0;
    virtual std::string formatCards(const std::vector<std::string>&) const = 0;
};

}

// The events at a hold'em table. The server sends them, the client plays them one after the other.
namespace dataModel::action::poker {

using Cards = std::vector<std::string>;

struct PokerAction : ActionData {
    static void describe(Describe<PokerAction>&);
};

// Actions of one seat
struct SeatAction : PokerAction {
    int32_t seatNumber = 0;
    std::string action() const override;
    std::string params() const override { return "s:" + std::to_string(seatNumber); }
    static void describe(Describe<SeatAction>&);
};

// "amount" is shown at the seat, "added" is what the player pays now, "total" is the whole bet in this betting round.
struct Bet : SeatAction {
    double amount = unset, added = unset, total = unset;
    std::string params() const override;
    std::string toProse(const util::ProseHelper&) const override;
    static void describe(Describe<Bet>&);
};
struct AllIn : Bet {
    std::string allInType;
    std::string toProse(const util::ProseHelper&) const override;
    static void describe(Describe<AllIn>&);
};
struct BigBlind : Bet {
    std::string toProse(const util::ProseHelper&) const override;
    static void describe(Describe<BigBlind>&);
};
struct SmallBlind : Bet {
    std::string toProse(const util::ProseHelper&) const override;
    static void describe(Describe<SmallBlind>&);
};
struct Call : Bet {
    std::string params() const override;
    std::string toProse(const util::ProseHelper&) const override;
    static void describe(Describe<Call>&);
};
struct Check : Bet {
    bool autoAct = false; // the server checked for the player
    std::string params() const override;
    std::string toProse(const util::ProseHelper&) const override;
    static void describe(Describe<Check>&);
};
struct Raise : Bet {
    bool cap = false; // this was the last raise allowed in this betting round
    std::string toProse(const util::ProseHelper&) const override;
    static void describe(Describe<Raise>&);
};

struct ChipPeek : SeatAction {
    int32_t opponentSeatNumber = 0;
    std::string toProse(const util::ProseHelper&) const override;
    static void describe(Describe<ChipPeek>&);
};
struct DealerButtonAt : SeatAction {
    std::string text() const override { return action() + " " + std::to_string(seatNumber); }
    std::string toProse(const util::ProseHelper&) const override;
    static void describe(Describe<DealerButtonAt>&);
};
struct DealtOut : SeatAction {
    std::string toProse(const util::ProseHelper&) const override;
    static void describe(Describe<DealtOut>&);
};
struct Fold : SeatAction {
    bool autoAct = false;
    std::string toProse(const util::ProseHelper&) const override;
    static void describe(Describe<Fold>&);
};
struct Fund : SeatAction {
    double amount = 0; // the seat's new balance
    std::string params() const override;
    static void describe(Describe<Fund>&);
};
struct Peek : SeatAction {
    std::string toProse(const util::ProseHelper&) const override;
    static void describe(Describe<Peek>&);
};
struct PlayerTurnAction : SeatAction {
    // minBet is the bet to match, minRaise the least that a raise adds to it.
    double minBet = unset, minRaise = unset, potOdds = unset;
    std::string params() const override;
    static void describe(Describe<PlayerTurnAction>&);
};
struct RefundBet : SeatAction {
    double amount = unset;
    std::string toProse(const util::ProseHelper&) const override;
    static void describe(Describe<RefundBet>&);
};
struct Reveal : SeatAction {
    std::string cardToReveal; // one of PokerEnums::REVEAL_
    Cards holeCards; // left card first
    std::string params() const override;
    std::string toProse(const util::ProseHelper&) const override;
    static void describe(Describe<Reveal>&);
};
struct SendEmoji : SeatAction {
    int32_t opponentSeatNumber = 0; // the sender's own seat: the emoji shows their mood
    std::string texture;
    static void describe(Describe<SendEmoji>&);
};
struct StandUp : SeatAction {
    std::string toProse(const util::ProseHelper&) const override;
    static void describe(Describe<StandUp>&);
};
struct UnlockEmojiPackage : SeatAction {
    std::vector<int32_t> unlockedEmojiPacks;
    static void describe(Describe<UnlockEmojiPackage>&);
};
struct Muck : SeatAction {
    static void describe(Describe<Muck>&);
};
struct PlayerRevealAction : SeatAction {
    static void describe(Describe<PlayerRevealAction>&);
};
struct RemoveFromHand : SeatAction {
    static void describe(Describe<RemoveFromHand>&);
};

// Drinks of the players at the table
struct PokerDrinkAction : SeatAction {
    std::string playerId;
    Ref<const spec::SpecReference> drinkSpecRef;
    int32_t drinkInstanceId = 0;
    std::string action() const override { return SeatAction::action() + "[r" + std::to_string(revision) + "]"; }
    std::string params() const override { return "#" + std::to_string(drinkInstanceId) + " "; }
    static void describe(Describe<PokerDrinkAction>&);
};
struct TriggerPokerDrinkAction : PokerDrinkAction {
    Dictionary<std::string, double> grants, totalWinnings; // by currency: paid by the drink now, and since it was opened
    std::string params() const override;
    static void describe(Describe<TriggerPokerDrinkAction>&);
};
struct DeactivatePokerDrinkAction : PokerDrinkAction {
    static void describe(Describe<DeactivatePokerDrinkAction>&);
};
struct SetActivePokerDrinksAction : PokerDrinkAction {
    std::vector<Ref<const Drink>> activeDrinks;
    static void describe(Describe<SetActivePokerDrinksAction>&);
};

// Actions of the whole table
struct BlindsNow : PokerAction {
    double small = unset, big = unset;
    std::string params() const override;
    std::string toProse(const util::ProseHelper&) const override;
    static void describe(Describe<BlindsNow>&);
};
struct CollectBets : PokerAction {
    int32_t pot = 0; // 0 is the main pot
    double added = 0, total = 0;
    static void describe(Describe<CollectBets>&);
};
struct SeatCard : Record {
    int32_t seatNumber = 0; // -1: a burnt card
    std::string card;
    static void describe(Describe<SeatCard>&);
};
struct DealToPlayers : PokerAction {
    std::vector<int32_t> seatsDealt; // starts with -1 if a card is burnt
    std::vector<Ref<const SeatCard>> cardsDealt;
    std::string toProse(const util::ProseHelper&) const override;
    static void describe(Describe<DealToPlayers>&);
};
struct DealToBoard : DealToPlayers {
    static constexpr const char *EVENT_FLOP = "FLOP", *EVENT_TURN = "TURN", *EVENT_RIVER = "RIVER";
    Cards cards; // only those dealt now
    std::string bettingRound;
    std::string params() const override;
    std::string toProse(const util::ProseHelper&) const override;
    static void describe(Describe<DealToBoard>&);
};
struct EndOfRound : PokerAction {
    std::vector<Ref<const SeatSummary>> seatSummaries;
    static void describe(Describe<EndOfRound>&);
};
struct PokerSit : PokerAction {
    Ref<const PlayerSummary> player;
    int32_t seatNumber = 0;
    Dictionary<std::string, int32_t> seated; // seat by player id
    std::vector<Ref<const Drink>> activeDrinks;
    std::string params() const override;
    std::string toProse(const util::ProseHelper&) const override;
    static void describe(Describe<PokerSit>&);
};
struct PostBlinds : PokerAction {
    std::vector<int32_t> seatsBlinded;
    double amount = unset;
    static void describe(Describe<PostBlinds>&);
};
struct PotResult : PokerAction {
    int32_t potNumber = 0;
    Dictionary<int32_t, Ref<const dataModel::poker::PokerHandData>> winningHands; // by seat; empty without a showdown
    Dictionary<int32_t, double> payouts;
    bool split = false;
    double potValue = 0;
    std::vector<std::string> kickersUsed;
    std::string params() const override;
    std::string toProse(const util::ProseHelper&) const override;
    static void describe(Describe<PotResult>&);
};
struct RoundStarts : PokerAction {
    std::vector<int32_t> seatsIn;
    std::string params() const override;
    static void describe(Describe<RoundStarts>&);
};
struct StateChange : PokerAction {
    std::string from, to;
    int32_t activeSeat = 0;
    std::string params() const override { return from + " ==> " + to + " " + std::to_string(activeSeat); }
    static void describe(Describe<StateChange>&);
};
struct TournamentComplete : PokerAction {
    std::vector<Ref<const dataModel::poker::PokerTournamentTablePlayer>> winners;
    std::string action() const override { return "TournamentComplete"; }
    std::string params() const override;
    static void describe(Describe<TournamentComplete>&);
};
struct TournamentStanding : PokerAction {
    Ref<const dataModel::poker::PokerTablePlayer> player;
    int32_t place = 0;
    std::vector<Ref<const dataModel::poker::PokerTournamentTablePlayer>> currentStandings;
    std::string params() const override;
    static void describe(Describe<TournamentStanding>&);
};
struct DeclareWinnersAction : PokerAction {
    static void describe(Describe<DeclareWinnersAction>&);
};
struct ProceedToNextRound : PokerAction {
    static void describe(Describe<ProceedToNextRound>&);
};
struct Shuffle : PokerAction {
    static void describe(Describe<Shuffle>&);
};
struct TournamentStarts : PokerAction {
    static void describe(Describe<TournamentStarts>&);
};

}
