#pragma once
#include "display/Forward.h"
#include "records/Drink.h"
#include "records/TableSpec.h"
#include "wiring/Signal.h"
#include <functional>

// Ways to a blackjack table.
namespace signals::command {

struct SitAtThemeCommandSignal : Signal<const std::string&> { }; // by its name; an empty one is the tutorial
struct SitAtTournamentTableCommandSignal : Signal<bool> { }; // back to the table that the player was at
struct SitWithFriendCommandSignal : Signal<const std::string&, int> { }; // friend, spec

}

namespace service {

// Who brings players into blackjack tournaments. They leave by ILeavableGame.
class ITableService {
public:
    virtual ~ITableService() = default;
    virtual void sitAtTournament(bool resit = false) = 0; // back to the one that he is in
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
    virtual const dataModel::spec::TableSpec* tableSpec() const = 0; // none away from a table
    virtual bool isAtBlackjackTable() const = 0;
    virtual bool hasCards() const = 0; // a deal is going on
    virtual bool isInTournament() const = 0;
    virtual int32_t currentThemeId() const = 0; // 0 away from a table
    virtual bool isTutorialTable() const = 0;
    virtual const std::vector<Ref<dataModel::Drink>>* drinksAtSeat(int32_t seat) const = 0; // none: nobody sits there
    BaseSignal onClearTable{"TableModel_onClearTable"}; // a deal is over, and its cards go
};

}

namespace view {

using MakeTravelView = std::function<Ref<display::DisplayObject>(int32_t themeId, bool hasCloseButton)>; // "TravelNowDialog2View"

// What the table opens. "CustomBetDialogView" is a plain MakeView: it asks the table for its bounds and answers with the signal
// "CustomBetSignal" and the amount.
using MakeTableRulesView = std::function<Ref<display::DisplayObject>(const dataModel::spec::TableSpec&)>; // "TableRulesView"

}
