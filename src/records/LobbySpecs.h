#pragma once
#include "records/PlayerIdentity.h"
#include "records/Response.h"
#include "records/SharedSpecs.h"

// Specs of the lobbies and their menus.
namespace dataModel {

namespace spec {

// Opens the slot machine with the same id to more players for some days.
struct FeaturedGameSpec : BaseSpec {
    Date startDate; // server time; unset: as if there were no such spec
    int32_t durationInDays = 3;
    static void describe(Describe<FeaturedGameSpec>&);
};

// An entry of the menu above all games.
struct TopMenu : BaseTheme {
    util::i18n::Translation themeName;
    bool comingSoon = false;
    int32_t sortOrder = 0, minLevel = 0;
    static void describe(Describe<TopMenu>&);
};

struct NewTopMenu : BaseSpec {
    std::string codeName;
    int32_t minLevel = 0, sortOrder = 0;
    static void describe(Describe<NewTopMenu>&);
};

struct ColorFilterSettings : Record {
    std::string name, hex;
    static void describe(Describe<ColorFilterSettings>&);
};

// How the lobby rotates its buttons for offers.
struct AdMenuSettings : Record {
    double rotationTime = 0, rotationOffset = 0;
    std::vector<std::string> rotationOrder;
    static void describe(Describe<AdMenuSettings>&);
};

// The lobby's menus. There is only one such spec, with the id 3. Machines are named by their theme, followed by "HL" for high
// limits or "Tournament" for tournaments.
struct LobbyMenuSettings : BaseSpec {
    std::vector<std::string> animatedMenuIcons;
    std::vector<std::string> slotsMenuOrder, slotsMenuOrder3x3, slotsMenuOrderHL, slotsMenuOrder3x3HL, slotsMenuComingSoon;
    // Players with more chips than slotsHLHandThreshold bets of slotsHLBaseBet get the high-limit machines.
    int32_t slotsHLBaseBet = 0, slotsHLHandThreshold = 0;
    std::vector<std::string> blackjackMenuOrder;
    std::vector<Value> staticAdButtonList, staticUntilClickedList;
    Ref<const AdMenuSettings> adButtons;
    std::vector<Ref<const ColorFilterSettings>> backgroundColors;
    double fbHarvestSaleStart = unset, fbHarvestSaleEnd = unset;
    static void describe(Describe<LobbyMenuSettings>&);
};

}

// A table in the list of a lobby; each game adds its own fields.
struct GameSummary : Record {
    double gameId = 0;
    int32_t gameSpecId = 0;
    std::vector<Ref<const GamePlayerIdentity>> playerIds;
    static void describe(Describe<GameSummary>&);
};

struct AvailableGamesResponse : Response {
    std::vector<Ref<const GameSummary>> games;
    static void describe(Describe<AvailableGamesResponse>&);
};

}
