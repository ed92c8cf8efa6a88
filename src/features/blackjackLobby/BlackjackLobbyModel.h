#pragma once
#include "records/LobbySpecs.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"
#include "wiring/Signal.h"

namespace model {
class IGameSpecs;
}

namespace dataModel {

// An open table, as a list shows it.
struct TableSummaryData : GameSummary {
    std::string speed, dealerName;
    double minBet = unset, maxBet = unset;
    int32_t seats = 0, players = 0;
    bool locked = false;
    int32_t minLevel = 0, seatMap = 0, specId = 0;
    const std::string& theme() const { return _theme; } // without spaces
    void setTheme(std::string);
    static void describe(Describe<TableSummaryData>&);

private:
    std::string _theme;
};

}

namespace model {

// The theme whose tables the player has selected, and a sorted list of open tables.
class BlackjackLobbyModel : public Scoped {
public:
    using Tables = std::vector<Ref<const dataModel::TableSummaryData>>;

    void setSelectedTheme(const std::string& theme, int32_t themeId);
    void clearSelectedTheme();
    const std::string& selectedTheme() const { return _theme; } // empty: none
    int32_t selectedThemeId() const { return _themeId; }
    const std::vector<int32_t>& selectedTableSpecIds() const { return _tableSpecIds; } // of all tables with this theme
    std::string themeDescription, lobbyBackgroundUrl;

    bool hideFullTables = true;
    void setAvailableTables(Tables);
    Tables availableTables() const; // highest bets first, different specs alternate; locked tables come last
    BaseSignal onAvailableTablesUpdate{"LobbyModel_onAvailableTablesUpdate"};

private:
    std::string _theme;
    int32_t _themeId = 0;
    std::vector<int32_t> _tableSpecIds;
    Tables _tables;

    Inject<IGameSpecs> _specs;
};

}
