#pragma once
#include "records/PlayerIdentity.h"
#include "records/Response.h"
#include "records/SharedSpecs.h"

// What the server says of the lobbies and their menus.
namespace dataModel {

namespace spec {

// Shows the slot machine of the same id to more players for some days.
struct FeaturedGameSpec : BaseSpec {
    Date startDate; // by the server's clock; none: it changes nothing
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

// How the buttons of offers in the lobby take turns.
struct AdMenuSettings : Record {
    double rotationTime = 0, rotationOffset = 0;
    std::vector<std::string> rotationOrder;
    static void describe(Describe<AdMenuSettings>&);
};

// The one record of the lobby's menus, id 3. Machines are named by their theme, with "HL" behind it for high limits and
// "Tournament" for tournaments.
struct LobbyMenuSettings : BaseSpec {
    std::vector<std::string> animatedMenuIcons;
    std::vector<std::string> slotsMenuOrder, slotsMenuOrder3x3, slotsMenuOrderHL, slotsMenuOrder3x3HL, slotsMenuComingSoon;
    int32_t slotsHLBaseBet = 0, slotsHLHandThreshold = 0; // who has more chips than so many such bets plays for high limits
    std::vector<std::string> blackjackMenuOrder;
    std::vector<Value> staticAdButtonList, staticUntilClickedList;
    Ref<const AdMenuSettings> adButtons;
    std::vector<Ref<const ColorFilterSettings>> backgroundColors;
    double fbHarvestSaleStart = unset, fbHarvestSaleEnd = unset;
    static void describe(Describe<LobbyMenuSettings>&);
};

}

// A table at which people play. Each game adds what it has to say.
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
