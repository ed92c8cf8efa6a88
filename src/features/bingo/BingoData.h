#pragma once
#include "games/BaseGameData.h"
#include "records/Inventory.h"
#include "records/PlayerIdentity.h"
#include "records/Response.h"
#include "records/SharedSpecs.h"

// What happens in a hall, as the server tells it.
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
    Dictionary<std::string, Ref<const BingoPlayer>> players; // by their ids
    int32_t maxBingos = 0, totalCardCount = 0;
    Date stateChangeAt;
    std::vector<Ref<const Bingo>> bingos;
    std::vector<int32_t> ballsCalled;
    static void describe(Describe<BingoRoomData>&);
};

// A card lies column by column: square 7 is the third one of the second column. The one in the middle is free.
struct BingoCard : Record {
    static constexpr int32_t columns = 5, rows = 5, squareCount = columns * rows, centre = 12;
    enum Daub : int32_t { NO_DAUB_NO_CALL, DAUB_NO_CALL, NO_DAUB_CALL, DAUB_CALL };

    int32_t cardNumber = 0; // from 1
    int32_t gameId = 0, playerId = 0, round = 0;
    bool purchased = false, bingoed = false, disqualified = false, powerupReady = false;
    int32_t explosionCenter = -1;
    std::vector<int32_t> squares; // their numbers
    std::vector<std::vector<int32_t>> daubs; // column and row of each that counts
    Dictionary<int32_t, int32_t> daubMap; // by number, as the player has marked it here
    Dictionary<int32_t, std::vector<std::string>> specialSquares;
    std::vector<Date> powerupMeterExpirations;

    int squareOf(int32_t number) const; // -1: it is not on this card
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
    Dictionary<std::string, double> roundResults; // by kind, in the order in which they are shown
    Value collectiblesAwarded; // by their ids
    static void describe(Describe<BingoPlayerState>&);
};

// Answers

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

// The lines that win: columns, rows, diagonals, the corners and the whole card.
struct BingoPatterns {
    static const std::vector<std::vector<int>> patterns;
    static double share(const std::vector<int>& marked); // of the one that is nearest to being full
};

}

namespace dataModel::spec {

// A hall where bingo is played. What has no field here the client has of its own, whatever the server says.
struct BingoLocationSpec : BaseSpec {
    std::string theme, mainLayout;
    std::string phoneLayout; // where all width is for the cards
    int32_t collectionSpecId = 0;
    double cardCost = unset;
    int32_t minLevel = 100000, maxPlayers = 200, ballCount = 75, ballCallsPerPowerDecay = 3;
    int32_t powerUpNotches = 30, powerupNotchesPerDaub = 10, cooldownSeconds = 10, xpPerDaub = 2;
    std::string locationDate = "1000B"; // "A": after, "B": before
    int32_t catchUpCost = 100;
    std::string catchUpCurrency = "CHIPS";
    double bingosPerCardBought = 0.34;
    bool tournament = false, tutorial = false;

    double upsellCardCost() const { return 5; } // of the offered card, when a line on it is full
    std::string currency() const { return "BINGO_BEANS"; }
    int32_t buyCardCutoff() const { return 5; } // balls
    int32_t maxCards() const { return 6; }
    int32_t preRoundTime() const { return 45; }
    double miniGameCost() const { return 100; }
    std::string miniGameCurrency() const { return "CHIPS"; }

    std::string themeName() const; // without blanks
    int32_t bingoLimit(int32_t numCards) const;
    Value plainFields() const; // by their names, as layouts read them
    static void describe(Describe<BingoLocationSpec>&);
};

// What a full meter does for the player. Each kind has a class of its own, by which he holds it.
struct BingoPowerup : CurrencyPurchasableSpec {
    std::string imageUrl, tier; // of its pictures and sound; and the frame of the meter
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
    double price() const; // 0: it is not for sale
    static void describe(Describe<BingoPowerupPackageSpec>&);
};

}

namespace model {

// In the order in which screens show them.
struct PowerupKind {
    const char* specClass;
    int32_t specId;
};
inline constexpr PowerupKind powerupKinds[]
    = {{"FreeDaub", 9001}, {"FreeXPSquare", 9005}, {"FreeChipSquare", 9004}, {"FreeDoubleDaub", 9002}, {"CollectionSquare", 9008},
        {"HoneyPotSquare", 9007}, {"DaubDynamite", 9003}, {"InstantBingo", 9006}};
inline constexpr int32_t dynamite = 9003;

class IGameSpecs;
Ref<const dataModel::spec::BingoPowerup> powerupOf(IGameSpecs&, int32_t specId); // none for a stranger

}
