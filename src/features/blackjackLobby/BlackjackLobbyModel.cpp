#include "blackjackLobby/BlackjackLobbyModel.h"
#include "records/IGameSpecs.h"
#include "records/TableSpec.h"
#include "reflect/Describe.h"
#include <algorithm>
#include <optional>

namespace dataModel {

void TableSummaryData::setTheme(std::string theme)
{
    std::erase(theme, ' ');
    _theme = std::move(theme);
}

void TableSummaryData::describe(Describe<TableSummaryData>& c)
{
    using T = TableSummaryData;
    c.base<GameSummary>();
    c.fields<&T::speed, &T::dealerName, &T::minBet, &T::maxBet, &T::seats, &T::players, &T::locked, &T::minLevel, &T::seatMap,
        &T::specId>();
    c.property<&T::theme, &T::setTheme>();
}

}

namespace model {

void BlackjackLobbyModel::setSelectedTheme(const std::string& theme, int32_t themeId)
{
    clearSelectedTheme();
    _theme = theme;
    _themeId = themeId;
    for (const auto& table : _specs->getSpecs<dataModel::spec::TableSpec>()) {
        if (int32_t(table->themeId) == themeId)
            _tableSpecIds.push_back(table->id);
    }
}

void BlackjackLobbyModel::clearSelectedTheme()
{
    _theme.clear();
    _themeId = 0;
    _tableSpecIds.clear();
}

void BlackjackLobbyModel::setAvailableTables(Tables tables)
{
    std::ranges::stable_sort(tables, [](const auto& a, const auto& b) {
        return a->locked != b->locked ? b->locked : a->locked ? a->minBet < b->minBet : a->minBet > b->minBet;
    });
    _tables = std::move(tables);
    onAvailableTablesUpdate.dispatch();
}

BlackjackLobbyModel::Tables BlackjackLobbyModel::availableTables() const
{
    Tables open = _tables, shown;
    if (hideFullTables)
        std::erase_if(open, [](const auto& table) { return table->players == table->seats; });
    const auto firstLocked = std::ranges::find(open, true, &dataModel::TableSummaryData::locked);
    const Tables locked(firstLocked, open.end());
    open.erase(firstLocked, open.end());
    while (!open.empty()) {
        Tables later;
        std::optional<int32_t> last;
        for (auto& table : open) {
            Tables& next = table->specId == last ? later : shown;
            if (&next == &shown)
                last = table->specId;
            next.push_back(table);
        }
        open = std::move(later);
    }
    shown.insert(shown.end(), locked.begin(), locked.end());
    return shown;
}

}
