#pragma once
#include "records/LobbySpecs.h"
#include <map>

namespace model {
class IGameSpecs;
}

namespace dataModel::poker {

// The small blind of each level. The big blind follows from the spec's blindRatio.
struct BlindSchedule : Record {
    static constexpr int32_t endless = INT32_MAX;
    std::vector<int32_t> smallBlinds;
    int32_t levelDuration = endless; // seconds
    bool operator==(const BlindSchedule&) const;
    // Only used to filter tables by their stakes.
    static Ref<const BlindSchedule> BlindScheduleFilter(std::vector<int32_t> smallBlinds);
    // -1, 0 or 1. Schedules without levels come first, also before each other: sort by "order(b, a) > 0".
    static int order(const BlindSchedule* a, const BlindSchedule* b);
    static void describe(Describe<BlindSchedule>&);
};

// An open table, as the lobby lists it.
struct PokerGameSummary : GameSummary {
    int32_t turnTimeout = 0, idleTurnTimeout = 0;
    std::string currency = "ZOL_TS";
    double minFund = 0, maxFund = 0;
    int32_t seats = 0, players = 0, maxPlayers = 0, botCount = 0;
    bool locked = false, limitPoker = false;
    Ref<const BlindSchedule> blindSchedule;

    int32_t specId() const { return gameSpecId; }
    const std::string& theme() const { return _theme; }
    void setTheme(std::string); // removes spaces
    std::string toString() const;
    static void describe(Describe<PokerGameSummary>&);

private:
    std::string _theme;
};

}

namespace dataModel::spec {

// A kind of hold'em table for cash games. Times are in milliseconds.
struct PokerTableSpec : BaseSpec {
    std::string theme;
    int32_t themeId = 0;
    bool matchable = true; // the lobby may offer it
    std::string layout; // empty: the default layout
    std::string currency = "ZOLTS";
    int32_t numSeats = 0;
    double minFund = 0, maxFund = 0;
    int32_t maxPlayers = 0, turnTimeout = 0, idleTurnTimeout = 0, absentTurnTimeout = 0;
    bool limitPoker = false;
    Ref<const poker::BlindSchedule> blindSchedule;
    double blindRatio = 2;
    std::vector<Ref<const PlayerIdentity>> playerIdentities;
    bool tournament = false;
    uint32_t stakeCategory = 0, speedLevel = 0;

    int turnSeconds(int idleCount) const; // idleCount: turns that the player has let pass
    virtual std::string toString() const;
    static void describe(Describe<PokerTableSpec>&);
};

struct PokerTournamentTableSpec : PokerTableSpec {
    PokerTournamentTableSpec() { tournament = true; }
    int32_t levelRequired = 0, numPlayersAllowedToWin = 0, minPlayersToStart = 0, startingChips = 0, startDelay = 0;
    int32_t round = 0, nextTournamentRoundSpecId = 0;
    int32_t unlockCost = 0;
    int32_t medalStart = 0, medalMultiplier = 0; // wins for the first medal, and how many more each further medal takes
    std::vector<double> vtAmounts, xpAmounts; // by place, first place first
    Dictionary<std::string, std::vector<double>> prizeAmounts; // by currency and place
    Dictionary<std::string, double> fundOptions; // the buy-in by currency

    bool isSitAndGo() const { return round == 0 && nextTournamentRoundSpecId == 0; }
    std::string toString() const override;
    static void describe(Describe<PokerTournamentTableSpec>&);
};

// The lobby's table filter: accepted values for some of a spec's fields, and flags about the players at the table.
class PokerTableSpecFilter {
public:
    static PokerTableSpecFilter getDefaultFilter(); // only cash tables that the lobby may offer

    bool friendsOnly = false, followingOnly = false, hideFull = false, hideEmpty = false;

    // Accepts one more value for the field. A value of none removes all requirements on it.
    void addRequirement(std::string_view name, const Value&);
    void addRequirement(Ref<const poker::BlindSchedule>);
    void addRequirements(const Value& list); // of maps: values by field
    void clearRequirement(std::string_view name) { addRequirement(name, {}); }
    void clearRequirements(); // keeps the four flags
    const std::vector<Value>* requirement(std::string_view name) const; // none: any value is accepted
    bool matches(const PokerTableSpec&) const;
    std::string toString() const;

private:
    std::map<std::string, std::vector<Value>, std::less<>> _requirements;
};

}

namespace util::PokerUtil {

using dataModel::spec::PokerTableSpec;
constexpr const char *POKERTABLESPEC = "PokerTableSpec", *POKERTOURNAMENTTABLESPEC = "PokerTournamentTableSpec";

Ref<const PokerTableSpec> getSpec(model::IGameSpecs&, int32_t id); // cash game or tournament
inline bool isPokerSpec(model::IGameSpecs& specs, int32_t id)
{
    return bool(getSpec(specs, id));
}
std::vector<Ref<const PokerTableSpec>> getAllCashGameSpecs(model::IGameSpecs&); // sorted by id
std::vector<Ref<const dataModel::spec::PokerTournamentTableSpec>> getAllTournamentSpecs(model::IGameSpecs&);
std::vector<Value> getAllPossibleValues(model::IGameSpecs&, std::string_view field); // of all cash tables, sorted
std::vector<int32_t> getMatchingSpecs(model::IGameSpecs&, const dataModel::spec::PokerTableSpecFilter&);

}
