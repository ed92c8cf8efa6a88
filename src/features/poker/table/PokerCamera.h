#pragma once
#include "poker/table/PokerTableView.h"

namespace view {

// Shows the table from straight above, or tilted, as seen from the player's seat.
class PokerCamera : public Scoped {
public:
    // placeSeats(onlyPictures) is called when the camera has moved, because the pictures of the seats must follow the tilted
    // table.
    PokerCamera(PokerTableView&, Callback<bool> placeSeats);
    void setUp();
    void toPerspective(bool isImmediate);
    void toOrthographic(bool isImmediate);
    ui::controls::ZAZSprite3D* space() const { return _space.get(); }

private:
    struct Stand {
        double x, y, z, rotationX;
    };
    void moveTo(const Stand&, bool isImmediate);

    PokerTableView& _table;
    const Callback<bool> _placeSeats;
    Weak<ui::controls::ZAZSprite3D> _space;
    Stand _above{}, _chair{};
};

}
