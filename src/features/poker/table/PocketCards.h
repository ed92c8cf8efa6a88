#pragma once
#include "base/Geometry.h"
#include "display/Forward.h"
#include "poker/PokerEnums.h"
#include "wiring/Scoped.h"
#include <string>
#include <vector>

namespace ui::controls {
class AnimatedDisplayObjectContainer;
}

namespace view {

class PokerTableView;

constexpr Color cardAsItIs = 0xFFFFFF, cardThatLoses = 0x777777;

// The name of a seat's position on the screen. The layout may have separate animations for each position.
std::string cardPositionOf(int seat, int numSeats, int centerSeat, bool isLocal);

// The two cards of a seat. Their states are PokerEnums::POCKETCARDS_; those that are animations end in another state.
class PocketCards : public Scoped {
public:
    using Container = ui::controls::AnimatedDisplayObjectContainer;
    using Cards = std::vector<std::string>;
    PocketCards(PokerTableView&, Container* cards, Container* picture, display::DisplayObject* hitArea);

    int state() const { return _state; }
    void setState(int);
    void showAgain(); // applies the state again after the seat has moved
    void reveal(const Cards&, int showCardsType); // without cards the faces stay as they are
    void setCard(int number, const std::string& frontTexture, const std::string& backTexture);
    void highlight(const Cards& winning); // greys out the shown cards that don't belong to the winning hand
    void setLocal(bool isLocal);
    std::string position = "top";

private:
    void play(const std::string& movement, const std::string& ending = {}, const Callback<>& done = {});
    void playEach(const std::string& movement);
    void playPicture(const char* movement);
    void tellStrength(bool isShown) const;
    void revealed();
    void cleanedUp();
    void look();
    void stopLooking();
    void touched(const display::TouchEvent&);
    display::Image* face(size_t number) const;

    PokerTableView& _table;
    const Weak<Container> _container, _picture;
    const Weak<display::DisplayObject> _hitArea;
    std::vector<Weak<Container>> _cards; // left card first
    Cards _shown;
    int _state = -1;
    bool _isDealing = false; // the cards are on their way to the player
    bool _isLocal = false, _staysOpen = false; // opened by a tap: the cards stay visible when the mouse leaves
    bool _staysDown = false; // put down by a tap: the mouse that still rests there doesn't open them again
};

}
