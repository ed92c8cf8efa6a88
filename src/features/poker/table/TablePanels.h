#pragma once
#include "display/Forward.h"
#include "poker/PokerSpecs.h"
#include "view/BaseView.h"
#include <functional>
#include <map>

namespace dataModel::poker {
struct PokerTablePlayer;
}

// What lies on a hold'em table or opens over it, each by the name under which it is offered.
namespace view {

class PokerTableView;
class SeatView;

std::string tableAmount(double); // as short as all amounts on the table: "123.5K"

// The player's own panels: "TableControlsView", "InfoControlsView", "ActionControlsView" and "ExtraInfoView". Each covers the
// whole screen and is made once for each table. It hears all values of the table's layout.
using MakeTablePanel = std::function<Ref<BaseView>(PokerTableView&)>;

// The panel beside a seat, with emoji for its player and the way to his profile. Its controls are those of the seat's
// "sendEmoji".
class SeatPanel : public Scoped {
public:
    virtual void toggleSideBar() = 0;
    virtual void toggleVertBar() = 0; // of the player himself
    virtual void updateEmojisOnBuy() = 0; // he owns another package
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
