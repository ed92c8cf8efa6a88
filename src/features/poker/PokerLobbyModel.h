#pragma once
#include "poker/PokerService.h"
#include "poker/PokerSpecs.h"
#include <set>

namespace model {

// Filters and search results of the hold'em lobby, and all ways from there to a table.
class PokerLobbyModel : public Scoped {
public:
    using Summary = dataModel::poker::PokerGameSummary;
    using Filter = dataModel::spec::PokerTableSpecFilter;
    using JoinTableData = service::JoinTableData;

    // Filters
    Filter tableFilter = Filter::getDefaultFilter();
    std::vector<int32_t> selectedTableSpecIds;
    bool hideFullTables = true, limitPoker = false;
    std::set<std::string> followed; // other players, by their ids
    // Both also set selectedTableSpecIds.
    const std::vector<int32_t>& getMatchingSpecs();
    std::vector<int32_t> getMatchingSpecs(const Filter&);

    // Theme; id 0 accepts any.
    void setSelectedTheme(std::string theme, int32_t id);
    void clearSelectedTheme();
    const std::string& selectedTheme() const { return _selectedTheme; }
    int32_t selectedThemeId() const { return _selectedThemeId; }
    std::string themeDescription, lobbyBackgroundUrl;

    // Open tables. Different specs alternate, except from the first locked table on, where the order stays as it was.
    using Tables = std::vector<Ref<const Summary>>;
    Tables availableTables() const;
    void setAvailableTables(const Tables&);
    void setAvailableTablesWithSignal(const Tables&);
    BaseSignal onAvailableTablesUpdate{"PokerLobbyModel_onAvailableTablesUpdate"};
    Tables filterGameSummaries(const Tables&, const Filter&) const;
    static bool hasPlayer(const dataModel::PlayerIdentity&, const Summary&);

    // Joining a table
    void joinTable(const JoinTableData&); // as a spectator
    void sitAtTable(const JoinTableData&);
    void sitAtTournamentTable(const JoinTableData&);
    void nextGameAtTournamentTable(const JoinTableData&);
    void joinRandomTable(); // any that suits beginners; the player is offered a seat there
    bool takeHaste() { return std::exchange(_isInHaste, false); } // true once after joinRandomTable()
    void requestNewTable(const JoinTableData&, bool autoSit = false);
    void onTableCreated(const JoinTableData&); // joins the table that requestNewTable() has asked for

private:
    struct NewTableRequestData {
        JoinTableData joinTableData;
        bool bAutoSit = false;
    };
    std::optional<NewTableRequestData> _newTable;
    Tables _availableTables;
    std::string _selectedTheme;
    int32_t _selectedThemeId = 0;
    bool _isInHaste = false;

    Inject<IGameSpecs> _specs;
    Inject<ZAZSlotsPlayerModel> _player;
    Inject<service::PokerService> _service;
    Inject<signals::command::PlayPokerCommandSignal> _play;
    Inject<signals::command::GetNewPokerTableSignal> _getNewTable;
};

}
