#pragma once
#include "games/BaseGameData.h"
#include "records/Inventory.h"
#include "records/PlayerIdentity.h"
#include "records/Response.h"
#include "records/SharedSpecs.h"

// Events of a hall, in the server's format.
namespace dataModel::action::bingo {

struct BallCall : ActionData {
    int32_t number = 0;
    std::string params() const override { return std::to_string(number); }
    static void describe(Describe<BallCall>&);
};
struct BingoCall : ActionData {
    std::string playerId;
    int32_t cardNumber = 0; // from 1
    std::string params() const override { return playerId + " card " + std::to_string(cardNumber); }
    static void describe(Describe<BingoCall>&);
};
struct BingoStateChange : ActionData {
    std::string from, to;
    std::string params() const override { return from + " ==> " + to; }
    static void describe(Describe<BingoStateChange>&);
};
struct CardsBought : ActionData {
    std::string playerId;
    int32_t cards = 0;
    std::string params() const override { return playerId + " " + std::to_string(cards); }
    static void describe(Describe<CardsBought>&);
};

}

namespace dataModel::bingo {

struct Bingo : Record {
    double timestamp = unset;
    std::string playerId;
    int32_t cardNumber = 0;
    static void describe(Describe<Bingo>&);
};

struct BingoPlayer : PlayerIdentity {
    int32_t xp = 0, cardsInPlay = 0, seatNumber = 0;
    double balance = unset;
    static void describe(Describe<BingoPlayer>&);
};
struct BingoBot : BingoPlayer {
    static void describe(Describe<BingoBot>&);
};

struct BingoRoomData : BaseGameData {
    int32_t specId = 0, round = 0;
    double msLeft = -1;
    std::string gameState;
    Dictionary<std::string, Ref<const BingoPlayer>> players; // by user id
    int32_t maxBingos = 0, totalCardCount = 0;
    Date stateChangeAt;
    std::vector<Ref<const Bingo>> bingos;
    std::vector<int32_t> ballsCalled;
    static void describe(Describe<BingoRoomData>&);
};

// The squares are numbered column by column: square 7 is the third one of the second column. The square in the middle is free.
struct BingoCard : Record {
    static constexpr int32_t columns = 5, rows = 5, squareCount = columns * rows, centre = 12;
    enum Daub : int32_t { NO_DAUB_NO_CALL, DAUB_NO_CALL, NO_DAUB_CALL, DAUB_CALL };

    int32_t cardNumber = 0; // from 1
    int32_t gameId = 0, playerId = 0, round = 0;
    bool purchased = false, bingoed = false, disqualified = false, powerupReady = false;
    int32_t explosionCenter = -1;
    std::vector<int32_t> squares; // the number on each square
    std::vector<std::vector<int32_t>> daubs; // column and row of each mark that the server has accepted
    Dictionary<int32_t, int32_t> daubMap; // the player's marks on this device, by number
    Dictionary<int32_t, std::vector<std::string>> specialSquares;
    std::vector<Date> powerupMeterExpirations;

    int squareOf(int32_t number) const; // -1: the card doesn't have this number
    std::vector<int> daubedSquares() const;
    bool isLive() const { return purchased && !bingoed && !disqualified; }
    static void describe(Describe<BingoCard>&);
};

struct BingoPlayerState : Record {
    int32_t gameId = 0, playerId = 0, roundNumber = 0;
    bool powerupReady = false;
    Date powerupCoolAt, powerupDecayedAt;
    int32_t powerupNotches = 0;
    Ref<const spec::SpecReference> currentPowerup;
    std::vector<Ref<BingoCard>> cards;
    Dictionary<std::string, double> roundResults; // amounts by kind, in the order in which the results dialog shows them
    Value collectiblesAwarded; // a map, its keys are the ids of the collectibles
    static void describe(Describe<BingoPlayerState>&);
};

// Responses

struct BingoLobbyResponse : Response {
    Dictionary<int32_t, int32_t> playerCount; // by hall
    static void describe(Describe<BingoLobbyResponse>&);
};
struct BingoRoomResponse : Response {
    Ref<const BingoRoomData> game;
    static void describe(Describe<BingoRoomResponse>&);
};
struct BingoPlayerStateResponse : Response {
    Ref<BingoPlayerState> playerState;
    static void describe(Describe<BingoPlayerStateResponse>&);
};
struct BuyCardsResponse : BingoPlayerStateResponse {
    static void describe(Describe<BuyCardsResponse>&);
};
struct PowerupCheatResponse : BingoPlayerStateResponse {
    static void describe(Describe<PowerupCheatResponse>&);
};
struct BingoResponse : BingoPlayerStateResponse {
    int32_t cardNumber = 0;
    static void describe(Describe<BingoResponse>&);
};
struct BuyUpsellCardResponse : BingoPlayerStateResponse {
    int32_t cardNumber = 0;
    static void describe(Describe<BuyUpsellCardResponse>&);
};
struct ConsumePowerupResponse : BingoPlayerStateResponse {
    bool bingoed = false;
    static void describe(Describe<ConsumePowerupResponse>&);
};
struct DaubResponse : BingoPlayerStateResponse {
    int32_t chipsAmount = 0, xpAmount = 0, collectionSpec = 0;
    bool bingoed = false;
    static void describe(Describe<DaubResponse>&);
};
struct CatchUpResponse : DaubResponse {
    static void describe(Describe<CatchUpResponse>&);
};
struct BuyPowerupResponse : Response {
    Inventory inventory;
    static void describe(Describe<BuyPowerupResponse>&);
};
struct BingoMiniGameResponse : BingoPlayerStateResponse {
    std::string currency;
    double reward = 0;
    static void describe(Describe<BingoMiniGameResponse>&);
};

// The winning patterns: columns, rows, diagonals, the corners and the whole card.
struct BingoPatterns {
    static const std::vector<std::vector<int>> patterns;
    static double share(const std::vector<int>& marked); // the marked fraction of the pattern that is nearest to complete
};

}

