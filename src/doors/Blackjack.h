#pragma once
#include "display/Forward.h"
#include "wiring/Signal.h"
#include <functional>

// Ways to a blackjack table.
namespace signals::command {

struct SitAtThemeCommandSignal : Signal<const std::string&> { }; // by its name; an empty one is the tutorial
struct SitAtTournamentTableCommandSignal : Signal<bool> { }; // back to the table that the player was at
struct SitWithFriendCommandSignal : Signal<const std::string&, int> { }; // friend, spec

}

namespace model {

// The blackjack table at which the player sits.
class ITableModel {
public:
    virtual ~ITableModel() = default;
    virtual bool isInTournament() const = 0;
    virtual int32_t currentThemeId() const = 0; // 0 away from a table
    virtual bool isTutorialTable() const { return false; }
    BaseSignal onClearTable{"TableModel_onClearTable"}; // a deal is over, and its cards go
};

}

namespace view {

using MakeTravelView = std::function<Ref<display::DisplayObject>(int32_t themeId, bool hasCloseButton)>; // "TravelNowDialog2View"

}
