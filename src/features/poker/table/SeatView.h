#pragma once
#include "display/Forward.h"
#include "poker/table/TablePanels.h"
#include <array>

namespace ui::controls {
class AnimatedDisplayObjectContainer;
}

namespace view {

class PeekHolder;
class PocketCards;
class TurnClock;

// A player at the hold'em table. The picture and name are flat on the screen, the cards and bet lie on the tilted table. The
// table's layout has a style for each of these two halves, and the positions of their parts.
class SeatView : public Scoped {
public:
    using Cards = std::vector<std::string>;
    explicit SeatView(PokerTableView&);
    ~SeatView() override;

    int seatNumber() const { return _seat; }
    void positionSeatElements(int seat, int numSeats, bool onlyPicture = false);
    void setVisible(bool);
    bool isLocalPlayer() const { return _isLocal; }
    void setLocalPlayer(bool); // the player's own seat: the name is hidden here, and the cards can be peeked at

    void setPlayerName(const std::string&);
    void setHighlight(bool);
    void setBalance(double);
    void putChips(); // places the stack of remaining chips; to be called when the stack has changed
    void setAction(int); // PokerEnums::SEATACT_; unknown codes are ignored
    void setDealer(bool);
    void setSeatProfilePic(Ref<display::Texture>);
    Ref<display::Texture> getSeatProfilePic() const;

    void startTimer(double seconds);
    void hideTimer();

    void setBet(double);
    void collectBets(const display::DisplayObject* pot, double seconds); // moves the chips of the bet to the pot
    void takeFrom(const display::DisplayObject& pot); // moves the chips of the bet from the pot to the seat and fades them out
    display::Container* betChips() const { return _betChips.get(); }
    display::DisplayObject* betChipsMarker() const { return _betMarker.get(); }
    display::Container* chipStack() const { return _chipStack.get(); } // the remaining chips

    PocketCards& cards() const { return *_cards; }

    void updateDrinks(const std::vector<std::string>& icons);
    void addChatBubble(Ref<display::DisplayObject>);
    void setEmojiStatus(const std::string& icon); // an emoji that the player has sent to their own seat
    // Shows who has peeked at the player's chips or sent an emoji here.
    void streamAction(Ref<display::Texture> who, const std::string& icon, bool isEmoji = false);
    SeatPanel* panel() const { return _panel.get(); } // none if no "SeatPanel" is registered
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
    Ref<display::Container> _flat, _space; // the halves on the screen and on the table
    Weak<display::Container> _betChips, _chipStack;
    Weak<display::DisplayObject> _betMarker;
    Ref<PocketCards> _cards;
    Ref<TurnClock> _clock;
    std::array<Ref<PeekHolder>, 2> _peekHolders;
    Ref<SeatPanel> _panel;
    Inject<Injector> _injector;
};

}
