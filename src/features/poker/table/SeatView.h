#pragma once
#include "display/Forward.h"
#include "poker/table/TablePanels.h"
#include <array>

namespace kit {
class Label;
}
namespace ui::controls {
class AnimatedDisplayObjectContainer;
class LocLabel;
class ZAZQuad;
}

namespace view {

class PeekHolder;
class PocketCards;
class TurnClock;

// Somebody at the hold'em table. His picture and name lie flat over it, his cards and bet on the felt; the table's layout has a
// style for each of the two, and says where they go.
class SeatView : public Scoped {
public:
    using Cards = std::vector<std::string>;
    explicit SeatView(PokerTableView&);
    ~SeatView() override;

    int seatNumber() const { return _seat; }
    void positionSeatElements(int seat, int numSeats, bool onlyPicture = false);
    void setVisible(bool);
    bool isLocalPlayer() const { return _isLocal; }
    void setLocalPlayer(bool); // his picture is among his controls, and he may look at his cards

    void setPlayerName(const std::string&);
    void setHighlight(bool);
    void setBalance(double);
    void putChips(); // of what he has behind, once they are there
    void setAction(int); // one of PokerEnums::SEATACT_; others change nothing
    void setDealer(bool);
    void setSeatProfilePic(Ref<display::Texture>);
    Ref<display::Texture> getSeatProfilePic() const;

    void startTimer(double seconds);
    void hideTimer();

    void setBet(double);
    void collectBets(const display::DisplayObject* pot, double seconds); // his chips fly there
    void takeFrom(const display::DisplayObject& pot); // the chips of his bet come from there, and he puts them away
    display::Container* betChips() const { return _betChips.get(); }
    display::DisplayObject* betChipsMarker() const { return _betMarker.get(); }
    display::Container* chipStack() const { return _chipStack.get(); } // what he has behind

    PocketCards& cards() const { return *_cards; }

    void updateDrinks(const std::vector<std::string>& icons);
    void addChatBubble(Ref<display::DisplayObject>);
    void setEmojiStatus(const std::string& icon); // how he feels
    void streamAction(Ref<display::Texture> who, const std::string& icon, bool isEmoji = false); // somebody did something to him
    SeatPanel* panel() const { return _panel.get(); } // none when nobody offers one
    display::Container* seatsView2D() const { return _flat.get(); }

private:
    using Animated = ui::controls::AnimatedDisplayObjectContainer;
    void postConstruct() override;
    void disposing() override;
    template <class T = display::DisplayObject> T* inFlat(std::string_view name) const;
    template <class T = display::DisplayObject> T* inSpace(std::string_view name) const;
    void put(display::DisplayObject*, const char* group) const;
    void showTitle(Color ofText, bool isName, bool isAllIn);
    void hideBetAmount();
    void peekAtChips(const display::TouchEvent&);

    PokerTableView& _table;
    int _seat = -1, _numSeats = 0;
    bool _isLocal = false, _showsBalance = false;
    double _chipsAside = 0;
    std::string _name = "Player";
    Ref<display::Container> _flat, _space; // on the screen and on the felt
    Weak<display::Container> _betChips, _chipStack;
    Weak<display::DisplayObject> _betMarker;
    Ref<PocketCards> _cards;
    Ref<TurnClock> _clock;
    std::array<Ref<PeekHolder>, 2> _peekHolders;
    Ref<SeatPanel> _panel;
    Inject<Injector> _injector;
};

}
