#pragma once
#include "doors/Tournaments.h"
#include "tournaments/TournamentActions.h"
#include "view/BaseDialog2View.h"

namespace view {

// The results of a tournament: places, prizes, and the time until the next one.
class TournamentResultsDialogView : public BaseDialog2View {
public:
    static constexpr const char* NAME = "TournamentResultsDialogView";
    using Entry = std::optional<model::ITournamentGame::Entry>;
    TournamentResultsDialogView(dataModel::action::TournamentResults results, bool isTable, Entry entry)
        : BaseDialog2View("tournamentResultsDialogViewLayout.json")
        , results(std::move(results))
        , isTable(isTable)
        , entry(std::move(entry))
    {
    }
    std::string viewName() const override { return NAME; }
    const dataModel::action::TournamentResults results; // one for each row
    const bool isTable; // of blackjack; otherwise it was at a slot machine
    const Entry entry; // of the player, who may have left when the dialog is shown
};

}
