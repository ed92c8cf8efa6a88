#pragma once
#include "display/Forward.h"
#include "poker/PokerSpecs.h"
#include "view/BaseView.h"
#include <functional>
#include <map>

namespace dataModel::poker {
struct PokerTablePlayer;
}

// Panels, dialogs and notices of the hold'em table. The injector has a function for each, under the name in quotes.
namespace view {

class PokerTableView;
class SeatView;

std::string tableAmount(double); // short, as all amounts on the table: "123.5K"

// The player's panels: "TableControlsView", "InfoControlsView", "ActionControlsView" and "ExtraInfoView". Each is created once
// per table and receives all context values of the table's layout. All but the last cover the whole screen.
using MakeTablePanel = std::function<Ref<BaseView>(PokerTableView&)>;

// The panel beside a seat, with emoji for its player and buttons for the profile and a gift. Its controls are in the seat's
// "sendEmoji".
class SeatPanel : public Scoped {
public:
    virtual void toggleSideBar() = 0;
    virtual void toggleVertBar() = 0; // for the player's own panel
    virtual void updateEmojisOnBuy() = 0; // after the player has bought an emoji package
    virtual bool isOpen() const = 0;
};
using MakeSeatPanel = std::function<Ref<SeatPanel>(PokerTableView&, SeatView&)>; // "SeatPanel"

using MakeBuyInDialog = std::function<Ref<display::DisplayObject>(
    int numPlayers, const dataModel::spec::PokerTableSpec&, double gameId, int seat)>; // "BuyInDialogView"; -1: any seat
using MakeBlindsNotice = std::function<Ref<display::DisplayObject>(double big, double small)>; // "BlindsNotificationView"
using MakeChatBubble = std::function<Ref<display::DisplayObject>(const std::string& line)>; // "PokerChatBubbleView"
using MakeSNGIntro = std::function<Ref<display::DisplayObject>(const dataModel::spec::PokerTournamentTableSpec&, PokerTableView&,
    double waitingTime, double satDownAt)>; // "SNGIntroDialogView"; milliseconds
using SNGPlaces = std::map<int, Ref<const dataModel::poker::PokerTablePlayer>>;
using MakeSNGResults = std::function<Ref<display::DisplayObject>(const SNGPlaces&, PokerTableView&)>; // "SNGResultsDialogView"

}
