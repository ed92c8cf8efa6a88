#pragma once
#include "tournaments/TournamentActions.h"
#include "view/BaseDialog2View.h"

namespace view {

// The results of a tournament: places, prizes, and the time until the next one.
class TournamentResultsDialogView : public BaseDialog2View {
public:
    static constexpr const char* NAME = "TournamentResultsDialogView";
    explicit TournamentResultsDialogView(dataModel::action::TournamentResults results)
        : BaseDialog2View("tournamentResultsDialogViewLayout.json")
        , results(std::move(results))
    {
    }
    std::string viewName() const override { return NAME; }
    const dataModel::action::TournamentResults results; // one for each row
};

}
