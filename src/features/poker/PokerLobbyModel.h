#pragma once
#include "poker/PokerService.h"
#include "poker/PokerSpecs.h"
#include <set>

namespace model {

// What the hold'em lobby has chosen and found, and all ways from there to a table.
class PokerLobbyModel : public Scoped {
public:
    using Summary = dataModel::poker::PokerGameSummary;
    using Filter = dataModel::spec::PokerTableSpecFilter;
    using JoinTableData = service::JoinTableData;

    // What is asked for.
    Filter tableFilter = Filter::getDefaultFilter();
    std::vector<int32_t> selectedTableSpecIds;
    bool hideFullTables = true, limitPoker = false;
    std::set<std::string> followed; // other players, by their ids
    const std::vector<int32_t>& getMatchingSpecs(); // the selected ones are those from then on
    std::vector<int32_t> getMatchingSpecs(const Filter&);

    // A theme that the player has chosen; 0 is any.
    void setSelectedTheme(std::string theme, int32_t id);
    void clearSelectedTheme();
    const std::string& selectedTheme() const { return _selectedTheme; }
    int32_t selectedThemeId() const { return _selectedThemeId; }
    std::string themeDescription, lobbyBackgroundUrl;

    // The open tables: those of different kinds take turns, locked ones come last.
    using Tables = std::vector<Ref<const Summary>>;
    Tables availableTables() const;
    void setAvailableTables(const Tables&);
    void setAvailableTablesWithSignal(const Tables&);
    BaseSignal onAvailableTablesUpdate{"PokerLobbyModel_onAvailableTablesUpdate"};
    Tables filterGameSummaries(const Tables&, const Filter&) const;
    static bool hasPlayer(const dataModel::PlayerIdentity&, const Summary&);

    // To a table.
    void joinTable(const JoinTableData&); // to watch
    void sitAtTable(const JoinTableData&);
    void sitAtTournamentTable(const JoinTableData&);
    void nextGameAtTournamentTable(const JoinTableData&);
    void joinRandomTable(); // to play at once
    bool takeHaste() { return std::exchange(_isInHaste, false); } // whoever came that way wants a chair
    void requestNewTable(const JoinTableData&, bool autoSit = false);
    void onTableCreated(const JoinTableData&); // that the server has opened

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