namespace dataModel::spec {

// A hall where bingo is played. The server can't change the values that are constant functions here.
struct BingoLocationSpec : BaseSpec {
    std::string theme, mainLayout;
    std::string phoneLayout; // for phones: the cards take the whole width
    int32_t collectionSpecId = 0;
    double cardCost = unset;
    int32_t minLevel = 100000, maxPlayers = 200, ballCount = 75, ballCallsPerPowerDecay = 3;
    int32_t powerUpNotches = 30, powerupNotchesPerDaub = 10, cooldownSeconds = 10, xpPerDaub = 2;
    std::string locationDate = "1000B"; // the year, ending in "A" for AD or "B" for BC
    int32_t catchUpCost = 100;
    std::string catchUpCurrency = "CHIPS";
    double bingosPerCardBought = 0.34;
    bool tournament = false, tutorial = false;

    double upsellCardCost() const { return 5; } // price of the offered card when one of its patterns is complete
    std::string currency() const { return "BINGO_BEANS"; }
    int32_t buyCardCutoff() const { return 5; } // balls called until no more cards are sold for the round
    int32_t maxCards() const { return 6; }
    int32_t preRoundTime() const { return 45; }
    double miniGameCost() const { return 100; }
    std::string miniGameCurrency() const { return "CHIPS"; }

    std::string themeName() const; // without blanks
    int32_t bingoLimit(int32_t numCards) const;
    static void describe(Describe<BingoLocationSpec>&);
};

// A powerup, which the player uses when the meter is full. Each kind has its own class, by which the inventory counts them.
struct BingoPowerup : CurrencyPurchasableSpec {
    std::string imageUrl, tier; // the name of its pictures and sound, and the frame of the meter
    static void describe(Describe<BingoPowerup>&);
};
struct FreeDaub : BingoPowerup {
    static void describe(Describe<FreeDaub>&);
};
struct FreeXPSquare : BingoPowerup {
    static void describe(Describe<FreeXPSquare>&);
};
struct FreeChipSquare : BingoPowerup {
    static void describe(Describe<FreeChipSquare>&);
};
struct FreeDoubleDaub : BingoPowerup {
    static void describe(Describe<FreeDoubleDaub>&);
};
struct CollectionSquare : BingoPowerup {
    static void describe(Describe<CollectionSquare>&);
};
struct HoneyPotSquare : BingoPowerup {
    static void describe(Describe<HoneyPotSquare>&);
};
struct DaubDynamite : BingoPowerup {
    static void describe(Describe<DaubDynamite>&);
};
struct InstantBingo : BingoPowerup {
    static void describe(Describe<InstantBingo>&);
};

struct BingoPowerupPackageSpec : RewardSetSpec {
    std::string preferredCurrency = "CHIPS";
    Dictionary<std::string, double> purchaseOptions; // prices by currency
    double price() const; // 0: not for sale
    static void describe(Describe<BingoPowerupPackageSpec>&);
};

}

namespace model {

// All powerups, in the order in which screens show them.
struct PowerupKind {
    const char* specClass;
    int32_t specId;
};
inline constexpr PowerupKind powerupKinds[]
    = {{"FreeDaub", 9001}, {"FreeXPSquare", 9005}, {"FreeChipSquare", 9004}, {"FreeDoubleDaub", 9002}, {"CollectionSquare", 9008},
        {"HoneyPotSquare", 9007}, {"DaubDynamite", 9003}, {"InstantBingo", 9006}};
inline constexpr int32_t dynamite = 9003;

class IGameSpecs;
Ref<const dataModel::spec::BingoPowerup> powerupOf(IGameSpecs&, int32_t specId); // null if the id is unknown

}
