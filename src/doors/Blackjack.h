#pragma once
#include "display/Forward.h"
#include "records/Drink.h"
#include "records/TableSpec.h"
#include "wiring/Signal.h"
#include <functional>

// Ways to a blackjack table.
namespace signals::command {

struct SitAtThemeCommandSignal : Signal<const std::string&> { }; // name of the theme; empty: the tutorial table
struct SitAtTableCommandSignal : Signal<double, int32_t> { }; // table, spec
struct SitAtTournamentTableCommandSignal : Signal<bool> { }; // true: returns to the player's table of a running tournament
struct SitAtPremiumTournamentTableCommandSignal : Signal<int32_t> { }; // id of the premium entry
struct SitWithFriendCommandSignal : Signal<const std::string&, int> { }; // friend, spec

}

namespace service {

// Seats the player in blackjack tournaments. To leave, use ILeavableGame.
class ITableService {
public:
    virtual ~ITableService() = default;
    virtual void sitAtTournament(bool resit = false) = 0; // resit: returns to the tournament already entered
    virtual void sitAtPremiumTournament(int32_t entryId) = 0;
    virtual void sitAtTokenTournament() = 0;
    virtual void tournamentRematch() = 0;
};

}

namespace model {

// The blackjack table at which the player sits.
class ITableModel {
public:
    virtual ~ITableModel() = default;
    virtual const dataModel::spec::TableSpec* tableSpec() const = 0; // null when the player sits at no table
    virtual bool isAtBlackjackTable() const = 0;
    virtual int32_t tableId() const = 0; // 0 when the player sits at no table
    virtual bool isInTournament() const = 0;
    virtual int32_t currentThemeId() const = 0; // 0 when the player sits at no table
    virtual bool isTutorialTable() const = 0;
    virtual const std::vector<Ref<dataModel::Drink>>* drinksAtSeat(int32_t seat) const = 0; // null: nobody sits there
    BaseSignal onClearTable{"TableModel_onClearTable"}; // a deal is over, its cards are removed
};

}

namespace view {

using MakeTravelView = std::function<Ref<display::DisplayObject>(int32_t themeId, bool hasCloseButton)>; // "TravelNowDialog2View"

// Dialogs that the table opens. "CustomBetDialogView" is a plain MakeView: it reads the bet limits from the table and dispatches
// "CustomBetSignal" with the amount.
using MakeTableRulesView = std::function<Ref<display::DisplayObject>(const dataModel::spec::TableSpec&)>; // "TableRulesView"

}
