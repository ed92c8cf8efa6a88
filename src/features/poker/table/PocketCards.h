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

// Where a seat lies as its cards see it; the layout may have other movements for each.
std::string cardPositionOf(int seat, int numSeats, int centerSeat, bool isLocal);

// The two cards before a seat: they are dealt, looked at, folded, shown and cleared away. Each state is one of
// PokerEnums::POCKETCARDS_; those that are movements lead to another one.
class PocketCards : public Scoped {
public:
    using Container = ui::controls::AnimatedDisplayObjectContainer;
    using Cards = std::vector<std::string>;
    PocketCards(PokerTableView&, Container* cards, Container* picture, display::DisplayObject* hitArea);

    int state() const { return _state; }
    void setState(int);
    void showAgain(); // as they lie now, at another place
    void reveal(const Cards&, int showCardsType); // without cards they keep their faces
    void setCard(int number, const std::string& frontTexture, const std::string& backTexture);
    void highlight(const Cards& winning); // the others of those that were shown turn grey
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
    std::vector<Weak<Container>> _cards; // the left one first
    Cards _shown;
    int _state = -1;
    bool _isLocal = false, _staysOpen = false; // after a tap, and not only while the mouse is over them
};

}
