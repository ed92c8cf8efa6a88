#pragma once
#include "poker/table/PokerTableView.h"

namespace view {

// Sees the table from straight above, or tilted back as from the player's chair.
class PokerCamera : public Scoped {
public:
    // "placeSeats" hears when places on the felt lie elsewhere on the screen; true: only there.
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
